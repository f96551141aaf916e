export type ActionParams = Record<string, unknown> | undefined;

/** Runs the actions of one kind. `ACTION_HANDLERS` says which. */
export abstract class ActionHandler {
  /** Ends when the work is done or handed on. */
  abstract executeAction(params: ActionParams): Promise<void>;
}

/** Servers write it as a text; anything else means that nobody is asked. */
export function isSilent(params: ActionParams): boolean {
  return params?.['silent'] !== 'false';
}
