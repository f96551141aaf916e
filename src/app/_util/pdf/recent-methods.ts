/** The PDF library takes them for granted; Safari has them since 17.4, Chrome since 119, Firefox since 122. */
add(Promise, 'withResolvers', () => {
  const settle = {};
  const promise = new Promise((resolve, reject) => Object.assign(settle, { resolve, reject }));
  return { promise, ...settle };
});
// The library only shortens with it.
add(ArrayBuffer.prototype, 'transferToFixedLength', function (this: ArrayBuffer, length?: number) {
  return this.slice(0, length);
});

function add(owner: object, name: string, value: unknown): void {
  if (!(name in owner)) Object.defineProperty(owner, name, { value });
}
