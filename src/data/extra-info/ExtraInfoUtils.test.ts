import { expect, test, vi } from 'vitest';
import { ExtraInfoProviderClass } from './ExtraInfoProvider';
import { ExtraInfoUtils } from './ExtraInfoUtils';

test('no entities need no service, and the first service of a type stays', async () => {
  expect(await ExtraInfoUtils.getExtraInfos([], 'project')).toEqual([]);

  const provider = new ExtraInfoProviderClass();
  expect(() => provider.serviceByType('task')).toThrow('Warning extra info service not found');
  const [first, second] = [vi.fn(), vi.fn()].map((getExtraInfo) => ({ type: 'task' as const, getExtraInfo }));
  provider.add(first!);
  provider.add(second!);
  expect(provider.serviceByType('task')).toBe(first);
});

test('counts tasks by state', () => {
  const counters = ExtraInfoUtils.getTaskStateCounterList(
    ['opened', 'verified', 'opened', 'unknown'].map((state) => ({ state })),
  );
  expect(counters.map(({ state, count }) => `${state} ${count}`)).toEqual(['opened 2', 'completed 0', 'verified 1']);
  expect(ExtraInfoUtils.getTaskStateCount(counters, 'opened')).toBe(2);
  expect(ExtraInfoUtils.getTaskStateCounterList()).toEqual(ExtraInfoUtils.emptyTaskStateCounter);
});
