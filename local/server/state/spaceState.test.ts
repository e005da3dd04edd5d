import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { Spaces } from './Spaces.ts';
import { memoryState, savedState } from './spaceState.ts';

const notes = savedState('notes', (): string[] => []);
const drafts = memoryState((): string[] => []);

test('each space has its own state, and saved state survives restarts in which nobody reads it', () => {
  const folder = mkdtempSync(join(tmpdir(), 'site-state-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const first = new Spaces(folder);
  for (const state of [notes, drafts]) state(first.get('a')).push('x');
  expect([drafts(first.get('a')), drafts(first.get('b')), notes(first.get('b'))]).toEqual([['x'], [], []]);
  first.close();

  const second = new Spaces(folder);
  second.get('a').saveSoon();
  second.close();

  const third = new Spaces(folder);
  expect([notes(third.get('a')), drafts(third.get('a'))]).toEqual([['x'], []]);
  third.close();
});

test.each(['notes', 'items'])('the name "%s" cannot be taken again', (name) => {
  // @ts-expect-error A map would be saved as an empty object.
  expect(() => savedState(name, () => new Map())).toThrow('declared twice');
});
