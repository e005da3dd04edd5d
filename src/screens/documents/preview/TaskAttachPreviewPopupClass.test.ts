import { expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { AttachCacherStatus } from '~/offline-store/uploads/AttachCacherStatus';
import { showMarkup } from '~/page-framework/dom/testMarkup.testing';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { TaskAttachPreviewPopupClass } from './TaskAttachPreviewPopupClass';

test('a photo that is opened without a network shows once the server answers', async () => {
  onTestFinished(() => void vi.restoreAllMocks());
  onTestFinished(startDataSide.fill(async () => {}));
  vi.spyOn(OnlineCheck, 'isAnswering').mockReturnValue(true);
  const getById = async () => ({ id: 'wall', originalName: 'wall.png', urlToFile: 'wall.png' });
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getById } as never);
  const find = vi.spyOn(AttachCacherStatus, 'getAttachFromEntity').mockImplementation((_, done) => done(true, ''));
  const popup = new TaskAttachPreviewPopupClass();
  popup.content = showMarkup(
    '<div class="modal-header"></div><div class="attach-image-container"><div class="canvas-container"></div></div><p class="no-attach-title"></p>',
  );
  popup.prepareDomContent(popup.content);
  popup.onBeforeShow();
  onTestFinished(() => popup.onHide());
  await expect.poll(() => popup.content!.find('.no-attach-title:not(.tq-hide)').length).toBe(1);

  find.mockImplementation((_, done) => done(false, '/mark.svg'));
  Broadcast.trig(OnlineCheckEvents.checked);
  await expect.poll(() => popup.content!.find('.attach-image-container:not(.tq-hide) img').length).toBe(1);
  expect(popup.content.find('.no-attach-title:not(.tq-hide)').length).toBe(0);
});
