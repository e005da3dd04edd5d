import { expect, test } from 'vitest';
import { LatestByKey } from './LatestByKey';

test('of several reads of one thing only the newest counts, and none once it was dropped', async () => {
  const reads = new LatestByKey();
  const applied: string[] = [];
  const read = (key: string, value: string) => {
    let reply!: (value: string) => void;
    const answer = new Promise<string>((resolve) => (reply = resolve));
    const apply = (applicable: string) => void applied.push(applicable);
    const ended = reads.run(key, () => answer, apply);
    return () => {
      reply(value);
      return ended;
    };
  };
  const older = read('task', 'older');
  const newer = read('task', 'newer');
  const other = read('other', 'other');
  const gone = read('gone', 'gone');
  reads.drop('gone');
  for (const answer of [newer, older, other, gone]) await answer();
  expect(applied).toEqual(['newer', 'other']);
  expect(reads.has('task')).toBe(false);
});
