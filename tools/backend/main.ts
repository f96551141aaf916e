/*
 * Starts the development back end from the command line. The options are read as texts, those that
 * stand for numbers are converted, and all go to startBackend. Once it runs, its address and login
 * are printed, and later the codes for new devices.
 */
import { parseArgs } from 'node:util';

import { startBackend } from './backend.ts';
import { BIG_COMPANY } from './data/company.ts';

const USAGE = `The development back end of Kez.app.

  --port <number>        port to listen on (8100)
  --host <name>          address to listen on (localhost; 0.0.0.0 lets a phone in the same network in)
  --password <text>      password of every user
  --state <file>         keeps people signed in across restarts
  --big                  thousands of jobs, articles and customers, for measuring
  --branches <number>    number of branches
  --stops <number>       number of stops of the first tour
  --page-size <number>   records per page of long lists (1000)
  --api-level <number>   0 to 6 (6)`;

/**
 * parseArgs is strict unless told otherwise: an unknown option throws before anything starts.
 */
const { values } = parseArgs({
  options: {
    port: { type: 'string', default: '8100' },
    host: { type: 'string' },
    password: { type: 'string' },
    state: { type: 'string' },
    big: { type: 'boolean' },
    branches: { type: 'string' },
    stops: { type: 'string' },
    'page-size': { type: 'string' },
    'api-level': { type: 'string' },
    help: { type: 'boolean' },
  },
});

/**
 * An option left out stays undefined. Only digits pass, so "-1" and "1.5" throw an error that
 * carries the usage text.
 */
function numberOf(text: string | undefined): number | undefined {
  if (text === undefined) return undefined;
  if (/^\d+$/.test(text)) return Number(text);
  throw new Error(`"${text}" is not a number.\n\n${USAGE}`);
}

async function start(): Promise<void> {
  // The order counts: `branches` comes after the big company and wins over a number set there. It
  // is spread in only when given, as a plain undefined would overwrite that number.
  const backend = await startBackend({
    port: numberOf(values.port),
    host: values.host,
    password: values.password,
    state: values.state,
    ...(values.big && BIG_COMPANY),
    ...(values.branches && { branches: numberOf(values.branches) }),
    stops: numberOf(values.stops),
    pageSize: numberOf(values['page-size']),
    apiLevel: numberOf(values['api-level']),
    // No text message is sent; the code appears on the console for whoever is signing in.
    onSms: (code, username) =>
      console.log(`Text message to ${username}: ${code} is the code for this device.`),
  });
  const { url, login } = backend;
  console.log(`The development back end listens on ${url}`);
  console.log(`Sign in as "${login.username}" with the password "${login.password}".`);
  console.log('The code that the app asks for next appears here.');
}

if (values.help) {
  console.log(USAGE);
} else {
  try {
    await start();
  } catch (error) {
    // Node reports a port in use with this code. Other errors show just their message, without a
    // stack.
    const isTaken = error instanceof Error && 'code' in error && error.code === 'EADDRINUSE';
    if (isTaken) console.error(`Port ${values.port} is in use. Choose another one with --port.`);
    else console.error(error instanceof Error ? error.message : error);
    // Sets the code without calling process.exit, so that pending output can still be written.
    process.exitCode = 1;
  }
}
