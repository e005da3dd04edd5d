import { expect, test } from 'vitest';
import { Suspend } from './Suspend';
import { ThenSuspend } from './ThenSuspend';

/** Registers every kind of callback before and after an ending, and lists the calls. */
function callsOf(end: (suspend: Suspend) => void): string[] {
  const calls: string[] = [];
  const suspend = new Suspend();
  const register = (when: string) => {
    for (const kind of ['done', 'fail', 'aborted', 'always', 'stopped'] as const) {
      suspend[kind]((...values: number[]) => calls.push([when, kind, ...values].join(' ')));
    }
  };
  register('before');
  end(suspend);
  register('after');
  return calls;
}

test.each<[string, (suspend: Suspend) => void, string[]]>([
  ['resolve', (s) => s.resolve(1, 2), ['before done 1 2', 'before always 1 2', 'after done 1 2', 'after always 1 2']],
  ['reject', (s) => s.reject(3), ['before fail 3', 'before always 3', 'after fail 3', 'after always 3']],
  ['abort', (s) => s.abort(4), ['before aborted 4', 'before always 4', 'after aborted 4', 'after always 4']],
  ['stop', (s) => s.stop(5), ['before stopped 5', 'after stopped 5']],
  ['destroy', (s) => s.destroy().resolve(6), ['before stopped']],
  [
    'resolve after reject calls nothing more, later callbacks see both',
    (s) => s.reject(1).resolve(2),
    ['before fail 1', 'before always 1', 'after done 2', 'after fail 2', 'after always 2'],
  ],
])('%s', (_, end, expected) => {
  expect(callsOf(end)).toEqual(expected);
});

test('a callback that returns false stops its list, but not the always callbacks', () => {
  const calls: string[] = [];
  new Suspend()
    .done(() => (calls.push('a'), false))
    .done(() => calls.push('b'))
    .always(() => calls.push('always'))
    .resolve();
  expect(calls).toEqual(['a', 'always']);
});

test('several works: all are started, one that has failed already stops the rest', () => {
  const started: string[] = [];
  const run = (failing: string) => {
    const works = new ThenSuspend();
    for (const name of ['a', 'b', 'c']) {
      works.pushHandler(() => {
        started.push(name);
        return name === failing ? new Suspend().reject() : new Suspend();
      });
    }
    works.runSuspend('given');
    return works.getSuspend();
  };
  expect(run('none')).toMatchObject({ isResolved: true, isRejected: false });
  expect(run('b')).toMatchObject({ isResolved: true, isRejected: true });
  expect(started.join('')).toBe('abcab');
});
