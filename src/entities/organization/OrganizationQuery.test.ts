/*
 * Checks how the main organisation is looked up, by counting the requests that reach a recording
 * REST service with prepared answers.
 */
import { afterEach, expect, test } from 'vitest';
import { localStore } from '~/kernel/storage/localStore';
import { EventBus } from '~/kernel/base/EventBus';
import { StandardContext } from '~/data/core/StandardContext';
import { ArchiveServiceClass } from '~/data/rest/ArchiveServiceClass';
import { RecordingRestService } from '~/data/rest/RecordingRestService.testing';
import { OrganizationContextClass } from './OrganizationContextClass';

// The remembered id outlives the query object, so it would otherwise reach the next test.
afterEach(() => localStore.remove('mainOrg'));

test('the main organisation is searched for until it is found, then read by its id', async () => {
  // The first search finds nothing and the second finds o1. Once both are used up, shift gives
  // undefined and the record with an odataId answers instead, which is why is1cContractor is true
  // at the end.
  const answers = [[], [{ id: 'o1', name: 'Town' }]];
  const restService = new RecordingRestService(() => answers.shift() ?? [{ id: 'o1', odataId: 'x' }]);
  const archive = new ArchiveServiceClass(restService);
  const query = new StandardContext(OrganizationContextClass, { restService, archive, bus: new EventBus('t') }).query();

  expect(await query.getMainOrg()).toBeUndefined();
  expect(await query.getMainOrg()).toMatchObject({ id: 'o1' });
  expect(await query.getMainOrg()).toMatchObject({ id: 'o1' });
  expect(restService.requests).toEqual([
    'GET /organization?isMain=true&limit=1',
    'GET /organization?isMain=true&limit=1',
    'GET /organization?ids=o1&limit=1',
  ]);
  expect(await query.is1cContractor('o1')).toBe(true);
});
