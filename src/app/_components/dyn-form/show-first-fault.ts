import type { FormTables } from './rows/form-tables';

/** The first of these is what the user must look at. */
const FAULT = '[role=alert], small.app-error, app-rows.invalid';

/** Brings what keeps a form from being submitted into sight: the button stands at the end of what may be a long one. */
export async function showFirstFault(form: Element, tables: FormTables): Promise<void> {
  const fault = form.querySelector(FAULT);
  if (!fault || tables.revealFault(fault)) return;
  // Safari knows the place of nothing that is out of sight: what is around the message comes first.
  for (const part of [fault.closest('app-abstract-form-field'), fault]) {
    part?.scrollIntoView({ block: 'center' });
    if (part) await whenDrawn();
  }
}

function whenDrawn(): Promise<unknown> {
  return new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve)));
}
