import { onEvents } from '~/kernel/base/onEvents';
import { notify } from '~/kernel/ports/notify';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { logFailure } from '~/server/rest/failures/logFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Project } from '~/entities/project/Project';
import { makeSavingCover } from '~/page-framework/pages/makeSavingCover';
import { PageCatcher } from '~/page-framework/pages/PageCatcher';
import { PageInstanceStorage } from '~/page-framework/pages/PageInstanceStorage';
import { ProjectHelper } from '~/page-framework/project/ProjectHelper';
import { ObjectType } from '~/vocabulary/ObjectType';
import { NavigationEvents } from '~/vocabulary/events/pages/NavigationEvents';
import type { PageId } from '~/vocabulary/PageId';
import { toLocalDates } from '../toLocalDates';
import { explainDateBounds } from './explainDateBounds';
import { type DateField, findDateBounds } from './findDateBounds';

/** A time or a day; the empty text when it is not set. */
type Shown = number | '';

const USUAL_NOTIFY_TIME_MS = 3_600_000;

/** The time of day, on a date that has no daylight saving change in any time zone. */
const toClock = (msSinceMidnight: number) => new Date(2001, 0, 1, 0, 0, 0, msSinceMidnight).getTime();

/** Opens a picker page. Returns its value when the user has applied a different one. */
async function ask<Value>(pageId: PageId, read: () => Value): Promise<Value | undefined> {
  const given = read();
  const hasReturned = await new Promise((resolve) => PageCatcher.switchPageBack(pageId, resolve));
  return hasReturned && read() !== given ? read() : undefined;
}

/**
 * Returns undefined if the user has gone to another page meanwhile, such as a picker. He may be back by now, and busy
 * with something else.
 */
async function readWorksBelow(project: Project): Promise<Project[] | undefined> {
  const cover = makeSavingCover();
  let hasLeft = false;
  let works: Project[] = [];
  cover.enable();
  const release = onEvents(NavigationEvents.onChanged, () => {
    hasLeft = true;
    cover.disable();
  });
  try {
    works = await DomainContextProvider.queryByType(ObjectType.PROJECT).getByParentPath(
      PathUtils.getEntityPath(project),
    );
  } catch (failure) {
    logFailure('the works below a project could not be read', failure);
    notify('error', 'project.settings.error.getChildStructures');
  } finally {
    release();
    cover.destroy();
  }
  return hasLeft ? undefined : works;
}

/** Settings that are chosen on a page of their own. Each method returns undefined when there is nothing to save. */
export const SettingPickers = {
  async pickDate(field: DateField, shown: Shown, chain: readonly Project[]): Promise<number | undefined> {
    const own = chain.at(-1)!;
    const ancestors = chain.slice(0, -1).map((project) => {
      return { ...toLocalDates(project), isRoot: ProjectHelper.isRoot(project) };
    });
    const children = await readWorksBelow(own);
    if (!children) return undefined;
    const dateBounds = findDateBounds(field, {
      ancestors,
      own: toLocalDates(own),
      children: children.map(toLocalDates),
    });
    const picker = PageInstanceStorage.requirePage('select-date');
    picker.preparePage(shown, {
      showClear: false,
      isStartDate: field === 'startDate',
      isEndDate: field === 'endDate',
      dateBounds,
      outOfBoundsMessages: explainDateBounds(field, ProjectHelper.isRoot(own), dateBounds),
    });
    return ask(picker.id, () => Number(picker.getDate()) || undefined);
  },

  async pickTime(shown: Shown): Promise<number | undefined> {
    const picker = PageInstanceStorage.requirePage('select-time');
    picker.preparePage(toClock(shown === '' ? USUAL_NOTIFY_TIME_MS : shown), { showClear: false });
    const picked = await ask(picker.id, () => Number(picker.getDate()) || undefined);
    return picked && picked - new Date(picked).setHours(0, 0, 0, 0);
  },

  pickWeekDay(shown: Shown): Promise<Shown | undefined> {
    const picker = PageInstanceStorage.requirePage('select-week');
    picker.setWeekDay(shown === '' ? null : shown);
    return ask<Shown>(picker.id, () => picker.getWeekDay() ?? '');
  },
};
