/*
 * Checks that two works with the same parent and name are told apart by the date they were added,
 * both in the row and in the name passed on for archiving.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { Project } from '~/entities/project/Project';
import { ProjectsCollection } from '~/offline-store/project-tree/ProjectsCollection';
import { ObjectType } from '~/vocabulary/ObjectType';
import { WorkActions } from '../../projects/works/WorkActions';
import { makeFavoriteGroups } from './makeFavoriteGroups';

test('a work of a former schedule is told apart from the new one, also before it is archived', async () => {
  speakInTests('en');
  onTestFinished(() => ProjectsCollection.cleanProjects());
  const toWork = (id: string, day: number) => {
    // Months count from 0, so 2 is March. The date is built in local time, which keeps the
    // expected "01.03.2026 9:00" the same in any time zone.
    const createdDate = new Date(2026, 2, day, 9).getTime();
    return { id, type: ObjectType.PROJECT, parentId: 'house', name: 'Walls <2>', createdDate };
  };
  ProjectsCollection.setNewList([toWork('former', 1), toWork('new', 12)]);
  const former = EntityMapper.toDomainEntity(Project, { ...toWork('former', 1), ancestry: '/house:PROJECT' });
  // Replaced so that the call can be examined without archiving anything.
  const archive = vi.spyOn(WorkActions, 'archive').mockResolvedValue(false);
  const { works } = makeFavoriteGroups();
  expect(works.toRow(former).escapedName).toBe('Walls &lt;2&gt;, added 01.03.2026 9:00');
  await works.archive!(former);
  // The row's name is escaped for HTML, while this one has to stay raw.
  expect(archive.mock.lastCall![1]).toEqual([{ name: 'Walls <2>, added 01.03.2026 9:00' }]);
});
