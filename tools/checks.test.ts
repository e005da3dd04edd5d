import { execFile } from 'node:child_process';
import { test } from 'vitest';

/** The checks run as tests, so that one run reports all failures. */
test.concurrent.each([
  ['types', 'tsc', '-p', '.'],
  ['rules', 'oxlint', '-c', 'oxlint.config.mjs'],
  ['format', 'oxfmt', '--check'],
])('%s', async (_, command, ...options) => {
  await new Promise<void>((resolve, reject) => {
    execFile(`node_modules/.bin/${command}`, options, { maxBuffer: Infinity }, (error, output, errorOutput) =>
      error ? reject(new Error(output + errorOutput || error.message)) : resolve(),
    );
  });
});
