/** The app and its development back end together, for `npm start`. */
import { spawn } from 'node:child_process';
import { startBackend } from './backend/backend.ts';

/** The development build of the app knows the server under this port. */
const BACKEND_PORT = 8100;

/**
 * Awaited before the app is started, so a failure ends the process here and leaves no app without
 * its server.
 */
const backend = await startBackend({
  port: BACKEND_PORT,
  state: '.tmp/backend-state.json',
  onSms: (code) => console.log(`\n  Text message to the user: ${code} is the code for this device.\n`),
}).catch((error: unknown) => {
  console.error(error);
  console.error(
    `\nThe development server could not start. Is the app already running? It needs port ${BACKEND_PORT}.`,
  );
  process.exit(1);
});
const { username, password } = backend.login;
/**
 * Only the output is piped, because it is searched for the address below. Arguments given to this
 * script go on to ng serve.
 */
const app = spawn('ng', ['serve', ...process.argv.slice(2)], {
  stdio: ['inherit', 'pipe', 'inherit'],
  shell: process.platform === 'win32',
});
let isAnnounced = false;
app.stdout.on('data', (chunk: Buffer) => {
  process.stdout.write(chunk);
  if (isAnnounced || !chunk.includes('Local:')) return;
  isAnnounced = true;
  console.log(`
  Open the address above in a browser, best at phone size.
  Sign in as "${username}" with the password "${password}".
  The code that the app then asks for appears here.
`);
});
app.on('exit', (code) => {
  // An app ended by a signal has no exit code, which counts as 0.
  void backend.close().finally(() => process.exit(code ?? 0));
});
// Signals only stop the app; its exit then closes the back end, as with any other end.
for (const signal of ['SIGINT', 'SIGTERM'] as const) process.on(signal, () => app.kill(signal));
