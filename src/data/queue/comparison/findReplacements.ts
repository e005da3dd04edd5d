import isEqual from 'fast-deep-equal';
import { makeLogger } from '~/kernel/base/makeLogger';
import { translateText } from '~/kernel/ports/translateText';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import { KeptAnswer } from '~/kernel/values/KeptAnswer';
import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import type { BaseApiService } from '~/server/rest/BaseApiService';
import { type PatchOperation, toPointer } from '~/server/rest/createPatch';
import { logFailure } from '~/server/rest/failures/logFailure';
import { mayArriveLater } from '~/server/rest/failures/mayArriveLater';
import { HttpRequest } from '~/server/rest/HttpRequest';
import { CurrentUser } from '~/server/session/CurrentUser';
import { ObjectType } from '~/vocabulary/ObjectType';
import { DomainContextProvider } from '../../core/DomainContextProvider';
import type { PlainItem } from '../../core/entity/PlainItem';
import { readPath } from '../../core/ItemWrites';
import { applyPatch, readPointer } from '../applyPatch';
import type { PatchData } from '../CommandDto';
import { labelOf } from '../labelOf';
import { findMembers, findOnlyMember, type FormField, getPreset, SAVED_DATE } from '../merging/FormField';
import { SharedLists } from '../merging/SharedLists';
import {
  describeMoved,
  describeOlder,
  describeOverruled,
  describeReplaced,
  type FormValue,
  isSum,
} from './describeReplaced';
import { type DifferentValue, EnteredValues, STATUS } from './EnteredValues';
import { isClosed } from './isClosed';
import { isStateRenewed } from './isStateRenewed';
import { throwIfLost } from './throwIfLost';
import { nameOf, withTexts } from './withTexts';

export interface Replacement {
  id: string;
  /** Sets what the server has now. */
  patch: readonly PatchOperation[];
  /** Tells the user what he had entered, and what he replaces of others. Empty if that is nothing that he knows of. */
  notice: string;
  /** What the user's values replace, by their paths. */
  older: Readonly<Record<string, unknown>>;
}

const logger = makeLogger('command-queue');

function findInForm(value: DifferentValue, scheme: FormField | undefined): FormValue {
  const [, ...names] = readPointer(value.path);
  let field: FormField | undefined;
  for (const name of names) field = findMembers(field?.items ?? field ?? scheme, name)[0] ?? field;
  const preset = readPath(getPreset(scheme), names) ?? getPreset(names.reduce(findOnlyMember, scheme));
  return { ...value, field, preset };
}

/** Whether the value is an answer of its own. Other lists are merged with those of colleagues. */
const isSingle = ({ path, latest, own, field, row }: FormValue) =>
  !path.startsWith('/data/') ||
  Boolean(row) ||
  ![latest, own].some(Array.isArray) ||
  (['user', 'dictionary'].includes(field?.type ?? '') && !field!.multiple);

/** A colleague who answers anything in a form stores the defaults of its empty fields with that. They replace no answer. */
const isChosen = ({ preset, latest, seen }: FormValue) =>
  preset === undefined || !isEqual(preset, latest) || !seen.includes(null);

/** Organisations list their statuses in the order of the work: not begun, offered, accepted, rejected. */
const isFurther = ({ own, latest }: FormValue, statuses: FormField['oneOf'] = []): boolean => {
  const [reached, former] = [own, latest].map((status) => statuses.findIndex((each) => each.const === status));
  return former! >= 0 && reached! > former!;
};

/**
 * Work that somebody has accepted stays so, also if its contractor, who could not know it, has offered it later. Only he would be told otherwise,
 * and not the one who has accepted it. Whoever accepts what was offered shortly before goes on from there, also if the two stand side by side, and
 * tap within a minute. The rows of a table are merged by other rules.
 */
const keepVerdict = (value: FormValue, statuses: FormField['oneOf']): FormValue =>
  value.field?.type === 'status'
    ? {
        ...value,
        isOlder: value.row ? value.isOlder : Boolean(value.mayBeOlder) && isFurther(value, statuses),
        field: { ...value.field, oneOf: statuses },
      }
    : value;

/** The statuses that such fields or inspections offer. Their ids may be stored as texts or as numbers. */
async function readStatuses(dictionary = 'status'): Promise<FormField['oneOf']> {
  try {
    const dictionaries = DomainContextProvider.queryByType(ObjectType.DICTIONARY);
    const values = await dictionaries.getDictionaryValuesByType(dictionary);
    return values.flatMap(({ id, name }) => [id, String(id)].map((each) => ({ const: each, title: name })));
  } catch (failure) {
    throwIfLost(failure);
    logFailure('the statuses could not be read', failure);
    return undefined;
  }
}

const toLabel = (stored: PlainItem, form: object = {}) =>
  escapeHtml(labelOf(stored) || labelOf(form) || labelOf({ name: stored.code }));

