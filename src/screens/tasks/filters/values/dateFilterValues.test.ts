import { afterEach, expect, test, vi } from 'vitest';
import { ProjectsCollection } from '~/offline-store/project-tree/ProjectsCollection';
import { showMarkup, tap, textsOf } from '~/page-framework/dom/testMarkup.testing';
import { WeekFilterValueClass } from './dateFilterValues';

afterEach(() => void vi.restoreAllMocks());

test.each([
  ['on Monday without a setting', [{}, {}], '06.05 - 12.05.2024', '6'],
  ['on the day of the nearest place', [{}, { startDayOfWeek: 0 }, { startDayOfWeek: 6 }], '05.05 - 11.05.2024', '5'],
])('a week begins %s', (_, places, shown, firstMarked) => {
  vi.spyOn(ProjectsCollection, 'walkToRoot').mockImplementation((_id, visit) =>
    places.forEach((place) => visit(place as never)),
  );
  const filter = new WeekFilterValueClass();
  const pane = showMarkup().append(filter.getElement());
  filter.setValue(new Date(2024, 4, 20).getTime());
  tap(pane, '.kdp-day-7');
  expect(filter.toViewValue(filter.getValue())).toBe(shown);
  expect(textsOf(pane, '.kdp-active-day')[0]).toBe(firstMarked);
});
