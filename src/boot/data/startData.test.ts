import { expect, test, vi } from 'vitest';
import { ApplicationState } from '~/access/ApplicationState';
import { platform } from '~/kernel/base/platform';
import { getUnsentCreations } from '~/kernel/ports/getUnsentCreations';
import { hasUnsentChanges } from '~/kernel/ports/hasUnsentChanges';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { ExtraInfoProvider } from '~/data/extra-info/ExtraInfoProvider';
import { Stream } from '~/offline-store/stream/Stream';
import { ObjectType } from '~/vocabulary/ObjectType';
import { startData } from './startData';

test('a service that fails at the start takes neither the entities nor the services behind it along', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(ApplicationState, 'onApplicationStarted').mockRejectedValue(new Error('state'));
  vi.spyOn(Stream, 'startReceive').mockImplementation(() => {
    throw new Error('socket');
  });
  await startData();
  expect(DomainContextProvider.byType(ObjectType.TASK).name).toBe('task');
  expect(ExtraInfoProvider.serviceByType(ObjectType.TASK).type).toBe('task');
});

test('a phone whose database does not open may hold unsent changes, which the end of a session must not purge', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(platform, 'isNative', 'get').mockReturnValue(true);
  await startData();
  expect(await getUnsentCreations()).toEqual(new Map());
  expect(hasUnsentChanges()).toBe(true);
});
