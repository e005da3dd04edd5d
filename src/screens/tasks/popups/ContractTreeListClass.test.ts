import { beforeAll, beforeEach, expect, test } from 'vitest';
import { fakeSite } from '~/offline-store/fakeSite.testing';
import type { StoreItem } from '~/offline-store/storage/StoreItem';
import { dom } from '~/page-framework/dom/dom';
import { ContractTreeListClass } from './ContractTreeListClass';

const [template] = Object.values(
  import.meta.glob<string>('/src/templates/contractor-contract-list.html', {
    query: '?raw',
    import: 'default',
    eager: true,
  }),
);

const organization = (id: string, fields: object = {}): StoreItem => ({
  id,
  type: 'organization',
  ancestry: '/',
  name: id,
  ...fields,
});
const contract = (id: string, contractorId: string, fields: object = {}): StoreItem => ({
  id,
  type: 'contract',
  ancestry: '/',
  contractorId,
  number: id,
  ...fields,
});

const SITE = [
  organization('Roofs', { odataId: 'x' }),
  organization('Empty'),
  organization('Group', { isFolder: true }),
  organization('Member', { ancestry: '/Group:ORGANIZATION' }),
  contract('R-2', 'Roofs', { archivedDate: 5 }),
  contract('R-1', 'Roofs'),
  contract('extra', 'Roofs', { isFolder: true }),
  contract('R-3', 'Roofs', { ancestry: '/extra:CONTRACT' }),
  contract('deep', 'Roofs', { isFolder: true, ancestry: '/extra:CONTRACT' }),
];

const IN_ROOFS = 'extra folder, R-1 contract, R-2 contract (archived)';

beforeAll(() => fakeSite.install());
beforeEach(() => document.body.replaceChildren());

/**
 * Opens the list, goes down by these rows, or up by "..", and returns what is shown: the ids and types of the rows, or
 * the notice.
 */
async function show(site: StoreItem[], path: readonly string[] = [], filter?: (item: StoreItem) => boolean) {
  fakeSite.serve(site);
  await fakeSite.logInAgain();
  const list = new ContractTreeListClass();
  const content = dom.parse(`<div>${template!.replaceAll(/\{\{.*?\}\}/g, '')}</div>`).appendTo(dom(document.body));
  const updates: unknown[] = [];
  list.onListUpdated(() => updates.push(1));
  if (filter) list.setItemsFilter(filter);
  list.prepareContent(content);
  list.onShow();
  await expect.poll(() => updates.length).toBe(1);
  for (const [index, id] of path.entries()) {
    if (id === '..') list.goToParent();
    else list.onItemClick(id);
    await expect.poll(() => updates.length).toBe(index + 2);
  }
  const rows = [...document.querySelectorAll<HTMLElement>('.def-item')];
  const notices = [...document.querySelectorAll('[class^=empty-]:not(.tq-hide)')].map(({ className }) => className);
  const typeOf = ({ className }: HTMLElement) => /type-(\w+)/.exec(className)?.[1];
  const markOf = ({ className }: HTMLElement) => (className.includes('def-entity-deleted') ? ' (archived)' : '');
  return [...rows.map((row) => `${row.dataset.id} ${typeOf(row)}${markOf(row)}`), ...notices].join(', ');
}

const noContracts = ({ type }: StoreItem) => type !== 'contract';

test.each<[string, Parameters<typeof show>, string]>([
  ['the top', [SITE], 'Group folder, Empty organization, Roofs contractor'],
  ['a folder of organisations', [SITE, ['Group']], 'Member organization'],
  ['an organisation', [SITE, ['Roofs']], IN_ROOFS],
  ['a folder of contracts', [SITE, ['Roofs', 'extra']], 'deep folder, R-3 contract'],
  ['back from a folder in it', [SITE, ['Roofs', 'extra', 'deep', '..']], 'deep folder, R-3 contract'],
  ['back from a folder of the organisation', [SITE, ['Roofs', 'extra', '..']], IN_ROOFS],
  ['no contracts', [SITE, ['Empty']], 'empty-contracts'],
  ['contracts that the opener refuses', [SITE, ['Roofs'], noContracts], 'empty-contracts'],
  ['an only organisation is open at once', [[SITE[0]!, SITE[5]!]], 'R-1 contract'],
  ['its contracts are filtered, too', [[SITE[0]!, SITE[5]!], [], noContracts], 'empty-contracts'],
  ['an empty store', [[]], 'empty-orgs'],
])('%s', async (_, place, shown) => expect(await show(...place)).toBe(shown));
