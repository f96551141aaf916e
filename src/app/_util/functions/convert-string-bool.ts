/** Reads a boolean that may arrive as the text "true" or "false"; anything else gives the default. */
export function convertStringBool(value: unknown, defaultValue = false): boolean {
  if (value === true || value === 'true') return true;
  if (value === false || value === 'false') return false;
  return defaultValue;
}
