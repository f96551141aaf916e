/** For places that show no markup, such as titles. */
export function textOfMarkup(markup: string): string {
  if (!/[<&]/.test(markup)) return markup;
  const lines = markup.replace(/<br ?\/?>/g, ' ');
  return new DOMParser().parseFromString(lines, 'text/html').body.textContent;
}
