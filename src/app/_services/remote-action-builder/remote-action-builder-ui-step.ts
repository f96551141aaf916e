import type { ComponentRef, Type, ViewContainerRef } from '@angular/core';
import type { RemoteActionStepComponent } from '../../_components/remote-action-step/remote-action-step.component';
import type { RemoteActionData } from '../../_model/remote-action';

/** One screen of the wizard. Holds nothing that the user enters. */
export interface RemoteActionBuilderUiStep {
  /** The screen sends the request. */
  isLast: boolean;
  /** Asked when its turn comes; not for the last one, which is always shown. */
  isVisible(currentData: RemoteActionData): boolean;
  createScreen(
    host: ViewContainerRef,
    currentData: RemoteActionData,
  ): Promise<ComponentRef<RemoteActionStepComponent>>;
}

/** Sets up a new screen for one kind of request; gets what the screens before it have given. */
export type ConfigureScreen<S> = (screen: S, currentData: RemoteActionData) => void;

/** Builders run from the start of the app, so a step loads its screen only when it is shown. */
export abstract class ScreenUiStep<S extends RemoteActionStepComponent> implements RemoteActionBuilderUiStep {
  isLast = false;

  constructor(private readonly configure?: ConfigureScreen<S>) {}

  isVisible(_currentData: RemoteActionData): boolean {
    return true;
  }

  async createScreen(host: ViewContainerRef, currentData: RemoteActionData): Promise<ComponentRef<S>> {
    const screen = host.createComponent(await this.getComponent());
    screen.instance.isLast = this.isLast;
    this.configure?.(screen.instance, currentData);
    return screen;
  }

  protected abstract getComponent(): Promise<Type<S>>;
}
