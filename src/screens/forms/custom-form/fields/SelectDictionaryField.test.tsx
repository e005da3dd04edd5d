import { beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { useState } from 'react';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { renderRoot } from '~/components/root/renderRoot';
import type { ValueId } from './DictionarySelectionPresenter';
import { SelectDictionaryField } from './SelectDictionaryField';

const VALUES = ['Brick', 'Steel', 'Glass', 'Wood'].map((name, index) => ({ id: index + 1, name }));

beforeAll(() => speakInTests('en'));

test('a value that a colleague has chosen while the list was open stays', async () => {
  const query = { getDictionaryValuesByType: () => Promise.resolve(VALUES) };
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue(query as never);
  let chosen: readonly ValueId[] = [];
  let store!: (ids: readonly ValueId[]) => void;
  function Field() {
    const [ids, setIds] = useState<readonly ValueId[]>([1, 2]);
    [chosen, store] = [ids, setIds];
    return (
      <SelectDictionaryField
        schema={{ title: 'Materials', dictionaryName: 'materials', multiple: true }}
        formData={ids}
        idSchema={{ $id: 'materials' }}
        options={{ getSelectedValues: (_, wanted) => Promise.resolve(VALUES.filter(({ id }) => wanted.includes(id))) }}
        onChange={(next) => setIds(next ?? [])}
        onUpdate={() => {}}
        onBlur={() => {}}
        onFocus={() => {}}
      />
    );
  }
  onTestFinished(renderRoot(document.body.appendChild(document.createElement('div')), <Field />));
  await page.getByRole('group', { name: 'Materials' }).getByRole('button').first().click();
  await page.getByRole('dialog').getByText('Steel').click();
  await page.getByRole('dialog').getByText('Glass').click();
  store([1, 2, 4]);
  await page.getByRole('dialog').getByRole('button').last().click();
  expect(chosen).toEqual([1, 4, 3]);
});

test('a search in a tree tells whose folders it has found', async () => {
  const floors = ['House 1', 'House 2'].map((house) => ({
    id: house,
    name: 'Floor 3',
    path: `${house}, floor 3`,
    isFolder: true,
  }));
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({
    getDictionaryValuesByType: async () => floors,
  } as never);
  const field = (
    <SelectDictionaryField
      schema={{ title: 'Place', dictionaryName: 'places', isTree: true }}
      idSchema={{ $id: 'place' }}
      options={{ template: '${path}', getSelectedValues: async () => [] }}
      onChange={() => {}}
      onUpdate={() => {}}
      onBlur={() => {}}
      onFocus={() => {}}
    />
  );
  onTestFinished(renderRoot(document.body.appendChild(document.createElement('div')), field));
  await page.getByRole('group', { name: 'Place' }).getByRole('button').click();
  await page.getByRole('dialog').getByRole('searchbox').fill('floor 3');
  await expect.element(page.getByRole('dialog').getByText('House 2, floor 3')).toBeVisible();
});
