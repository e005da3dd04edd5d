import { expect, onTestFinished, test, vi } from 'vitest';
import type { ReadOptions } from '~/data/core/ReadOptions';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { showMarkup, textsOf } from '~/page-framework/dom/testMarkup.testing';
import { AssigneeOrgFilterValueClass } from './organizationFilterValues';

test('contractors are listed by name, and one who has been replaced can be chosen, too', async () => {
  onTestFinished(() => void vi.restoreAllMocks());
  const getAll = async ({ includeArchived = false }: ReadOptions = {}) =>
    [{ name: 'New' }, { name: 'Former', archivedDate: 1 }].filter((each) => includeArchived || !each.archivedDate);
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getAll } as never);

  const pane = showMarkup().append(new AssigneeOrgFilterValueClass().getElement());
  await expect.poll(() => textsOf(pane, '.def-title-sub-t')).toEqual(['Former', 'New']);
});
