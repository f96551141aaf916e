/** What a map app searches for; nothing when there is no part of an address. */
export function joinAddress(city = '', street = ''): string | undefined {
  return city || street ? `${city}, ${street}` : undefined;
}
