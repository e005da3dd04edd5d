import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { ObjectType } from '~/vocabulary/ObjectType';
import { Navigation } from '../../pages/Navigation';
import { Route } from '../../router/Route';
import { describePlace } from '../describePlace';
import { isTabAllowed } from '../isTabAllowed';
import { projectTabs } from '../projectTabs';
import { readPlace } from '../readPlace';
import type { TreeItem } from '../TreeItem';
import { measurePath } from './measurePath';
import type { TaskPathItem } from './TaskPathItem';

const PATH_TYPES = [ObjectType.PROJECT, ObjectType.FOLDER, ObjectType.PLAN] as const;

const NO_LINK = { id: null, tabIndex: null, role: null } as const;

const toPathItem = ({ id, name = '', type }: TreeItem): TaskPathItem => {
  const clickable = type !== ObjectType.PLAN;
  const link = clickable ? ({ id, tabIndex: 0, role: 'link' } as const) : NO_LINK;
  return { name, separator: '', clickable, ...link };
};

const GAP: TaskPathItem = { ...NO_LINK, name: '…', separator: '/', clickable: false };

/** Reads and opens the levels of a breadcrumb. */
export const ProjectPathHelper = {
  /** Returns the ancestors from the root down and the item itself, without those that the user may not read. */
  async getProjectItems(id: string | null | undefined, includeFolders = false): Promise<TreeItem[]> {
    const place = await readPlace(id);
    return place ? ProjectPathHelper.getItemsDownTo(place, includeFolders) : [];
  },

  async getItemsDownTo(place: TreeItem, includeFolders = false): Promise<TreeItem[]> {
    const types: ObjectType[] = includeFolders ? [ObjectType.PROJECT, ObjectType.FOLDER] : [ObjectType.PROJECT];
    const ids = PathUtils.parsePathByTypes(place.ancestry);
    const lists = await Promise.all(types.map((type) => DomainContextProvider.queryByType(type).getByIds(ids[type])));
    const ancestors: TreeItem[] = lists.flat();
    ancestors.sort((a, b) => (a.ancestry ?? '').length - (b.ancestry ?? '').length);
    return types.includes(place.type) ? [...ancestors, place] : ancestors;
  },

  /** Names what lies above the first level of a path, as one more level: each project may have a "Building 1". */
  nameUnreadable([top]: readonly TreeItem[]): { id: string; name: string }[] {
    const name = describePlace(top?.parentId);
    return name ? [{ id: top!.parentId!, name }] : [];
  },

  /** Returns the projects and folders that a task lies in, from the root down, and its plan. */
  async getTaskPathItems(ancestry: string | null | undefined): Promise<TaskPathItem[]> {
    const ids = PathUtils.parsePathByTypes(ancestry);
    const read = (type: (typeof PATH_TYPES)[number]): Promise<TreeItem[]> =>
      DomainContextProvider.queryByType(type).getByIds(ids[type]);
    const levels = (await Promise.all(PATH_TYPES.map(read))).flat();
    levels.sort((a, b) => (a.ancestry ?? '').length - (b.ancestry ?? '').length);
    const last = levels.length - 1;
    return levels.map((level, index) => ({ ...toPathItem(level), separator: index < last ? '/' : '' }));
  },

  /** Whether a path fits on one line of that width. `lineFont` is written as in CSS. */
  isPathInBounds: (widthPx: number, items: readonly TaskPathItem[], lineFont: string): boolean =>
    measurePath(items, lineFont) <= widthPx,

  /** Replaces as many of the first levels by "…" as it takes to fit the width. The last level always stays. */
  createShortPath(widthPx: number, items: readonly TaskPathItem[], lineFont: string): TaskPathItem[] {
    const shortened = items.map((_, index) => [GAP, ...items.slice(index + 1)]).slice(0, -1);
    const fitting = shortened.find((path) => ProjectPathHelper.isPathInBounds(widthPx, path, lineFont));
    return fitting ?? shortened.at(-1) ?? [...items];
  },

  async switchFromTaskToProject(id: string): Promise<void> {
    const place = await readPlace(id);
    if (place) ProjectPathHelper.switchToProject(place);
  },

  /** Opens a project or folder on the current tab or, if that is not allowed there, on the first allowed tab. */
  switchToProject(item: TreeItem): void {
    const path = PathUtils.getEntityPath(item);
    const open = projectTabs.filter((tab) => !item.ancestry || isTabAllowed(tab, path));
    const tab = open.find(({ pageId }) => pageId === Navigation.getCurrentPage()?.id) ?? open[0] ?? projectTabs[0]!;
    const { project = item.id, folder } = PathUtils.getLastIdsByTypes(path);
    Route.pushState(`/${tab.pageId}/pj=${project}${folder ? `/fd=${folder}` : ''}`);
  },
};
