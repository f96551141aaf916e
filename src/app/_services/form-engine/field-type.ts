import type { Type } from '@angular/core';
import type { XmlElement } from '../../_util/functions/xml-element';
import { isLoadedLater } from '../initialize/loaded-later';
import type { AbstractFormField } from './abstract-form-field';
import type { FieldContext } from './field-context';

/** A class by which the app's services are asked for. */
export type ServiceToken<T> = abstract new (...parameters: never[]) => T;

type Inject = <T>(token: ServiceToken<T>) => T;

export interface FieldType {
  /** Puts what the device remembers into the element, since a field is made without waiting. */
  prepare(element: XmlElement, inject: Inject): Promise<void>;
  create(element: XmlElement, context: FieldContext, inject: Inject): AbstractFormField;
  /** The component that shows the model. */
  readonly view: Type<unknown>;
}

interface FieldTypeDefinition<V extends AbstractFormField, F extends V, S extends readonly unknown[]> {
  model: new (element: XmlElement, context: FieldContext, ...services: S) => F;
  /** What the model takes after its context, in that order. */
  services?: { readonly [K in keyof S]: ServiceToken<S[K]> };
  /** Takes the model, or a class that it extends, as its input `formField`. */
  view: Type<{ formField: () => V }>;
  /** Runs before each time that a form is read. */
  prepare?: (element: XmlElement, ...services: S) => Promise<void>;
}

/** Each field type's `field-type.ts` exports one as `fieldType`. */
export function defineFieldType<V extends AbstractFormField, F extends V, S extends readonly unknown[] = []>({
  model: Model,
  services,
  view,
  prepare,
}: FieldTypeDefinition<V, F, S>): FieldType {
  const all = (inject: Inject) => (services ?? []).map((token) => inject(token)) as unknown as S;
  return {
    view,
    prepare: async (element, inject) => {
      const needed = all(inject);
      await Promise.all(needed.filter(isLoadedLater).map((service) => service.whenLoaded()));
      await prepare?.(element, ...needed);
    },
    create: (element, context, inject) => new Model(element, context, ...all(inject)),
  };
}
