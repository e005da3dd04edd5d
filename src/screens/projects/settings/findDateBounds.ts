export type DateField = 'startDate' | 'endDate';
export type Dated = Partial<Record<DateField, number | null>>;

/** The project or work whose date sets a bound. */
export const LimitingElement = { PROJECT: 0, PARENT_WORK: 1, ITSELF: 2, CHILD_WORK: 3 } as const;
export type LimitingElement = (typeof LimitingElement)[keyof typeof LimitingElement];

/** In milliseconds. A missing bound is infinite. */
export interface DateBounds {
  min: number;
  max: number;
  leftLimitingElementType: LimitingElement;
  rightLimitingElementType: LimitingElement;
  isLeftLimitingElementStartDate: boolean;
  isRightLimitingElementStartDate: boolean;
}

export interface Neighbours {
  /** From the root down. */
  ancestors: readonly (Dated & { isRoot: boolean })[];
  own: Dated;
  children: readonly Dated[];
}

interface Bound {
  time: number;
  of: LimitingElement;
  isStart: boolean;
}

const { PROJECT, PARENT_WORK, ITSELF, CHILD_WORK } = LimitingElement;
const NO_MIN: Bound = { time: -Infinity, of: CHILD_WORK, isStart: false };
const NO_MAX: Bound = { time: Infinity, of: CHILD_WORK, isStart: false };

/** Of equal bounds the first wins. */
const latest = (bounds: Bound[]) => bounds.reduce((best, next) => (next.time > best.time ? next : best), NO_MIN);
const earliest = (bounds: Bound[]) => bounds.reduce((best, next) => (next.time < best.time ? next : best), NO_MAX);

function boundsOf<Item extends Dated>(items: readonly Item[], field: DateField, of: (item: Item) => LimitingElement) {
  return items.flatMap((item): Bound[] =>
    item[field] ? [{ time: item[field], of: of(item), isStart: field === 'startDate' }] : [],
  );
}

function limitsOf(edited: DateField, { ancestors, own, children }: Neighbours): [min: Bound, max: Bound] {
  const above = (field: DateField) => boundsOf(ancestors, field, ({ isRoot }) => (isRoot ? PROJECT : PARENT_WORK));
  const below = (field: DateField) => boundsOf(children, field, () => CHILD_WORK);
  const span = [earliest(below('startDate')), latest(below('endDate'))].filter(({ time }) => Number.isFinite(time));

  // When the bounds of ancestors and children contradict each other, the project's own date is ignored, so the message
  // names them.
  if (edited === 'startDate') {
    const [min, max] = [latest(above('startDate')), earliest([...span, ...above('endDate')])];
    const end: Bound = { time: own.endDate || Infinity, of: ITSELF, isStart: false };
    return [min, min.time <= max.time && end.time <= max.time ? end : max];
  }
  const [min, max] = [latest([...span, ...above('startDate')]), earliest(above('endDate'))];
  const start: Bound = { time: own.startDate || -Infinity, of: ITSELF, isStart: true };
  return [min.time <= max.time && start.time >= min.time ? start : min, max];
}

/** A project's dates lie inside those of the projects above it, and around those of the works below. */
export function findDateBounds(edited: DateField, neighbours: Neighbours): DateBounds {
  const [min, max] = limitsOf(edited, neighbours);
  return {
    min: min.time,
    max: max.time,
    leftLimitingElementType: min.of,
    rightLimitingElementType: max.of,
    isLeftLimitingElementStartDate: min.isStart,
    isRightLimitingElementStartDate: max.isStart,
  };
}
