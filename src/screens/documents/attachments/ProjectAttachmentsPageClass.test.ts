import { expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Elements } from '~/page-framework/dom/dom';
import { showMarkup, tap } from '~/page-framework/dom/testMarkup.testing';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { AttachmentsTabListClass } from './AttachmentsTabListClass';
import { ProjectAttachmentsPageClass } from './ProjectAttachmentsPageClass';

test.each([
  ['when the connection is back', () => Broadcast.trig(OnlineCheckEvents.online)],
  ['when the user asks for it', (content: Elements) => tap(content, '.has-load-failed .do-load-again')],
])('a project that could not be read is read again %s', async (_, readAgain) => {
  onTestFinished(() => void vi.restoreAllMocks());
  onTestFinished(startDataSide.fill(async () => {}));
  const project = { id: 'tower', name: 'Tower' };
  const getById = vi.fn(async () => project).mockRejectedValueOnce({ status: 0 });
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getById } as never);
  const watched = vi.spyOn(AttachmentsTabListClass.prototype, 'watchProject').mockReturnValue();
  const content = showMarkup(
    '<div><div class="attachments-container"><button class="btn-link do-load-again"></button></div></div>',
  );
  const page = new ProjectAttachmentsPageClass();
  page.prepareDomContent(content);
  page.onShow();
  await expect.poll(() => content.find('.has-load-failed').length).toBe(1);
  expect(watched).not.toHaveBeenCalled();
  readAgain(content);
  await expect.poll(() => watched.mock.calls).toEqual([[project]]);
  page.onHide();
});
