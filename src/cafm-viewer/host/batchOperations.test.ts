/*
 * Checks how a batch runs its commands and what it reports to the host. Handlers on the viewer
 * write one line per finished command and one for the end of the batch, so a single comparison
 * covers both the order and the outcome.
 */
import { expect, test, vi } from 'vitest';
import type { BatchReport, CommandReport } from './CafmHost';
import { openTestHost } from './openTestHost.testing';

/**
 * These repeat in full the text that `batchOperations` puts together, so a changed wording there
 * fails here.
 */
const SUCCESS = 'The operations batch was executed successfully.';
const FAILURE = 'The operations batch was executed with errors.';

function open() {
  const { viewer, cafm } = openTestHost();
  const reports: string[] = [];
  let results: readonly unknown[] | undefined;
  viewer.onCommandExecutionComplete = ({ methodName, status }: CommandReport) => {
    reports.push(`${methodName} ${status}`);
  };
  viewer.onBatchExecutionComplete = ({ status, message, commandResults }: BatchReport) => {
    reports.push(`${status}: ${message}`);
    results = commandResults;
  };
  // The results are handed out through a function because they are still undefined at this point
  // and are set when a batch ends.
  return { viewer, cafm, reports, getResults: () => results };
}

// Each row holds a title, the commands, the expected report lines and the expected results. A
// command that fails gets no line of its own but leaves `undefined` in the results, as in `[[],
// undefined]` for the unknown operation.
test.each<[string, unknown, string[], unknown[]]>([
  [
    'commands that answer at once are done at once, entries without a method are skipped',
    [
      { method: 'GetSelected' },
      { args: [] },
      null,
      { method: 'ShowZoomPanel', args: [true] },
      { method: 'GetLayers', args: null },
    ],
    ['GetSelected success', 'ShowZoomPanel success', 'GetLayers success', `success: ${SUCCESS}`],
    [[], true, []],
  ],
  ['an empty batch goes well', [], [`success: ${SUCCESS}`], []],
  ['text that is no JSON', 'GetSelected()', [`error: ${FAILURE}`], []],
  ['JSON that is no list', '{"method":"GetSelected"}', [`error: ${FAILURE}`], []],
  [
    'an unknown operation ends the batch',
    [{ method: 'GetSelected' }, { method: 'Explode' }, { method: 'GetSelected' }],
    ['GetSelected success', `error: ${FAILURE}`],
    [[], undefined],
  ],
  [
    'so does one that throws',
    [{ method: 'LoadDrawing' }, { method: 'GetSelected' }],
    [`error: ${FAILURE}`],
    [undefined],
  ],
])('%s', (_, commands, expected, results) => {
  const { viewer, reports, getResults } = open();
  // The cast lets rows with wrong types through unchanged. Nothing is awaited: these batches have
  // to be over when the call returns.
  viewer.ExecuteBatch(commands as string);
  expect([reports, getResults()]).toEqual([expected, results]);
});

test('a batch from JSON text waits for each command, and stops at one that is rejected', async () => {
  const { viewer, cafm, reports, getResults } = open();
  const methods = ['wait', 'LoadDrawing', 'LoadDrawing', 'GetLayers'];
  const args = [[20], ['/floor'], ['/nowhere'], []];
  viewer.ExecuteBatch(JSON.stringify(methods.map((method, index) => ({ method, args: args[index] }))), 5);
  // The first command waits 20 ms, so nothing is reported yet and it is still the current one.
  expect([reports, cafm.getCurrentBatchCommand()]).toEqual([[], expect.objectContaining({ methodName: 'wait' })]);
  // Even an empty list of results is truthy, so this ends with the batch, however it went.
  await vi.waitUntil(() => getResults());
  expect(reports).toEqual(['wait success', 'LoadDrawing success', `error: ${FAILURE}`]);
  // The entries belong to `wait`, the load that worked and the rejected one. `GetLayers` was never
  // run.
  expect(getResults()).toHaveLength(3);
  expect(cafm.getCurrentBatchCommand()).toBeUndefined();
});

test('a long batch does not fill the stack', () => {
  const { viewer, getResults } = open();
  // All these commands answer at once. If each started the next from within its own call, 20,000
  // nested calls could overflow the stack.
  viewer.ExecuteBatch(Array.from({ length: 20_000 }, () => ({ method: 'GetSelected' })));
  expect(getResults()).toHaveLength(20_000);
});
