import { expect, test, vi } from 'vitest';
import { Faults } from '../../../local/phone/Faults';
import { LocalFiles } from '../../../local/phone/LocalFiles';
import { Broadcast } from '~/kernel/base/Broadcast';
import { platform } from '~/kernel/base/platform';
import { PhoneList } from '~/kernel/storage/PhoneList';
import { CurrentUser } from '~/server/session/CurrentUser';
import { DraftStorage } from '~/offline-store/storage/DraftStorage';
import { phoneLists } from '~/offline-store/storage/phoneLists';
import { DeviceEvents } from '~/vocabulary/events/DeviceEvents';
import { Draft } from './Draft';
import { keepDrafts } from './keepDrafts';

test('a phone keeps drafts that change at the same moment, and each for its own user', async () => {
  const files = new LocalFiles(crypto.randomUUID(), new Faults());
  await files.opened;
  const open = () =>
    new PhoneList<{ place: string; userId: string; text: string }>('drafts', undefined, async () => files);
  phoneLists.drafts = open();
  vi.spyOn(platform, 'isNative', 'get').mockReturnValue(true);
  const user = vi.spyOn(CurrentUser, 'getUserId').mockReturnValue('anna');
  const stored = async () => (await open().read()).map(({ place, userId, text }) => `${userId} ${place} ${text}`);

  const draftOf = keepDrafts(() => new Draft());
  const [first, second] = [draftOf('task 1'), draftOf('task 2')];
  // As when the server refuses the comments of an offline day.
  first.takeBack('Crack');
  second.takeBack('Leak');
  // Before such a draft is removed, the phone would ask its user, or the next one.
  draftOf('task 3').change(' ');
  await expect.poll(stored).toEqual(['anna task 1 Crack', 'anna task 2 Leak']);

  const save = vi.spyOn(DraftStorage, 'save');
  first.change('Crack at stair B');
  Broadcast.trig(DeviceEvents.pause, new Event('pause'));
  expect(save).toHaveBeenCalledWith('task 1', 'Crack at stair B');

  user.mockReturnValue('boris');
  first.takeBack('sent too late');
  await new Promise((resolve) => setTimeout(resolve, 700));
  expect(await stored()).toEqual(['anna task 1 Crack at stair B', 'anna task 2 Leak']);
});
