export type ActionParams = Record<string, unknown> | undefined;

/** Runs the actions of one key; also the token of the ordered list of all handlers. */
export abstract class ActionHandler {
  /** The target of the action records that it runs. */
  abstract readonly name: string;
  /** Ends when the work is done or handed on. */
  abstract executeAction(params: ActionParams): Promise<void>;
}

/** Servers write it as a text; anything else means that nobody is asked. */
export function isSilent(params: ActionParams): boolean {
  return params?.['silent'] !== 'false';
}
