import { rmSync } from 'node:fs';
import { createServer } from 'node:net';
import { join } from 'node:path';
import { installPackages } from './installPackages.mjs';

const HELP = `npm start             the app with sample data that is kept between runs
npm run dev           the same from the sources, with live reload
  -- --phone          on a simulated phone
  -- --fresh          with new sample data
PORT=8080 HOST=0.0.0.0 DATA=folder npm start`;
const DEFAULT_PORT = 3000;
/** A subfolder, so that "--fresh" never deletes the folder that the user named in DATA. */
const DATA = join(process.env.DATA || '.data', 'spaces');

const options = process.argv.slice(2);
const has = (option) => options.includes(option);
if (options.some((option) => !['--dev', '--phone', '--fresh'].includes(option))) {
  console.log(HELP);
  process.exit(has('--help') ? 0 : 1);
}

const isFree = (port) =>
  new Promise((resolve) => {
    const probe = createServer().once('error', () => resolve(false));
    probe.listen(port, () => probe.close(() => resolve(true)));
  });

async function findPort() {
  const { PORT } = process.env;
  let port = Number(PORT || DEFAULT_PORT);
  while (!(await isFree(port))) {
    if (PORT) {
      console.error(`Port ${PORT} is taken.`);
      process.exit(1);
    }
    port++;
  }
  return port;
}

installPackages();
const { runnerImport } = await import('vite');
const { buildApp } = await import('./buildApp.mjs');
const { startServer, accounts } = (await runnerImport('./local/server/main.ts', { resolve: { tsconfigPaths: true } }))
  .module;

if (has('--fresh')) rmSync(DATA, { recursive: true, force: true });
const built = has('--dev') ? undefined : await buildApp();
const server = await startServer({ port: await findPort(), data: DATA, built, phone: has('--phone') });

console.log(`\n  ${server.url}\n`);
if (has('--phone')) console.log(`  The phone first asks for your company's address. Enter ${server.url}/s/main\n`);
for (const { email, password, role } of accounts) console.log(`  ${email.padEnd(26)} ${password.padEnd(14)} ${role}`);
console.log('\n  Each has a language: clarke and nair English, the others Russian. The settings of the app change it.');
console.log('  Ctrl+C ends it.\n');

// `on`, not `once`: npm forwards Ctrl+C, so the signal arrives twice, and the second would end the process at once.
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => server.close().then(() => process.exit()));
