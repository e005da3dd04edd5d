import { makeLogger } from '~/kernel/base/makeLogger';
import { translateText } from '~/kernel/ports/translateText';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import type { BaseApiService } from '~/server/rest/BaseApiService';
import type { PatchOperation } from '~/server/rest/createPatch';
import { mayArriveLater } from '~/server/rest/failures/mayArriveLater';
import { HttpRequest } from '~/server/rest/HttpRequest';
import { CurrentUser } from '~/server/session/CurrentUser';
import type { PlainItem } from '../core/entity/PlainItem';
import { readPath } from '../core/ItemWrites';
import { readPointer } from './applyPatch';
import type { PatchData } from './CommandDto';
import { ENTERED_FIELDS, EnteredValues, type DifferentValue } from './EnteredValues';
import { findMembers, findOnlyMember, type FormField } from './findMembers';
import { labelOf } from './labelOf';
import { getPreset } from './omitDefaults';
import { withTexts } from './withTexts';

export interface Replacement {
  id: string;
  /** Sets what the server has now. */
  patch: readonly PatchOperation[];
  /** Tells the user what he had entered. Empty if that is nothing that he knows of. */
  notice: string;
  /** What is older than the user's values, by their paths. */
  older: Readonly<Record<string, unknown>>;
}

const TYPED = ['text', 'textarea', 'string', 'number', 'integer', 'email'];

const logger = makeLogger('command-queue');

/** Each line is markup. */
const toLine = (name: string, text: unknown) => escapeHtml((text ?? '') === '' ? name : `${name}: ${String(text)}`);

/** Returns what the user has read or typed, but no id. */
function toShown({ type = '', oneOf, variants, enum: values, enumNames }: FormField, own: unknown): unknown {
  const option = oneOf?.find((each) => each.const === own)?.title ?? variants?.find(({ id }) => id === own)?.name;
  if (values) return enumNames?.[values.indexOf(own)] ?? own;
  return option ?? (TYPED.includes(type) && !oneOf ? own : '');
}

const nameOf = (field: string) => translateText(`commandQueue.fields.${field}`);

function presetOf({ path }: DifferentValue, form?: PlainItem): unknown {
  const scheme = form?.scheme as FormField | undefined;
  const names = readPointer(path).slice(1);
  return readPath(getPreset(scheme), names) ?? getPreset(names.reduce(findOnlyMember, scheme));
}

/** A colleague who answers anything in a form stores the defaults of its empty fields with that. They replace no answer. */
function isChosen(value: DifferentValue, form?: PlainItem): boolean {
  const preset = presetOf(value, form);
  return preset === undefined || preset !== value.latest || !value.seen.includes(null);
}

function findField({ path }: DifferentValue, form?: PlainItem): FormField | undefined {
  const [, ...names] = readPointer(path);
  let field: FormField | undefined;
  for (const name of names) field = findMembers(field ?? (form?.scheme as FormField | undefined), name)[0] ?? field;
  return field;
}

function isSum(value: DifferentValue, form?: PlainItem): boolean {
  const { disabled, hidden } = findField(value, form) ?? {};
  return typeof value.own === 'number' && Boolean(disabled || hidden);
}

function describeAnswer(value: DifferentValue, form: PlainItem): string[] {
  const { path, own, seen } = value;
  const names = readPointer(path);
  const field = findField(value, form);
  const isDefault = own === presetOf(value, form) && seen.every((each) => each === null);
  // Nobody knows of what the form doesn't show, or has chosen what it enters by itself.
  if (!field || field.hidden || isDefault || isSum(value, form)) return [];
  const points = field.groups?.flatMap(({ id, items = [] }) => items.map((item) => [`${id}.${item.id}`, item.name]));
  const point = points?.find(([name]) => name === names.at(-1))?.[1];
  return [toLine(point ?? field.title ?? nameOf('answers'), toShown(field, own))];
}

function describe(type: string, value: DifferentValue, form?: PlainItem): string[] {
  const [field] = readPointer(value.path) as [string];
  if (field === 'data' && form?.scheme) return describeAnswer(value, form);
  const name = ENTERED_FIELDS[type]?.[field];
  const isText = name !== 'status' && name !== 'answers' && typeof value.own === 'string';
  return name ? [toLine(nameOf(name), isText ? value.own : '')] : [];
}

