import { expect, test } from 'vitest';
import type { DocumentItem } from '../../projects/documentation/toDocumentRow';
import { arrangePlans } from './arrangePlans';

/** "house/floor:plan" is a plan that lies in the project "house". */
const documentOf = (text: string): DocumentItem => {
  const [path, type] = text.split(':') as [string, string];
  const places = path.split('/');
  const name = places.pop()!;
  const ancestry = places.map((place) => `/${place}:${place.startsWith('f-') ? 'FOLDER' : 'PROJECT'}`).join('');
  return { id: name, name, type, ancestry, parentId: places.at(-1) } as unknown as DocumentItem;
};

const projects = ['site:project', 'site/house:project', 'site/empty:project'].map(documentOf);
const documents = ['site/house/roof:plan', 'site/house/f-a:folder', 'site/house/f-a/door:plan', 'site/area:plan'].map(
  documentOf,
);

test.each([
  ['each project heads what lies directly in it, folders first', {}, 'site area house f-a roof'],
  ['an open folder shows only its own', { folderId: 'f-a' }, 'door'],
  [
    'a search finds at any depth, also from inside a folder',
    { folderId: 'f-a', isSearching: true },
    'site area house f-a door roof',
  ],
])('%s', (_, view, rows) => {
  expect(
    arrangePlans(projects, documents, view)
      .map(({ id }) => id)
      .join(' '),
  ).toBe(rows);
});
