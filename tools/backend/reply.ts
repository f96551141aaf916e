/** What an endpoint answers; the server adds the headers that all replies share. */
export interface Reply {
  readonly status: number;
  readonly type: string;
  readonly content: string | Uint8Array;
}

export function json(body: unknown, status = 200): Reply {
  return { status, type: 'application/json', content: JSON.stringify(body ?? null) };
}

export function text(content: string, status = 200): Reply {
  return { status, type: 'text/html; charset=utf-8', content };
}

export function file(content: Uint8Array, type: string): Reply {
  return { status: 200, type, content };
}

/** The error form of the back end; `messageCode` is a translation key of the app. */
export function refuse(status: number, message: string, messageCode?: string): Reply {
  return json({ message, messageCode }, status);
}
