import { expect, test } from 'vitest';
import { startTestEngine } from '../testEngine.testing';

test('a new step takes the place of what was undone', () => {
  const { history } = startTestEngine();
  const done: string[] = [];
  const push = (name: string) =>
    history.push(
      1,
      () => done.push(`undo ${name}`),
      () => done.push(`redo ${name}`),
    );
  history.undo();
  for (const name of ['A', 'B', 'C']) push(name);
  history.undo();
  history.undo();
  history.redo();
  push('D');
  for (let step = 0; step < 4; step++) history.undo();
  expect(done).toEqual(['undo C', 'undo B', 'redo B', 'undo D', 'undo B', 'undo A']);
});

test('only the last steps are kept, and none while one is undone', () => {
  const { history } = startTestEngine();
  history.setMaxStates(2);
  for (let step = 0; step < 3; step++)
    history.push(
      step,
      () =>
        history.push(
          9,
          () => {},
          () => {},
        ),
      () => {},
    );
  history.undo();
  expect(history.getStates().map(({ code }) => code)).toEqual([1, 2]);
});
