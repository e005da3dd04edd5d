import isEqual from 'fast-deep-equal';
import { DateUtils } from '~/kernel/dates/DateUtils';
import { translateText } from '~/kernel/ports/translateText';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import type { PlainItem } from '../../core/entity/PlainItem';
import { readPointer } from '../applyPatch';
import { findPoint, type FormField, toShownAnswer } from '../merging/FormField';
import { type DifferentValue, ENTERED_FIELDS, isFollowed } from './EnteredValues';
import { isTyped, nameOf, toLine } from './withTexts';

/** With what the form says of it, if it is an answer. */
export interface FormValue extends DifferentValue {
  field?: FormField;
  /** What the form enters by itself. */
  preset?: unknown;
  /** Nobody has typed this text: the form works it out from other answers. */
  isWorkedOut?: boolean;
}

export const isSum = ({ own, field }: FormValue) =>
  typeof own === 'number' && Boolean(field?.disabled || field?.hidden);

/** Nobody has chosen what the form enters by itself. */
const isDefault = ({ own, preset, seen }: FormValue) => isEqual(own, preset) && seen.every((each) => each === null);

function describeAnswer(value: FormValue): string[] {
  const { path, own, field } = value;
  // Scripts enter most hidden answers, but show a text area once it is needed, such as for the reason of a refusal.
  const isUnknown = !field || (field.hidden && field.type !== 'textarea');
  if (isUnknown || isDefault(value) || isSum(value) || value.isWorkedOut) return [];
  const title = (findPoint(field, readPointer(path).at(-1)) ?? field).title ?? nameOf('answers');
  const shown = toShownAnswer(field, own);
  // Without a colon, the verdicts on several inspections, or cells of a board, are told together.
  if (field.type === 'status' && typeof shown === 'string' && shown) return [toLine(`${title} (${shown})`, '')];
  return [toLine(title, shown)];
}

function describe(type: string, value: FormValue, hasForm: boolean): string[] {
  const [field] = readPointer(value.path) as [string];
  if ((field === 'data' && hasForm) || value.field?.type === 'status') return describeAnswer(value);
  // Whoever reports a repair loses nothing if it has been verified.
  if (isFollowed(value.own, value.latest)) return [];
  const name = ENTERED_FIELDS[type]?.[field];
  return name ? [toLine(nameOf(name), isTyped(name) ? value.own : '')] : [];
}

/** Tells the user what he had entered. Returns an empty text if that is nothing that he knows of. `label`, which is markup, names the item. */
export function describeReplaced(type: string, label: string, values: readonly FormValue[], hasForm: boolean): string {
  const lines = [...new Set(values.flatMap((value) => describe(type, value, hasForm)))];
  if (!lines.length) return '';
  // Notices of a single line are shown together. The office may close all issues of a floor, or hand them to somebody else, and the user would
  // have to close a notice for each. What he has typed follows a colon, and has a line of its own.
  if (!lines.some((line) => line.includes(':'))) {
    return translateText('commandQueue.replacedChoice', label, lines.join(', '));
  }
  return translateText('commandQueue.replaced', label, lines.join('<br>'));
}

/** The first text of a row, such as the name of a room. */
function toRowName({ row = {} as PlainItem, latest }: FormValue): string {
  const text = Object.values(row).find((value) => typeof value === 'string' && value);
  return text && text !== latest ? `${escapeHtml(text as string)}, ` : '';
}

/** What stood there before. A script enters the answer of a disabled field. */
const describeLatest = (type: string, value: FormValue, hasForm: boolean): string[] =>
  value.field?.disabled || isDefault(value) ? [] : describe(type, { ...value, own: value.latest }, hasForm);

/** What is stored as an id is listed by the name of its field alone, which may end in a colon. */
const hasText = (line: string) => line.includes(': ');

/** Tells the user the texts and answers of others that his own replace. Nobody else would notice that they are gone. */
export function describeOlder(type: string, label: string, values: readonly FormValue[], hasForm: boolean): string {
  const lines = values.flatMap((value) => describeLatest(type, value, hasForm).map((line) => toRowName(value) + line));
  const told = lines.filter(hasText);
  return told.length ? translateText('commandQueue.replaces', label, told.join('<br>')) : '';
}

/** Tells the user which choices of others his own replace, such as a contractor who may have begun already. */
export function describeOverruled(type: string, label: string, values: readonly FormValue[], hasForm: boolean): string {
  const chosen = values.filter(({ latest, own }) => latest && !isFollowed(latest, own));
  const lines = chosen.flatMap((value) => describeLatest(type, value, hasForm));
  const names = [...new Set(lines.filter((line) => !hasText(line)))];
  return names.length ? translateText('commandQueue.overruled', label, names.join(', ')) : '';
}

/** Tells the user which time of an inspection his own replaces: others may come at that time. */
export function describeMoved(label: string, { startTime, endTime }: PlainItem): string {
  if (!startTime) return translateText('commandQueue.timeRemoved', label);
  const times = [startTime, endTime].filter(Boolean) as number[];
  const hours = times.map(DateUtils.getHoursAndMinutes).join(' - ');
  return translateText('commandQueue.moved', label, `${DateUtils.getDateMonthAndYear(times[0])}, ${hours}`);
}
