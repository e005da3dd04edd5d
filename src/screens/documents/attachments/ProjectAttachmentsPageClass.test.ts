import { expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { AttachmentsTabListClass } from './AttachmentsTabListClass';
import { ProjectAttachmentsPageClass } from './ProjectAttachmentsPageClass';

test('a project that could not be read is read again when the connection is back', async () => {
  onTestFinished(() => void vi.restoreAllMocks());
  onTestFinished(startDataSide.fill(async () => {}));
  const project = { id: 'tower', name: 'Tower' };
  const getById = vi.fn(async () => project).mockRejectedValueOnce({ status: 0 });
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getById } as never);
  const watched = vi.spyOn(AttachmentsTabListClass.prototype, 'watchProject').mockReturnValue();
  const page = new ProjectAttachmentsPageClass();
  page.onShow();
  await expect.poll(() => getById.mock.calls).toHaveLength(1);
  expect(watched).not.toHaveBeenCalled();
  Broadcast.trig(OnlineCheckEvents.online);
  await expect.poll(() => watched.mock.calls).toEqual([[project]]);
  page.onHide();
});