/** The time of an inspection must agree with a calendar event, which doesn't tell when it was changed. So the user's own always replaces it. */
const isTime = ({ path }: FormValue) => ['/startTime', '/endTime'].includes(path);

/** Whether a merged answer has all that another one had. People and values of dictionaries are lists of ids, other lists are always merged. */
const hasAll = (merged: unknown, latest: unknown): boolean =>
  Array.isArray(latest)
    ? latest.every((entry) => entry instanceof Object || [merged].flat().includes(entry))
    : latest instanceof Object || isEqual(merged, latest);

/** Returns what others have answered in the rows of tables, and the user's answers replace. Nothing tells which of the two is newer. */
function findReplacedCells(stored: PlainItem, updates: readonly PatchData[]): DifferentValue[] {
  const cells: DifferentValue[] = [];
  const note = (list: string, ...versions: unknown[]) => {
    if (!versions.every(isPlainObject)) return;
    const [former, row, merged] = versions as [PlainItem, PlainItem, PlainItem];
    for (const [name, latest] of Object.entries(row)) {
      const isKept = [former, merged].some((other) => hasAll(other[name], latest));
      if (isKept || (latest ?? '') === '') continue;
      cells.push({ path: `/${list}${toPointer(name)}`, latest, own: merged[name], seen: [], isOlder: true, row });
    }
  };
  const patch = updates.flatMap((update) => update.patch);
  SharedLists.merge(patch, stored, updates, note);
  return cells;
}

/**
 * Marks the texts that the form works out, such as "12 of 20 checked". Their fields are disabled, but so are some in which a hook lets only
 * inspectors type. Those stay empty when the form is worked out without them.
 */
async function markWorkedOut(stored: PlainItem, values: readonly FormValue[]): Promise<FormValue[]> {
  const texts = values.filter(({ own, field, isOlder }) => field?.disabled && typeof own === 'string' && !isOlder);
  if (!texts.length) return [...values];
  const emptied = applyPatch(
    stored,
    texts.map(({ path }) => ({ op: 'remove', path })),
  );
  const forms = DomainContextProvider.controllerByType(ObjectType.FORM_INSTANCE);
  const completed = await forms.complete(emptied).catch((failure: unknown) => {
    logFailure('the texts of a form could not be worked out', failure);
    return emptied;
  });
  return values.map((value) => ({
    ...value,
    isWorkedOut: texts.includes(value) && Boolean(readPath(completed, readPointer(value.path))),
  }));
}

function toReplacement(type: string, stored: PlainItem, different: FormValue[], form?: PlainItem): Replacement {
  const replaced = different.filter((value) => value.isOlder || isTime(value));
  const older = Object.fromEntries(replaced.map(({ path, latest }) => [path, latest]));
  const newer = different.filter((value) => !replaced.includes(value) && isChosen(value));
  // A sum belongs to the answers that it is made of. Whoever gives any other answer first stores it, too, while it is still zero.
  const areAnswers = newer.some((value) => value.path.startsWith('/data/') && !isSum(value));
  const values = newer.filter((value) => areAnswers || !isSum(value));
  const patch = values.map(({ path, latest }) => ({ op: 'add' as const, path, value: latest }));
  const label = toLabel(stored, form);
  const hasForm = Boolean(form?.scheme);
  const notices = [
    describeReplaced(type, label, values, hasForm),
    describeOlder(type, label, replaced, hasForm),
    describeOverruled(type, label, replaced, hasForm),
  ];
  if (replaced.some(isTime)) notices.push(describeMoved(label, stored));
  return { id: stored.id, patch, notice: notices.filter(Boolean).join('<br>'), older };
}

/** What the server refuses to show counts as unchanged. Other failures may be over at the next try. */
const readShown = (request: HttpRequest<PlainItem[]>) =>
  request.asPromise().catch((failure: unknown) => {
    if (mayArriveLater(failure)) throw failure;
    return [];
  });

/** Not every organisation has inspections. The others have the types on each phone, also while the connection is lost. */
async function readInspectionTypes() {
  try {
    return await DomainContextProvider.queryByType(ObjectType.INSPECTION_REQUEST_TYPE).getAll();
  } catch (failure) {
    throwIfLost(failure);
    return [];
  }
}

const isDate = ({ field }: FormValue) => /^date/.test(field?.type ?? '');

/**
 * Reads the items of waiting updates, which come as a list for each item, and returns what others have replaced there since. `sentDates`
 * tells when this phone has sent new items, by their ids.
 */
