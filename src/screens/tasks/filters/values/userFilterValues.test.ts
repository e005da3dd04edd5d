import { expect, onTestFinished, test, vi } from 'vitest';
import { CommonLogger } from '~/kernel/base/CommonLogger';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { AssignmentUtils } from '~/entities/assignment/AssignmentUtils';
import { UserCollection } from '~/entities/user/UserCollection';
import { showMarkup, textsOf } from '~/page-framework/dom/testMarkup.testing';
import { AuthorFilterValueClass } from './userFilterValues';

test('people who could not be read at the login are read when the filter opens', async () => {
  onTestFinished(() => {
    vi.restoreAllMocks();
    UserCollection.cleanUsers();
  });
  vi.spyOn(CommonLogger, 'error').mockReturnValue();
  vi.spyOn(AssignmentUtils, 'initAssignments').mockResolvedValue();
  const getAll = vi
    .fn()
    .mockRejectedValueOnce({ status: 503 })
    .mockResolvedValue([{ id: 'ann', name: 'Ann' }]);
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getAll } as never);
  await UserCollection.whenLoaded();

  const pane = showMarkup().append(new AuthorFilterValueClass().getElement());
  await expect.poll(() => textsOf(pane, '.user-name')).toEqual(['Ann']);
});
