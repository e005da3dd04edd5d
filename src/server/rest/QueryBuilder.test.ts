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
    { title: 'A&b=1 #2 + 50% 10%20\t\n', ids: ['a&b', 'c'] },
    '/task?title=A%26b=1 %232 %2B 50%25 10%2520%09%0A&ids=a%26b,c',
  ],
  ['escapes what strict servers refuse', '/view', { filters: '{"a":["б"]}' }, '/view?filters=%7B"a":%5B"б"%5D%7D'],
  [
    'names every sort order',
    '/task',
    RequestUtils.createSortOptions({ sort: [{ field: 'a&b', order: 'DESCENDING' }, {}] }),
    '/task?sort=a%26b:cba&sort=id:abc',
  ],
])('a query %s', (_, path, params, address) => {
  expect(QueryBuilder.addParams(path, params)).toBe(address);
});