export function findReplacements(
  api: BaseApiService<PlainItem>,
  type: string,
  waiting: readonly (readonly PatchData[])[],
  sentDates: ReadonlyMap<string, number>,
): HttpRequest<Replacement[]> {
  // What the user enters in an item that he then archives himself is meant to go along. Of a new one in an archived place he is told anyway.
  const isLostInArchive = ({ id, archivedDate, archiveInitiator }: PlainItem, updates: readonly PatchData[]) => {
    const entries = updates.flatMap(({ entered = {} }) => Object.values(entered));
    const isNew = entries.every(({ date }) => date <= (sentDates.get(id) ?? 0));
    return Boolean(archivedDate) && !CurrentUser.itsMe(archiveInitiator as string) && !isNew;
  };
  const updatesOf = new Map(waiting.map((updates) => [updates[0]!.ids[0], updates]));
  let request = api.getItems({ ids: [...updatesOf.keys()], includeArchived: true });
  const find = async () => {
    const items = await readShown(request);
    const renewedIds = new Set<string>();
    for (const stored of type === ObjectType.TASK ? items : []) {
      const updates = updatesOf.get(stored.id) ?? [];
      if (await isStateRenewed(api, stored, updates, (history) => (request = history))) renewedIds.add(stored.id);
    }
    const found = items.flatMap((stored) => {
      const updates = updatesOf.get(stored.id) ?? [];
      const different = EnteredValues.findDifferent(stored, updates, renewedIds.has(stored.id));
      const values = [...different, ...findReplacedCells(stored, updates)];
      const isLost = isLostInArchive(stored, updates);
      const isDecided = EnteredValues.isDecided(stored, updates);
      return values.length || isLost || isDecided ? { stored, values, updates, isLost, isDecided } : [];
    });
    // A phone doesn't keep the date of a form's last save, which thus always differs, and says nothing about the answers.
    const needsForm = ({ values, isLost }: (typeof found)[number]) =>
      isLost || values.some(({ path }) => path.startsWith('/data'));
    const ofForms = found.filter(needsForm).flatMap(({ stored }) => (stored.formId as string | undefined) ?? []);
    const formIds = [...new Set(ofForms)];
    if (formIds.length) request = api.getSibling('forms').getItems({ ids: formIds });
    const forms = formIds.length ? await readShown(request) : [];
    const inspectionTypes = new KeptAnswer(readInspectionTypes);
    const isOfInspection = async ({ formId }: PlainItem) =>
      (await inspectionTypes.get()).some((inspectionType) => inspectionType.formId === formId);
    const isInspection = type === ObjectType.INSPECTION_REQUEST && found.length > 0;
    const dictionary = isInspection ? (await inspectionTypes.get())[0]?.directusCollectionName : undefined;
    // An organisation without such fields may have no dictionaries, and a request that never gets an answer would hold back all its forms.
    const hasStatuses = JSON.stringify(forms).includes('"status"');
    const statuses = hasStatuses || dictionary ? await readStatuses(dictionary) : [];
    const inspectionStatus = { type: 'status', title: nameOf('status'), oneOf: statuses };
    const replacements = found.map(async ({ stored, values, updates, isLost, isDecided }) => {
      try {
        const form = forms.find(({ id }) => id === stored.formId);
        const single = values
          .map((value) => findInForm(value, form?.scheme as FormField | undefined))
          .map((value) => keepVerdict(value, statuses))
          .map((value) => (isInspection && value.path === STATUS ? { ...value, field: inspectionStatus } : value))
          .filter(isSingle);
        // The user's time of an inspection stays. Its form would name another day than the reviewers' calendars.
        const hasTimes = single.some(isDate) && (await isOfInspection(stored));
        const different = hasTimes ? single.filter((value) => !isDate(value)) : single;
        const replacement = toReplacement(type, stored, await markWorkedOut(stored, different), form);
        const label = toLabel(stored, form);
        const tell = (text: string, path: string): Replacement => ({
          ...replacement,
          notice: [replacement.notice, text].filter(Boolean).join('<br>'),
          older: { ...replacement.older, [path]: readPath(stored, readPointer(path)) },
        });
        if (isDecided) return tell(translateText('commandQueue.decided', label), STATUS);
        if (isLost) {
          return { ...replacement, notice: withTexts(translateText('commandQueue.archived', label), type, updates) };
        }
        // An inspection has hooks that ask for more than its form, and a notice of its own.
        const isLocked =
          type === ObjectType.FORM_INSTANCE &&
          (await isClosed(stored, updates, replacement.patch)) &&
          !(await isOfInspection(stored));
        return isLocked ? tell(translateText('commandQueue.closed', label), SAVED_DATE) : replacement;
      } catch (error) {
        throwIfLost(error);
        // Organisations write their forms by hand. An odd one must not keep the answers on the phone.
        logger.error('a form could not be compared', stored.formId, error);
        return [];
      }
    });
    return (await Promise.all(replacements)).flat();
  };
  return new HttpRequest(find(), () => request.cancel());
}
