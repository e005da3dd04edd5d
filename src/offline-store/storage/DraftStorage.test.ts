import { expect, onTestFinished, test, vi } from 'vitest';
import { LsStorage } from '~/kernel/storage/LsStorage';
import { sessionStore } from '~/kernel/storage/sessionStore';
import { CurrentUser } from '~/server/session/CurrentUser';
import { DraftStorage } from './DraftStorage';

test('an issue that is created after its user has left the page does not wait for the next page', async () => {
  const forNextPage = new LsStorage<[string, string][]>('left-drafts', sessionStore);
  onTestFinished(() => {
    vi.restoreAllMocks();
    forNextPage.clear();
  });
  vi.spyOn(CurrentUser, 'getUserId').mockReturnValue('anna');
  DraftStorage.install();
  await DraftStorage.save('new issue', 'No railing');
  await DraftStorage.save('comment', 'Done by');
  vi.spyOn(document, 'hidden', 'get').mockReturnValue(true);
  document.dispatchEvent(new Event('visibilitychange'));
  await DraftStorage.save('new issue', '');
  expect(forNextPage.read()?.map(([, text]) => text)).toEqual(['', 'Done by']);
});
