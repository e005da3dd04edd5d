import { expect, test, vi } from 'vitest';
import { NO_CONNECTION_CODE } from '~/server/rest/failures/RequestFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { ProjectsCollection } from '~/offline-store/project-tree/ProjectsCollection';
import { ProjectRemoves } from './ProjectRemoves';
import { setPlaces } from './testPlaces.testing';

test('a plan that could not be restored does not stay marked as under way', async () => {
  const { notices } = setPlaces({});
  const restorePlan = vi.fn().mockRejectedValue({ code: NO_CONNECTION_CODE });
  vi.spyOn(DomainContextProvider, 'controllerByType').mockReturnValue({ restorePlan } as never);
  const mark = vi.spyOn(ProjectsCollection, 'markAsRemoved');
  expect(await ProjectRemoves.restorePlan('plan')).toBe(false);
  expect([mark.mock.lastCall, notices]).toEqual([['plan', 0], ['system.checkServConn']]);
});

test('an archiving that the server accepts with an empty answer is done', async () => {
  const { notices } = setPlaces({});
  vi.spyOn(DomainContextProvider, 'controllerByType').mockReturnValue({ removeFolder: async () => false } as never);
  expect([await ProjectRemoves.removeFolder('folder'), notices]).toEqual([true, []]);
});