/** Notices of a single line are shown together. The office may close all issues of a floor, and the user would have to close a notice for each. */
function describeReplaced(label: string, lines: readonly string[]): string {
  if (lines.join() === nameOf('status')) return translateText('commandQueue.replacedStatus', label);
  return translateText('commandQueue.replaced', label, lines.join('<br>'));
}

function toReplacement(type: string, stored: PlainItem, different: DifferentValue[], form?: PlainItem): Replacement {
  const older = Object.fromEntries(different.flatMap(({ path, latest, isOlder }) => (isOlder ? [[path, latest]] : [])));
  const newer = different.filter((value) => !value.isOlder && isChosen(value, form));
  // A sum belongs to the answers that it is made of. Whoever gives any other answer first stores it, too, while it is still zero.
  const areAnswers = newer.some((value) => value.path.startsWith('/data/') && !isSum(value, form));
  const values = newer.filter((value) => areAnswers || !isSum(value, form));
  const patch = values.map(({ path, latest }) => ({ op: 'add' as const, path, value: latest }));
  const lines = new Set(values.flatMap((value) => describe(type, value, form)));
  const label = labelOf(stored) || labelOf(form ?? {}) || labelOf({ name: stored.code });
  const notice = lines.size ? describeReplaced(escapeHtml(label), [...lines]) : '';
  return { id: stored.id, patch, notice, older };
}

const describeArchived = (type: string, stored: PlainItem, updates: readonly PatchData[]) =>
  withTexts(translateText('commandQueue.archived', escapeHtml(labelOf(stored))), type, updates);

/** What the server refuses to show counts as unchanged. Other failures may be over at the next try. */
const readShown = (request: HttpRequest<PlainItem[]>) =>
  request.asPromise().catch((failure: unknown) => {
    if (mayArriveLater(failure)) throw failure;
    return [];
  });

async function findInspectionForms(api: BaseApiService<PlainItem>): Promise<unknown[]> {
  const types = api.getSibling('inspection-schedule-request-types').getItems();
  // Not every organisation has inspections.
  return (await types.asPromise().catch(() => [])).map(({ formId }) => formId);
}

const isDate = (value: DifferentValue, form?: PlainItem) => /^date/.test(findField(value, form)?.type ?? '');

/**
 * Reads the items of waiting updates, which come as a list for each item, and returns what others have replaced there since. `created` are the
 * ids of items that this phone has just sent.
 */
export function findReplacements(
  api: BaseApiService<PlainItem>,
  type: string,
  waiting: readonly (readonly PatchData[])[],
  created: ReadonlySet<string>,
): HttpRequest<Replacement[]> {
  // What the user enters in an item that he then archives himself is meant to go along. Of a new one in an archived place he is told anyway.
  const isLostInArchive = ({ id, archivedDate, archiveInitiator }: PlainItem) =>
    Boolean(archivedDate) && !CurrentUser.itsMe(archiveInitiator as string) && !created.has(id);
  const updatesOf = new Map(waiting.map((updates) => [updates[0]!.ids[0], updates]));
  let request = api.getItems({ ids: [...updatesOf.keys()], includeArchived: true });
  const find = async () => {
    const found = (await readShown(request)).flatMap((stored) => {
      const updates = updatesOf.get(stored.id) ?? [];
      const values = EnteredValues.findDifferent(stored, updates);
      return values.length || isLostInArchive(stored) ? { stored, values, updates } : [];
    });
    const formIds = [...new Set(found.flatMap(({ stored }) => (stored.formId as string | undefined) ?? []))];
    if (formIds.length) request = api.getSibling('forms').getItems({ ids: formIds });
    const forms = formIds.length ? await readShown(request) : [];
    const inspectionForms = formIds.length ? await findInspectionForms(api) : [];
    return found.flatMap(({ stored, values, updates }) => {
      try {
        const form = forms.find(({ id }) => id === stored.formId);
        // The time of an inspection is not compared. Its form would name another day than the reviewers' calendars.
        const hasTimes = inspectionForms.includes(stored.formId);
        const different = values.filter((value) => !hasTimes || !isDate(value, form));
        const replacement = toReplacement(type, stored, different, form);
        return isLostInArchive(stored)
          ? { ...replacement, notice: describeArchived(type, stored, updates) }
          : replacement;
      } catch (error) {
        // Organisations write their forms by hand. An odd one must not keep the answers on the phone.
        logger.error('a form could not be compared', stored.formId, error);
        return [];
      }
    });
  };
  return new HttpRequest(find(), () => request.cancel());
}
