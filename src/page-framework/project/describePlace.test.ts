import { expect, onTestFinished, test } from 'vitest';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { ProjectsCollection } from '~/offline-store/project-tree/ProjectsCollection';
import { describePlace } from './describePlace';

test('the works of two schedules are told apart by when they were added, and only these', () => {
  speakInTests('en');
  onTestFinished(() => ProjectsCollection.cleanProjects());
  const place = (id: string, name: string, parentId?: string, createdDate = new Date(2026, 2, 1, 9, 5).getTime()) => ({
    ...{ id, name, parentId, createdDate },
    type: id === 'folder' ? 'folder' : 'project',
  });
  ProjectsCollection.setNewList([
    place('house', 'House'),
    place('former', 'Walls', 'house'),
    place('new', 'Walls', 'house', new Date(2026, 3, 12, 16).getTime()),
    place('floor', 'Floor 1', 'new'),
    place('roof', 'Roof', 'house'),
    place('folder', 'Roof', 'house'),
    place('barn', 'Barn'),
    place('other', 'Roof', 'barn'),
  ]);
  expect(['former', 'floor', 'roof', 'other'].map((id) => describePlace(id))).toEqual([
    'House / Walls, added 01.03.2026 9:05',
    'House / Walls, added 12.04.2026 16:00 / Floor 1',
    'House / Roof',
    'Barn / Roof',
  ]);
});
