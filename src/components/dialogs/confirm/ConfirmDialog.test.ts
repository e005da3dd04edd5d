import { expect, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { RouteEvents } from '~/vocabulary/events/pages/RouteEvents';
// Loaded before the first question, whose time is measured.
import './askToConfirm';
import { ConfirmDialog } from './ConfirmDialog';
import { ConfirmUtils } from './ConfirmUtils';
import { confirmedAction } from './confirmedAction';

const buttons = () => [...document.querySelectorAll<HTMLElement>('[role=dialog] button')];
const press = async (name: string) =>
  (await vi.waitUntil(() => buttons().find(({ textContent }) => textContent === name))).click();
const answerOf = (question: Promise<void>) =>
  question.then(
    () => 'yes',
    (reason: unknown) => reason,
  );

test.each([
  ['OK', 'yes'],
  ['No', 'cancel button clicked'],
])('the answer %s', async (name, answer) => {
  const answered = answerOf(ConfirmDialog('Sure?', 'It is gone then.', { cancelLabel: 'No' }));
  await press(name);
  expect(await answered).toBe(answer);
  await vi.waitUntil(() => !buttons().length);
});

test('a change of the address withdraws all open questions, also after one of them was answered', async () => {
  const [first, second] = [ConfirmDialog('First?'), ConfirmDialog('Second?', '', { confirmLabel: 'Yes' })].map(
    answerOf,
  );
  await press('Yes');
  expect(await second).toBe('yes');
  Broadcast.trig(RouteEvents.changed, '/elsewhere');
  expect(await first).toBe('navigate button clicked');
  await vi.waitUntil(() => !buttons().length);
});

test('a button that is pressed twice asks once, and again after the answer', async () => {
  for (let times = 2; times--;) {
    const [first, second] = [ConfirmDialog('Copy?'), ConfirmDialog('Copy?')].map(answerOf);
    expect(await second).toBe('question already open');
    await press('OK');
    expect(await first).toBe('yes');
    await vi.waitUntil(() => !buttons().length);
  }
});

test('who loses the right while the question stands does nothing', async () => {
  const run = vi.fn();
  let isAllowed = true;
  const done = confirmedAction({ right: () => isAllowed, question: { title: 'Sure?' }, run });
  isAllowed = false;
  await press('OK');
  expect(await done).toBe(false);
  expect(run).not.toHaveBeenCalled();
  await vi.waitUntil(() => !buttons().length);
});

test.each([
  ['task', 'Архивировать замечание?'],
  ['comment', 'Вы действительно хотите удалить комментарий?'],
])('the question before a %s is removed', (type, question) => {
  speakInTests('ru');
  expect(ConfirmUtils.getConfirmTitle(type)).toBe(question);
});
