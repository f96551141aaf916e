import { textMember } from './values';

/** Of whatever was thrown, which need not be an `Error`. */
export function messageOf(error: unknown): string | undefined {
  return textMember(error, 'message');
}

/** Name and message as far as present, for the log. */
export function errorSummary(error: unknown): string {
  const name = textMember(error, 'name');
  const message = messageOf(error);
  if (name === undefined && message === undefined) return String(error);
  return [name && `${name}:`, message].filter(Boolean).join(' ');
}

/** The summary and, below it, the stack. */
export function errorDetails(error: unknown): string {
  return [errorSummary(error), textMember(error, 'stack')].filter(Boolean).join('\n');
}
