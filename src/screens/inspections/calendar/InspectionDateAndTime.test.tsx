import { addDays, setHours, startOfDay } from 'date-fns';
import { beforeAll, expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { DateText } from '~/components/pickers/DateText';
import { renderRoot } from '~/components/root/renderRoot';
import { InspectionDateAndTime } from './InspectionDateAndTime';
import { InspectionPlan, type PlannedRequest } from './InspectionPlan';

beforeAll(() => speakInTests('en'));

test('an inspection is not moved while its new day is half typed: it would stay on the former one', async () => {
  const at = (daysAway: number, hour: number) => setHours(startOfDay(addDays(new Date(), daysAway)), hour);
  const aggregate = { startTime: at(2, 10).getTime(), endTime: at(2, 11).getTime() };
  const plan = new InspectionPlan({ aggregate, reviewers: [{ id: 'ann' }] } as unknown as PlannedRequest);
  const place = document.body.appendChild(document.createElement('div'));
  onTestFinished(renderRoot(place, <InspectionDateAndTime plan={plan} isTabletScreen />));
  const field = page.getByRole('textbox').first();
  for (const [format, canSave] of [
    ['dd.MM', false],
    ['dd.MM.yy', true],
  ] as const) {
    await field.fill(DateText.write(at(3, 0), format));
    (field.element() as HTMLElement).blur();
    plan.setEndTime(at(0, 12));
    expect(plan.canSave, format).toBe(canSave);
  }
  expect([plan.startTime, plan.endTime]).toEqual([at(3, 10), at(3, 12)]);
});
