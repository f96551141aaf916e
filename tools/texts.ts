/**
 * Adds texts to the four language files at once, so that no language is forgotten:
 *
 *   npm run text -- COMMON.BACK "Zurück" "Back" "Retour" "Indietro"
 *   npm run text -- --stdin < texts.json        {"COMMON.BACK": ["Zurück", "Back", "Retour", "Indietro"]}
 */
import { mkdirSync, readFileSync, renameSync, rmdirSync, writeFileSync } from 'node:fs';
import { text } from 'node:stream/consumers';

type Texts = { [key: string]: string | Texts };

/**
 * The order matters: the position of a language here is the position of its text in each value
 * list.
 */
const LANGUAGES = ['de', 'en', 'fr', 'it'] as const;
const FOLDER = new URL('../src/assets/i18n/', import.meta.url);
const LOCK = new URL('.lock', FOLDER);

async function withLock(work: () => void): Promise<void> {
  for (let attempt = 0; ; attempt++) {
    try {
      // Creating a directory fails if it already exists, so only one run at a time gets past this
      // line. The others retry every 50 ms and give up after about five seconds.
      mkdirSync(LOCK);
      break;
    } catch (error) {
      if (attempt > 100) throw new Error(`Remove ${LOCK.pathname}, an earlier run left it`, { cause: error });
      await new Promise((resolve) => setTimeout(resolve, 50));
    }
  }
  try {
    work();
  } finally {
    rmdirSync(LOCK);
  }
}

/**
 * Walks the groups, creating those that don't exist yet: "COMMON.BACK" sets BACK inside COMMON. An
 * existing text is overwritten, but a text never turns into a group or the reverse.
 */
function put(texts: Texts, key: string, value: string): void {
  const parts = key.split('.');
  const last = parts.pop() ?? key;
  let node = texts;
  for (const part of parts) {
    const next = (node[part] ??= {});
    if (typeof next === 'string') throw new Error(`${key}: "${part}" is already a text, not a group`);
    node = next;
  }
  if (typeof node[last] === 'object') throw new Error(`${key} is already a group, not a text`);
  node[last] = value;
}

function sorted(texts: Texts): Texts {
  return Object.fromEntries(
    Object.entries(texts)
      .sort(([a], [b]) => (a < b ? -1 : 1))
      .map(([key, value]) => [key, typeof value === 'string' ? value : sorted(value)]),
  );
}

const [first, ...rest] = process.argv.slice(2);
const added: Record<string, string[]> =
  first === '--stdin'
    ? (JSON.parse(await text(process.stdin)) as Record<string, string[]>)
    : { [first ?? '']: rest };
// Runs before the lock is taken, so a wrong count or a missing key stops the run with no file
// touched.
for (const [key, values] of Object.entries(added))
  if (!key || values.length !== LANGUAGES.length)
    throw new Error(
      `Give a key and its texts in ${LANGUAGES.join(', ')} (got "${key}" with ${values.length})`,
    );

await withLock(() => {
  LANGUAGES.forEach((language, index) => {
    const file = new URL(`${language}.json`, FOLDER);
    const texts = JSON.parse(readFileSync(file, 'utf8')) as Texts;
    for (const [key, values] of Object.entries(added)) put(texts, key, values[index] ?? '');
    const temporary = new URL(`${language}.json.tmp`, FOLDER);
    writeFileSync(temporary, JSON.stringify(sorted(texts), null, 2) + '\n');
    // The temporary file is complete by now and sits in the same folder, so the rename swaps it in
    // whole and a reader doesn't meet half-written JSON.
    renameSync(temporary, file);
  });
});
