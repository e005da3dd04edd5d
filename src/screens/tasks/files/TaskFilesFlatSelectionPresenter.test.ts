import { expect, onTestFinished, test, vi } from 'vitest';
import { platform } from '~/kernel/base/platform';
import { CameraBridge, type PictureCallbacks } from '~/kernel/device/CameraBridge';
import { Helper } from '~/kernel/Helper';
import { addUpload, type NewUpload } from '~/kernel/ports/addUpload';
import { CurrentUser } from '~/server/session/CurrentUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { Attachment } from '~/entities/attachment/Attachment';
import { AttachmentController } from '~/entities/attachment/AttachmentController';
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

test('a photo belongs to the user who has opened the camera, though his session has ended behind it', async () => {
  onTestFinished(() => {
    vi.restoreAllMocks();
    CurrentUser.dropUser();
  });
  vi.spyOn(platform, 'isNative', 'get').mockReturnValue(true);
  vi.spyOn(CameraBridge, 'isCameraAvailable').mockReturnValue(true);
  let camera: PictureCallbacks = {};
  vi.spyOn(CameraBridge, 'getPhotoFromCamera').mockImplementation((callbacks) => void (camera = callbacks!));
  vi.spyOn(DomainContextProvider, 'controllerByType').mockReturnValue(
    new AttachmentController({ service: {} as never }) as never,
  );
  const uploads: NewUpload[] = [];
  onTestFinished(addUpload.fill((upload) => void uploads.push(upload)));
  CurrentUser.setUser({ id: 'anna', accessToken: 'token' });
  const files = new TaskFilesFlatSelectionPresenter();
  files.setTask({ id: 'crack', type: 'task' });
  const taken = files.onTakePhoto(() => {});
  CurrentUser.dropUser();
  camera.onSuccess!('file:///album/1.jpg');
  await taken;
  expect(uploads).toMatchObject([{ entryId: 'crack', data: { owner: 'anna' } }]);
});

test('files that are chosen together are in the queue at once and in their order', () => {
  onTestFinished(() => void vi.restoreAllMocks());
  vi.spyOn(DomainContextProvider, 'controllerByType').mockReturnValue(
    new AttachmentController({ service: {} as never }) as never,
  );
  const names: unknown[] = [];
  onTestFinished(addUpload.fill(({ data }) => void names.push(data.originalName)));
  const files = new TaskFilesFlatSelectionPresenter();
  files.setTask({ id: 'crack', type: 'task' });
  void files.addFiles([new File([''], 'wall.png', { type: 'image/png' }), new File([''], 'note.txt')]);
  expect(names).toEqual(['wall.png', 'note.txt']);
});
