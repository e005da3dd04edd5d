import { expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { AppStore } from '~/offline-store/store/AppStore';
import { dom } from '~/page-framework/dom/dom';
import { AppStoreModeEvents } from '~/vocabulary/events/AppStoreModeEvents';
import { PlanCreateClass } from './PlanCreate';

test('plans can be added only on a page that is open, and not while the archive is shown', () => {
  const isMainMode = vi.spyOn(AppStore, 'isMainMode').mockReturnValue(false);
  onTestFinished(() => isMainMode.mockRestore());
  const button = dom.parse('<label><input type="file" /></label>');
  const input = button.find('input')[0] as HTMLInputElement;
  const plans = new PlanCreateClass();
  plans.install();
  const show = (isMain: boolean) => {
    isMainMode.mockReturnValue(isMain);
    Broadcast.trig(AppStoreModeEvents.onSet);
  };
  const seen: boolean[] = [];
  const steps = [
    () => plans.initUploadBtn(button, 'works'),
    () => plans.enableUploadBtn('works'),
    () => show(true),
    () => plans.initUploadBtn(button, 'works'),
    () => show(false),
    () => show(true),
    () => plans.disableUploadBtn(),
  ];
  for (const step of steps) {
    step();
    seen.push(!input.disabled);
  }
  expect(seen).toEqual([false, false, true, true, false, true, false]);
});
