import { type EarlierList, PhoneList } from '~/kernel/storage/PhoneList';
import { LsStorage } from '~/kernel/storage/LsStorage';
import type { CommandDto } from '~/data/queue/CommandDto';
import type { StreamQueueItem } from '../stream/StreamQueueItem';
import type { UploadItem } from '../uploads/UploadProcessor';
import type { QueueStorage } from './QueueStorage';

function inQueueStorage<Item extends { id: string }>(name: string): EarlierList<Item> {
  let storage: QueueStorage<Item> | undefined;
  return {
    async read() {
      // Imported late, so that it is not downloaded with the login page.
      const module = await import('./QueueStorage');
      const opened = (storage = new module.QueueStorage<Item>(name, { max: 1 }));
      return new Promise((resolve) => opened.startQu((items) => resolve(items)));
    },
    remove: () => storage?.dropStorage(),
  };
}

const inLocalStorage = <Item>(key: string): EarlierList<Item> => {
  const stored = new LsStorage<readonly Item[]>(key);
  return { read: async () => stored.read() ?? [], remove: () => stored.clear() };
};

interface StoredDraft {
  place: string;
  userId: string;
  text: string;
}

/** What only this phone has. */
export const phoneLists = {
  uploads: new PhoneList<UploadItem>('uploads', inQueueStorage('uploader')),
  stream: new PhoneList<StreamQueueItem>('stream', inQueueStorage('stream')),
  /** The commands that are not in the database, because it did not open or their table is being replaced. */
  commands: new PhoneList<CommandDto>('commands', inLocalStorage('command-queue-storage')),
  drafts: new PhoneList<StoredDraft>('drafts'),
  /** The ids of the plans that the user wants on the phone. */
  plans: new PhoneList<string>('plans'),
  /** The page on which the user has left the app, or nothing. */
  lastPage: new PhoneList<{ address: string; at: number }>('last-page'),
};

/** For a purge. */
export async function clearPhoneLists(): Promise<void> {
  for (const list of Object.values(phoneLists)) await list.clear();
}
