import { isDict, textMember } from '../../_util/functions/values';

/** Whether the identity server refused the password or the refresh token itself, as OAuth 2 has it. */
export function isGrantRefused(failure: unknown): boolean {
  return (
    isDict(failure) && failure['status'] === 400 && textMember(failure['error'], 'error') === 'invalid_grant'
  );
}
