import { expect, test } from 'vitest';
import { QueryBuilder, type QueryParams } from './QueryBuilder';
import { RequestUtils } from './RequestUtils';

test.each<[string, string, QueryParams, string]>([
  ['goes on a query', '/permission?userId=7', { limit: 10 }, '/permission?userId=7&limit=10'],
  [
    'leaves out what is missing, not what is 0 or false',
    '/task',
    { a: null, b: '', u: undefined, c: 0, d: false, ids: ['x', 'y'] },
    '/task?c=0&d=false&ids=x,y',
  ],
  ['changes no path without parameters', '/task', { a: null }, '/task'],
  [
    'keeps typed text inside its parameter',
    '/task',
    { title: 'A&b=1 #2 + 50% 100%25', ids: ['a&b', 'c'] },
    '/task?title=A%26b=1 %232 %2B 50%25 100%25&ids=a%26b,c',
  ],
  [
    'leaves values alone that are encoded already',
    '/view',
    { filters: encodeURIComponent('{"a":"б&"}') },
    '/view?filters=%7B%22a%22%3A%22%D0%B1%26%22%7D',
  ],
  [
    'names every sort order',
    '/task',
    RequestUtils.createSortOptions({ sort: [{ field: 'a&b', order: 'DESCENDING' }, {}] }),
    '/task?sort=a%26b:cba&sort=id:abc',
  ],
])('a query %s', (_, path, params, address) => {
  expect(QueryBuilder.addParams(path, params)).toBe(address);
});
