import type { Type } from '@angular/core';
import type { XmlElement } from '../../_util/functions/xml-element';
import type { AbstractFormField } from './abstract-form-field';
import type { FieldContext } from './field-context';
import type { FormFieldView } from './form-field-view';

/** A class by which the app's services are asked for. */
export type ServiceToken<T> = abstract new (...parameters: never[]) => T;

export interface FieldType {
  create(
    element: XmlElement,
    context: FieldContext,
    inject: <T>(token: ServiceToken<T>) => T,
  ): AbstractFormField;
  /** A `FormFieldView` of the model. */
  readonly view: Type<unknown>;
}

interface FieldTypeDefinition<F extends AbstractFormField, S extends readonly unknown[]> {
  model: new (element: XmlElement, context: FieldContext, ...services: S) => F;
  /** What the model takes after its context, in that order. */
  services?: { readonly [K in keyof S]: ServiceToken<S[K]> };
  view: Type<FormFieldView<F>>;
}

/** Each field type's `field-type.ts` exports one as `fieldType`. */
export function defineFieldType<F extends AbstractFormField, S extends readonly unknown[] = []>({
  model: Model,
  services,
  view,
}: FieldTypeDefinition<F, S>): FieldType {
  return {
    view,
    create: (element, context, inject) => {
      const injected = (services ?? []).map((token) => inject(token));
      return new Model(element, context, ...(injected as unknown as S));
    },
  };
}
