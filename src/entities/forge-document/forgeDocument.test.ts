import { expect, test } from 'vitest';
import { StandardContext } from '~/data/core/StandardContext';
import { ArchiveServiceClass } from '~/data/rest/ArchiveServiceClass';
import { RecordingRestService } from '~/data/rest/RecordingRestService.testing';
import { ForgeDocumentContextClass } from './ForgeDocumentContextClass';

test('a token is asked for by the id of its model, and a model without one is a failure', async () => {
  const rest = new RecordingRestService((request) => (request.endsWith('=a') ? [{ id: 'a', token: 'fresh' }] : []));
  const archive = new ArchiveServiceClass(rest);
  const query = new StandardContext(ForgeDocumentContextClass, { restService: rest, archive }).query();
  expect(await query.getToken('a')).toBe('fresh');
  await expect(query.getToken('b')).rejects.toThrow('no token');
  expect(rest.requests[0]).toBe('GET /forge-documents/getToken?ids=a');
});
