/*
 * Checks that the text keys written in the sources exist in each translation file. Keys are found
 * by their form alone, as quoted upper-case names with a dot, and looked up in the set of names
 * made from each language.
 */
import assert from 'node:assert/strict';
import { globSync, readFileSync } from 'node:fs';
import { test } from 'node:test';
import { fileURLToPath } from 'node:url';

const ROOT = fileURLToPath(new URL('../', import.meta.url));
const KEY = /['"`]([A-Z][A-Z0-9_-]*(?:\.[A-Z0-9_-]+)+)['"`]/g;

/** With all parts that code puts together to keys: groups of texts, and the end of a key without its group. */
function namesIn(texts: object): string[] {
  // A group A with a text B gives A, B and A.B.
  return Object.entries(texts).flatMap(([name, value]: [string, unknown]) => {
    const inner = value && typeof value === 'object' ? namesIn(value) : [];
    return [name, ...inner, ...inner.map((key) => `${name}.${key}`)];
  });
}

const languages = globSync('src/assets/i18n/*.json', { cwd: ROOT }).map(
  (file) => new Set(namesIn(JSON.parse(readFileSync(ROOT + file, 'utf8')) as object)),
);

test('each text that the code names is there in each language', () => {
  const files = globSync('{src,plugins,tools/backend}/**/*.{ts,html}', { cwd: ROOT }).filter(
    (file) => !/\.(spec|test)\.ts$/.test(file),
  );
  const named = files.flatMap((file) =>
    [...readFileSync(ROOT + file, 'utf8').matchAll(KEY)].map(([, key = '']) => ({ key, file })),
  );
  // A wrong folder would otherwise find nothing and pass.
  assert.ok(languages.length && named.length, 'Found no languages, or no keys');
  const missing = named
    .filter(({ key }) => languages.some((names) => !names.has(key)))
    .map(({ key, file }) => `${key} in ${file}`);
  assert.deepEqual(missing, []);
});
