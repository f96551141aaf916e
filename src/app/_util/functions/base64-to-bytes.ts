/** Fails for a text that is not base64. */
export function base64ToBytes(base64: string): Uint8Array<ArrayBuffer> {
  const octets = atob(base64);
  const bytes = new Uint8Array(octets.length);
  for (let index = 0; index < octets.length; index++) bytes[index] = octets.charCodeAt(index);
  return bytes;
}
