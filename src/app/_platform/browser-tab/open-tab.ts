/** Gives whether the browser did it. Safari does only while it handles a tap, and not after any waiting. */
export function openTab(url: string): boolean {
  // With `noopener` no browser tells whether it did.
  const tab = window.open(url, '_blank');
  if (tab) tab.opener = null;
  return tab !== null;
}
