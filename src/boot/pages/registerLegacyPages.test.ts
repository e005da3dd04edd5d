import { expect, test } from 'vitest';
import { Templater } from '~/page-framework/dom/Templater';
import { BasePageClass } from '~/page-framework/pages/BasePageClass';
import { PageInstanceStorageClass } from '~/page-framework/pages/PageInstanceStorage';
import type { PageList } from '~/page-framework/pages/PageList';
import type { PageId } from '~/vocabulary/PageId';
import { registerLegacyPages } from './registerLegacyPages';

Templater.set('blank', '<div></div>');
/** Stands for whatever class the page has. */
const maker = (id: PageId) => () => new BasePageClass({ id, viewId: 'blank' }) as never;

function register(...folders: PageList['makers'][]): PageId[] {
  const storage = new PageInstanceStorageClass();
  registerLegacyPages(
    folders.map((makers) => ({ makers })),
    storage,
  );
  const ids: PageId[] = [];
  storage.map((id) => ids.push(id));
  return ids;
}

test('pages are made in the order of their ids, whichever folder lists them', () => {
  const made = register(
    { view: maker('view'), help: maker('help') },
    { favorite: maker('favorite'), camera: maker('camera') },
  );
  expect(made).toEqual(['camera', 'help', 'favorite', 'view']);
});

test.each([
  ['two folders list the page "help"', [{ help: maker('help') }, { help: maker('help') }]],
  ['the maker of "help" made the page "user"', [{ help: maker('user') }]],
])('refused: %s', (message, folders) => {
  expect(() => register(...folders)).toThrow(message);
});
