import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { KeptAnswer } from './KeptAnswer';

interface Answer {
  version: string;
}

interface Read {
  resolve: (answer: Answer) => void;
  reject: (failure: Error) => void;
}

let answers: Read[];
let kept: KeptAnswer<Answer>;

beforeEach(() => {
  answers = [];
  kept = new KeptAnswer(() => new Promise((resolve, reject) => void answers.push({ resolve, reject })));
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
afterEach(() => vi.restoreAllMocks());

const first = { version: 'first' };
const second = { version: 'second' };

test('callers share one read, and those who wait for an outdated one get the next', async () => {
  const waiting = [kept.get(), kept.get()];
  kept.expire();
  const later = kept.get();
  answers[1]!.resolve(second);
  answers[0]!.resolve(first);
  expect(await Promise.all([...waiting, later, kept.get()])).toEqual(Array(4).fill(second));
  expect(answers).toHaveLength(2);
});

test('a failure counts only while nothing is known, and the next call reads again', async () => {
  const waiting = [kept.get(), kept.get()];
  answers[0]!.reject(new Error('lost'));
  expect((await Promise.allSettled(waiting)).map(({ status }) => status)).toEqual(['rejected', 'rejected']);

  const again = kept.get();
  answers[1]!.resolve(first);
  expect(await again).toBe(first);

  kept.expire();
  const late = kept.get();
  answers[2]!.reject(new Error('lost'));
  expect(await late).toBe(first);

  const newest = kept.get();
  answers[3]!.resolve(second);
  expect(await newest).toBe(second);
});

test('what was forgotten while it was read reaches nobody', async () => {
  const waiting = kept.get();
  kept.forget();
  answers[0]!.resolve(first);
  await vi.waitFor(() => expect(answers).toHaveLength(2));
  expect(kept.known).toBeUndefined();
  answers[1]!.resolve(second);
  expect(await waiting).toBe(second);
});
