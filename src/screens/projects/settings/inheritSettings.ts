import type { Project } from '~/entities/project/Project';

const INHERITED = [
  'notifyTime',
  'objectName',
  'objectShortName',
  'objectAddress',
  'reportCity',
  'startDayOfWeek',
  'code',
] as const;

type Inherited = Partial<Pick<Project, (typeof INHERITED)[number]>>;

/** A day of 0 is a value (Sunday), but a time of 0 counts as not set. */
const isSet = (field: keyof Inherited, value: unknown) => Boolean(value) || (field === 'startDayOfWeek' && value === 0);

/** The settings that hold for the last of a chain of projects: its own, else those of the nearest one above it. */
export function inheritSettings(chain: readonly Inherited[]): Inherited {
  const nearest = (field: keyof Inherited) => chain.findLast((project) => isSet(field, project[field]))?.[field];
  return Object.fromEntries(INHERITED.map((field) => [field, nearest(field) ?? chain.at(-1)?.[field]]));
}
