/**
 * Builds the content of a map popup as DOM elements: a bold title, an optional line and a button
 * for each link.
 */
export interface PopupLink {
  text: string;
  tap: () => void;
}

/** Plain text throughout: labels come from the server. */
export function popupContent(title: string, line?: string, links: readonly PopupLink[] = []): HTMLElement {
  const content = document.createElement('div');
  content.className = 'map-popup';
  content.append(element('strong', title));
  if (line) content.append(element('p', line));
  for (const { text, tap } of links) {
    const button = element('button', text);
    // Without it, a button inside a form would submit that form.
    button.type = 'button';
    button.addEventListener('click', tap);
    content.append(button);
  }
  return content;
}

function element<K extends keyof HTMLElementTagNameMap>(name: K, text: string): HTMLElementTagNameMap[K] {
  const created = document.createElement(name);
  created.textContent = text;
  return created;
}
