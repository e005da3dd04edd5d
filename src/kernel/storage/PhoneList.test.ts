import { expect, test } from 'vitest';
import { Faults } from '../../../local/phone/Faults';
import { LocalFiles } from '../../../local/phone/LocalFiles';
import { FileCodes } from '../device/files/FileCodes';
import { PhoneList } from './PhoneList';

test('a list outlives a start at which the phone cannot read it at once', async () => {
  const faults = new Faults();
  const files = new LocalFiles(crypto.randomUUID(), faults);
  await files.opened;
  const open = () => new PhoneList<string>('photos', undefined, () => Promise.resolve(files));
  await open().save(['crack.jpg']);

  faults.add({ operation: 'readText', code: FileCodes.NOT_READABLE_ERR });
  const list = open();
  await list.save([...(await list.read()), 'beam.jpg']);
  expect(await open().read()).toEqual(['crack.jpg', 'beam.jpg']);
});
