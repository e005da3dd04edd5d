/*
 * Checks how the title of a new document is put together, with the translation and the tree walk
 * faked.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { ProjectsCollection } from './ProjectsCollection';
import { TaskReportType } from './TaskReportType';

afterEach(() => void vi.restoreAllMocks());

test.each([
  [[{}, { objectShortName: 'Tower' }, { objectShortName: 'Town' }], 'Tower PRESCRIPTION 05 March 2026'],
  [[], ' PRESCRIPTION 05 March 2026'],
])('the title of a new document below %j', (places, title) => {
  vi.spyOn(TaskReportType, 'getTranslate').mockReturnValue('Prescription');
  // Places come nearest first: the one without a short name is passed over, and 'Tower' wins over
  // 'Town'.
  vi.spyOn(ProjectsCollection, 'walkToRoot').mockImplementation((_, visit) =>
    places.forEach((place) => visit(place as never)),
  );
  expect(TaskReportType.getNewTitle('prescription', new Date(2026, 2, 5))).toBe(title);
});
