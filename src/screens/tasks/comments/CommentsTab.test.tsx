/*
 * Draws the comments tab in a real browser page and checks what the user sees through failures.
 * `openTab` puts the tab on the page with a presenter of its own, which the tests then change
 * directly. One test covers the message about a failed load; the other follows typed texts through
 * a change of task, a refusal and a change of user. The steps of the second build on each other,
 * as the drafts gather text from one step to the next.
 */
import { runInAction } from 'mobx';
import { createRoot } from 'react-dom/client';
import { flushSync } from 'react-dom';
import { expect, onTestFinished, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { Broadcast } from '~/kernel/base/Broadcast';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { CurrentUser } from '~/server/session/CurrentUser';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { ScreenProviders } from '~/components/root/ScreenProviders';
import { Comment } from '~/entities/comment/Comment';
import { CommandQueueEvents } from '~/vocabulary/events/CommandQueueEvents';
import { StreamEvents } from '~/vocabulary/events/StreamEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { CommentDrafts } from './CommentDrafts';
import { CommentsTab } from './CommentsTab';
import { TaskCommentFlatSelectionPresenter } from './TaskCommentFlatSelectionPresenter';

/**
 * Nothing is drawn until the caller calls `draw`, so a test can set up or mock the presenter
 * first.
 */
function openTab() {
  speakInTests('en');
  const place = document.body.appendChild(document.createElement('div'));
  const root = createRoot(place);
  onTestFinished(() => {
    root.unmount();
    place.remove();
  });
  const presenter = new TaskCommentFlatSelectionPresenter();
  // `flushSync` finishes the drawing before it returns, so the page can be read on the next line.
  const draw = () =>
    flushSync(() =>
      root.render(
        <ScreenProviders>
          <CommentsTab presenter={presenter} />
        </ScreenProviders>,
      ),
    );
  return { place, presenter, draw };
}

test('a failed load is told in an empty list, but takes no room from comments that somebody reads', () => {
  const { place, presenter, draw } = openTab();
  runInAction(() => (presenter.hasFailed = true));
  draw();
  expect(place.textContent).toContain('Loading error');
  flushSync(() => presenter.setItems([EntityMapper.toDomainEntity(Comment, { id: 'c', text: 'Dry' })]));
  expect(place.textContent).toContain('Dry');
  expect(place.textContent).not.toContain('Loading error');
});

test('what is typed stays with its task, also when it is refused later, and goes with its user', async () => {
  CommentDrafts.install();
  const { place, presenter, draw } = openTab();
  vi.spyOn(presenter, 'canAddComment', 'get').mockReturnValue(true);
  // Replaced by the `resolve` of the pending creation, so the test decides when the answer comes.
  let answer = (_isKept: boolean) => {};
  const create = vi.spyOn(presenter, 'createComment');
  create.mockImplementation(() => new Promise((resolve) => (answer = resolve)));
  draw();
  const field = () => place.querySelector('textarea')!;
  // Switches the tab to the task and reads its field, so the task asked for last stays on screen.
  const textOf = (id: string) => {
    flushSync(() => presenter.setTask({ id, type: ObjectType.TASK }));
    return field().value;
  };

  textOf('a');
  await userEvent.fill(field(), 'First');
  expect(textOf('b')).toBe('');
  await userEvent.fill(field(), 'Second');
  await userEvent.keyboard('{Enter}');
  // The array is filled from left to right, so task `a` is on screen when the refusal for `b`
  // arrives.
  expect([create.mock.calls, textOf('b'), textOf('a')]).toEqual([[['Second']], '', 'First']);
  answer(false);
  await expect.poll(() => textOf('b')).toBe('Second');

  const refused = { id: 'c', ancestry: '/a:TASK', text: 'Of<br/>yesterday' };
  // The ancestry names task `a`. The returned text goes above what is typed there, and its stored
  // break becomes a line break.
  Broadcast.trig(CommandQueueEvents.noAccess, 'c', ObjectType.COMMENT, refused);
  expect(textOf('a')).toBe('Of\nyesterday\nFirst');
  const content = { id: 'd', parentId: 'b', text: 'On a schedule' };
  const command = { id: 'e', userId: CurrentUser.getUserId() ?? null, type: ObjectType.MSP_TASK };
  const data = { ...command, data: { command: 'createComment', content } };
  Broadcast.trig(StreamEvents.onCmdRefused, { id: 'e', entryId: 'p', data, params: { headers: {} } });
  expect(textOf('b')).toBe('On a schedule\nSecond');
  // `dispatchEvent` gives false when a listener has prevented the default, here while drafts are
  // unsent.
  const canLeave = () => dispatchEvent(new Event('beforeunload', { cancelable: true }));
  expect(canLeave()).toBe(false);
  vi.spyOn(CurrentUser, 'getUserId').mockReturnValue('next');
  expect([textOf('b'), textOf('a'), canLeave()]).toEqual(['', '', true]);
});
