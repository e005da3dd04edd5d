import { expect, onTestFinished, test, vi } from 'vitest';
import { Helper } from '~/kernel/Helper';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { Attachment } from '~/entities/attachment/Attachment';
import { AttachCacherStatus, type PathCallback } from '~/offline-store/uploads/AttachCacherStatus';
import { TaskFilesFlatSelectionPresenter } from './TaskFilesFlatSelectionPresenter';

test('a phone shows a marked photo, though the copy of the former one arrives later', async () => {
  onTestFinished(() => void vi.restoreAllMocks());
  vi.spyOn(Helper, 'isNative', 'get').mockReturnValue(true);
  const callbacks: PathCallback[] = [];
  vi.spyOn(AttachCacherStatus, 'getAttachFromEntity').mockImplementation(
    (_, callback) => void callbacks.push(callback),
  );
  const files = new TaskFilesFlatSelectionPresenter();
  for (const urlToFile of ['former', 'marked'])
    files.setItems([EntityMapper.toDomainEntity(Attachment, { id: 'wall', urlToFile })]);
  callbacks[1]!(false, 'marked.png');
  await expect.poll(() => files.items[0]!.url).toBe('marked.png');
  callbacks[0]!(false, 'former.png');
  await new Promise((resolve) => setTimeout(resolve));
  expect(files.items[0]!.url).toBe('marked.png');
});
