import { expect, test } from 'vitest';
import { PathUtils } from './PathUtils';

const PATH = '/p1:PROJECT/f1:FOLDER/p2:PROJECT';

test.each([
  [undefined, '/'],
  [{ id: 'p1', type: 'project' }, '/p1:PROJECT'],
  [{ id: 'p1', type: 'project', ancestry: '/' }, '/p1:PROJECT'],
  [{ id: 'f1', type: 'folder', ancestry: '/p1:PROJECT' }, '/p1:PROJECT/f1:FOLDER'],
])('the path of %j is %s', (entity, path) => {
  expect(PathUtils.getEntityPath(entity)).toBe(path);
});

test('reads a path', () => {
  expect(PathUtils.parsePathToObjects(PATH).map(({ id, type }) => [id, type])).toEqual([
    ['p1', 'project'],
    ['f1', 'folder'],
    ['p2', 'project'],
  ]);
  expect(PathUtils.parsePathByTypes(PATH)).toEqual({ project: ['p1', 'p2'], folder: ['f1'] });
  expect(PathUtils.getLastIdByType(PATH, 'project')).toBe('p2');
  expect(PathUtils.getLastPathChunk(PATH)).toEqual({ id: 'p2', type: 'project' });
  expect(PathUtils.getProjectsPath(PATH)).toBe('/p1:PROJECT/p2:PROJECT');
});

test.each(['', '/', null, undefined])('a path without segments (%j) names nothing', (path) => {
  expect(PathUtils.getLastPathChunk(path)).toEqual({ id: null, type: null });
  expect(PathUtils.getLastIdsByTypes(path)).toEqual({});
  expect(PathUtils.getProjectsPath(path)).toBe('');
});

test.each([
  ['?userId=a%2Bb&errorCode=&name=Ivan+Petrov', { userId: 'a+b', errorCode: '', name: 'Ivan Petrov' }],
  ['#a=1=2&a=3=4&b', { a: '3', b: '' }],
  ['name=100%&city=%D0%9E%D0%BC%D1%81%D0%BA', { name: '100%', city: 'Омск' }],
  ['', {}],
])('reads the query %s', (query, params) => {
  expect(PathUtils.getQueryStringParams(query)).toEqual(params);
});
