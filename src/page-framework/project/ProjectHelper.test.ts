import { expect, test, vi } from 'vitest';
import { NO_CONNECTION_CODE } from '~/server/rest/failures/RequestFailure';
import { ProjectHelper } from './ProjectHelper';
import { setPlaces } from './testPlaces.testing';

test('descendants that cannot be read are told, and do not pass for none', async () => {
  const { query, notices } = setPlaces({});
  Object.assign(query, { getByParentPath: vi.fn().mockRejectedValue({ code: NO_CONNECTION_CODE }) });
  const onLoaded = vi.fn();
  ProjectHelper.getFromContextProviderInsteadProjectCollection({ types: { plan: true }, ancestry: '/', onLoaded });
  await expect.poll(() => notices).toEqual(['system.checkServConn']);
  expect(onLoaded).not.toHaveBeenCalled();
});
