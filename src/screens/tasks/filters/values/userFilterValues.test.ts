import { expect, onTestFinished, test, vi } from 'vitest';
import { CommonLogger } from '~/kernel/base/CommonLogger';
import { CurrentUser } from '~/server/session/CurrentUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { ApplicationState } from '~/access/ApplicationState';
import { AssignmentUtils } from '~/entities/assignment/AssignmentUtils';
import { UserCollection } from '~/entities/user/UserCollection';
import { UserUtils } from '~/entities/user/UserUtils';
import { settle, showMarkup, tap, textsOf } from '~/page-framework/dom/testMarkup.testing';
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

test('whoever has left the project or the company can be chosen, below the people of the project', async () => {
  onTestFinished(() => {
    vi.restoreAllMocks();
    UserCollection.cleanUsers();
  });
  vi.spyOn(AssignmentUtils, 'initAssignments').mockResolvedValue();
  vi.spyOn(AssignmentUtils, 'getAllUserIdsOfBranch').mockResolvedValue(['cid', 'dan']);
  vi.spyOn(ApplicationState, 'getCurrentProjectId').mockReturnValue('house');
  const users = ['Dan', 'Ann', 'Cid'].map((name) => ({ id: name.toLowerCase(), name }));
  const getAll = async () => [...users, { id: 'bob', name: 'Bob', archivedDate: 1 }];
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getAll } as never);

  const pane = showMarkup().append(new AuthorFilterValueClass().getElement());
  await expect.poll(() => textsOf(pane, '.user-name')).toEqual(['Cid', 'Dan', 'Ann', 'Bob']);
});

test.each([
  ['in turn', [0, 1]],
  ['the later one first', [1, 0]],
])('a filter that is opened again while its list loads keeps its value; the answers come %s', async (_, order) => {
  onTestFinished(() => {
    vi.restoreAllMocks();
    UserCollection.cleanUsers();
  });
  const answers: (() => void)[] = [];
  vi.spyOn(AssignmentUtils, 'initAssignments').mockImplementation(() => new Promise((done) => answers.push(done)));
  const getAll = async () => [{ id: 'ann', name: 'Ann' }];
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getAll } as never);

  const filter = new AuthorFilterValueClass();
  const open = () => {
    const place = showMarkup().append(filter.getElement());
    filter.setValue('ann');
    return place;
  };
  open();
  const pane = open();
  for (const index of order) {
    answers[index]!();
    await settle();
  }
  await expect.poll(() => textsOf(pane, '.user-name')).toEqual(['Ann']);
  await settle();
  expect(filter.getValue()).toBe('ann');
});

test('a filter keeps its value when the people cannot be read', async () => {
  onTestFinished(() => {
    vi.restoreAllMocks();
    UserCollection.cleanUsers();
  });
  vi.spyOn(CommonLogger, 'error').mockReturnValue();
  vi.spyOn(AssignmentUtils, 'initAssignments').mockResolvedValue();
  const getAll = vi.fn().mockRejectedValue({ status: 503 });
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getAll } as never);
  const filter = new AuthorFilterValueClass();
  showMarkup().append(filter.getElement());
  filter.setValue('ann');
  await settle();
  expect(filter.getValue()).toBe('ann');
});

test('whoever is chosen while the others are still being read counts', async () => {
  onTestFinished(() => {
    vi.restoreAllMocks();
    UserCollection.cleanUsers();
  });
  vi.spyOn(AssignmentUtils, 'initAssignments').mockResolvedValue();
  vi.spyOn(CurrentUser, 'getUserId').mockReturnValue('me');
  const getAll = async () => [{ id: 'ann' }, { id: 'me' }];
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getAll } as never);
  vi.spyOn(UserUtils, 'isUserOrgDeleted').mockImplementation(async (id) => id === 'me' || new Promise(() => {}));
  const filter = new AuthorFilterValueClass();
  const pane = showMarkup().append(filter.getElement());
  filter.setValue('ann');
  await expect.poll(() => pane.find('[data-id=me]')).toHaveLength(1);
  tap(pane, '[data-id=me]');
  expect(filter.getValue()).toBe('me');
});
