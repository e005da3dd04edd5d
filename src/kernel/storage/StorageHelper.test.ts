import { afterEach, beforeEach, expect, test } from 'vitest';
import { AppConfig } from '../config/AppConfig';
import { StorageHelper } from './StorageHelper';

let storageUrl: string;
beforeEach(() => {
  ({ storageUrl } = AppConfig.server);
  AppConfig.server.storageUrl = 'https://files.test/storage/';
});
afterEach(() => {
  AppConfig.server.storageUrl = storageUrl;
});

test.each([
  ['/a/photo.jpg', 'https://files.test/storage/a/photo.jpg'],
  ['a/b:c.jpg', 'https://files.test/storage/a/b:c.jpg'],
  ['https://files.test/storage/a.jpg', 'https://files.test/storage/a.jpg'],
  ['blob:https://app.test/1', 'blob:https://app.test/1'],
  ['', ''],
])('"%s" is loaded from "%s"', (url, address) => {
  expect(StorageHelper.toStorageUrl(url)).toBe(address);
});
