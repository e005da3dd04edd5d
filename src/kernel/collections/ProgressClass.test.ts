import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { translateText } from '../ports/translateText';
import { ProgressClass } from './ProgressClass';

const TEXTS: Record<string, string> = { 'sync.title': 'Обмен', 'sync.plans': 'Планы' };

let restore: () => void;
beforeEach(() => {
  restore = translateText.fill((key) => TEXTS[key] ?? key);
});
afterEach(() => restore());

test('a parent shows the average of its children under the title of the one that moved', () => {
  const onProgress = vi.fn();
  const sync = new ProgressClass('sync', { translate: 'sync', onProgress });
  const plans = sync.createSubProgress('plans', { translate: 'plans' });
  sync.createSubProgress('tasks');
  sync.startProgress();
  plans.startProgress(4);
  const percents = [1, 2, 3].map(() => {
    plans.progressMe();
    return [plans.getEv().percent, sync.getEv().percent, sync.getEv().progress];
  });
  expect(percents).toEqual([
    [25, 12.5, 25],
    [50, 25, 50],
    [75, 37.5, 75],
  ]);
  expect(onProgress).toHaveBeenLastCalledWith('Планы', sync.getEv());
  expect(sync.getEv().title).toBe('Обмен');
  sync.stopProgress();
  expect(plans.getEv()).toMatchObject({ total: 0, progress: 0, percent: 0 });
});

test('progress never passes the end and needs a total', () => {
  const progress = new ProgressClass('a');
  progress.progressMe(5);
  expect(progress.getEv().percent).toBe(0);
  progress.startProgress(4);
  progress.progressMe(9);
  expect(progress.getEv()).toMatchObject({ percent: 100, progress: 4 });
});
