import { LsStorage } from '~/kernel/storage/LsStorage';
import { debounce } from '~/kernel/values/debounce';
import { phoneLists } from '~/offline-store/storage/phoneLists';

/** A page that makes the phone end the app, such as a huge drawing, must not open at each start. */
const TO_FILE_AFTER_MS = 10_000;

const latest = new LsStorage<string>('remember-page-plugin');
const savedAt = new LsStorage<number>('remember-page-time');

/** The latest address, until it is in the file, too. */
let unsaved: { address: string; at: number } | undefined;

function saveInFile(): void {
  if (unsaved) void phoneLists.lastPage.save([unsaved]);
  unsaved = undefined;
}

const saveInFileSoon = debounce(saveInFile, TO_FILE_AFTER_MS);

/**
 * The address of the page on which the user has left the app. It is in a file, too: if the phone has ended the app,
 * local storage is half a minute or more behind.
 */
export const LastAddress = {
  read(): string | null {
    const [filed] = phoneLists.lastPage.known;
    return filed && filed.at > (savedAt.read() ?? 0) ? filed.address : latest.read();
  },

  save(address: string): void {
    unsaved = { address, at: Date.now() };
    latest.save(address);
    savedAt.save(unsaved.at);
    saveInFileSoon();
  },

  /** For the moment in which the user leaves the app, as for a photo: the phone may need the memory. */
  saveInFile,
};
