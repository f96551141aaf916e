/** One point is all that a number field takes. */
const THOUSANDS = /^-?[1-9]\d{0,2}\.\d{3}$/;

/**
 * Number fields follow the language of the device, not of the app: many phones drop a comma silently, and 7,5 hours become
 * 75. There it is entered as a point.
 */
export function takeDecimalCommas(): void {
  // WebKit announces what `enter` writes like something that the user types.
  let isEntering = false;
  document.addEventListener('beforeinput', (event) => {
    if (isEntering) return;
    const field = event.target;
    if (!(field instanceof HTMLInputElement) || field.type !== 'number') return;
    if (event.data !== ',' || !event.isTrusted) return;
    event.preventDefault();
    // The point in 84.210,5 parts the thousands. As a decimal point, it would leave no place for the comma.
    if (THOUSANDS.test(field.value)) field.value = field.value.replaceAll('.', '');
    // Firefox goes by the language of the page. In this one it takes both.
    field.lang = 'de';
    isEntering = true;
    const isTaken = enter(field, ',');
    // Where the region writes points, WebKit shows the comma all the same, and the field has no value.
    const isMereText = isTaken && field.validity.badInput;
    if (isMereText) document.execCommand('delete');
    if (!isTaken || isMereText) enter(field, '.');
    isEntering = false;
  });
}

/** Gives whether the field took it. No other way keeps the place where the user types. */
function enter(field: HTMLInputElement, text: string): boolean {
  let isTaken = false;
  const confirm = () => (isTaken = true);
  field.addEventListener('input', confirm, { once: true });
  document.execCommand('insertText', false, text);
  field.removeEventListener('input', confirm);
  return isTaken;
}
