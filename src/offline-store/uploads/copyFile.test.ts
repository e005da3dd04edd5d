import { expect, test, vi } from 'vitest';
import { copyFile } from './copyFile';

test('a film that is too large for a copy is sent from its folder, and a file that has gone is refused', async () => {
  const tooLarge = new DOMException('The requested file could not be read', 'NotReadableError');
  const film = new File(['frames'], 'film.mp4');
  vi.spyOn(film, 'arrayBuffer').mockRejectedValue(tooLarge);
  const copy = await copyFile(film);
  expect([copy.name, await copy.text()]).toEqual(['film.mp4', 'frames']);
  vi.spyOn(film, 'slice').mockReturnValue(film);
  await expect(copyFile(film)).rejects.toBe(tooLarge);
});
