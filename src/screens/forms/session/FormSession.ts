import equal from 'fast-deep-equal';
import { action, computed, makeObservable, observable, observableRef, runInAction } from 'mobx';
import { notify, UNTIL_CLOSED } from '~/kernel/ports/notify';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import { mergeEdits } from '~/kernel/values/objects/mergeEdits';
import { logFailure } from '~/server/rest/failures/logFailure';
import { showFailure } from '~/server/rest/failures/showFailure';
import { CurrentUser } from '~/server/session/CurrentUser';
import { labelOf } from '~/data/queue/labelOf';
import { type FormField, isMultiple } from '~/data/queue/merging/FormField';
import type { FormData } from '../custom-form/clearEmptyFields';
import { type FieldUpdate, updateField } from '../custom-form/updateField';
import type { FoundForm, ShownForm } from '../custom-form/ShownForm';
import { findTyped } from './findTyped';
import { layEdits } from './layEdits';
import type { ScriptedItem } from './ScriptedItem';
import { words } from './words';

interface Options {
  /** The item has not been stored yet, which "viewUpdate" is told. */
  isCreation?: boolean;
  /** A field that the user has emptied stays empty when a colleague's version is received. */
  keepsRemovals?: boolean;
  /** Shown when a hook refuses a change without saying why. */
  getRefusal?: () => string;
  /** For a screen that draws the form itself: notices name the fields. */
  getForm?: () => ShownForm | undefined;
}

type Values = Readonly<Record<string, unknown>>;

/** What the user has filled in, beside what he found. */
export interface Edits {
  former: Values;
  latter: Values;
  /** What the form had entered by itself, such as the rows of a prepared table. */
  defaults?: unknown;
}

/** Hooks tell the user in their own words what is wrong. `fallback` is for a failure without a message. */
export function showScriptFailure(failure: unknown, fallback: string): void {
  const { message } = Object(failure) as { message?: unknown };
  showFailure(failure, typeof message === 'string' && message ? message : fallback);
}

/**
 * One filled form on a screen, from its opening to its closing: the item with the user's edits, and the form that the
 * hook "viewUpdate" makes of it. The screen draws `item` and `form`, passes on what `CustomForm` reports, and stores
 * with `save`.
 */
export class FormSession<Item extends ScriptedItem> {
  /** Replaced, never changed. */
  item?: Item;
  form?: ShownForm;
  found?: FoundForm;
  /** Whether the hook "viewUpdate" lets the user choose another status. */
  canChangeStatus = true;
  /** The data as last received or sent. The next two are the same item, each with something more. */
  private received?: object;
  /** With the defaults of the form, which a save may not have sent. */
  private filled?: Item;
  /** With what fields have changed by themselves. What else `item` has is an edit of the user. */
  private updated?: Item;
  /** What has been sent since the last save that succeeded. The server may have any of it: an answer can be lost. */
  private unanswered: readonly Item[] = [];
  /** As it is stored: "viewUpdate" may disable fields in which the user has typed. */
  private scheme?: object | null;
  private readonly fieldUpdates = new Map<string, FieldUpdate>();
  private readonly user = CurrentUser.getCurrentUserWithParsedToken();
  private readonly userId = CurrentUser.getUserId();

  constructor(private readonly options: Options = {}) {
    makeObservable<this, 'updated' | 'recordWithoutEdits' | 'takeUpdate'>(this, {
      item: observableRef,
      form: observableRef,
      canChangeStatus: observable,
      updated: observableRef,
      hasChanges: computed,
      recordWithoutEdits: computed,
      receive: action,
      change: action,
      takeUpdate: action,
    });
  }

  /** Whether a save would store anything new. What the hook "onSave" removes or overwrites is no change. */
  get hasChanges(): boolean {
    const { item, updated, recordWithoutEdits } = this;
    if (!item || !updated || item === updated) return false;
    return !equal(toStored(item), recordWithoutEdits);
  }

  get edits(): Edits | undefined {
    const { item, updated, defaults } = this;
    if (!item || !updated || item === updated) return undefined;
    return { former: toFields(updated), latter: toFields(item), defaults };
  }

  /**
   * Lays the edits of another session over the item. They may be weeks old, and the user may have finished the form
   * elsewhere: what has been entered in the same field since stays. A new item has only newer defaults, which give way.
   * The user is told what he has typed in vain.
   */
  restore({ former, latter, defaults }: Edits): void {
    if (!this.item) return;
    if (this.item === this.updated) this.item = this.updated = this.withDefaults(this.item, defaults);
    const { isCreation = false } = this.options;
    const { item } = this;
    const found = toFields(item);
    const [received, local] = isCreation ? [found, latter] : [latter, found];
    const merged = Object.entries(
      mergeEdits(former, received, local, {
        keepsRemovals: isCreation,
        isMultiple: this.isMultiple,
      }),
    );
    this.change(Object.fromEntries(merged.filter(([field, value]) => !equal(value, found[field]))) as Partial<Item>);
    // As a whole, for instance if a colleague has accepted the inspection meanwhile.
    const isRefused = this.item === item;
    if (isRefused || !isCreation) {
      this.tellTyped('formInstance.notRestored', latter, former, ...(isRefused ? [] : [found]));
    }
  }

  private readonly isMultiple = (path: string): boolean =>
    isMultiple((this.scheme ?? this.options.getForm?.()?.scheme) as FormField | undefined, path);

  private get recordWithoutEdits(): object | undefined {
    return this.updated && toStored(this.updated);
  }

  /**
   * Shows a version that was read, with the form as it is stored. The user's edits stay: they are laid over the new
   * version. If a hook refuses one of them, the user is told and goes on with what he sees.
   */
  receive(received: Item, form: ShownForm | undefined): void {
    const { item, updated: known } = this;
    if (form) this.scheme = form.scheme;
    const { isMultiple, unanswered } = this;
    if (item && known) this.tellTyped('formInstance.replaces', received, known, item, ...unanswered);
    const keepsRemovals = this.options.keepsRemovals ?? false;
    const options = { keepsRemovals, isMultiple };
    // The defaults go first: after an update, `withDefaults` could take the value of a field that updates itself for
    // the work of a colleague.
    const filled = this.withDefaults(received, this.defaults);
    const updated = this.withUpdates(filled);
    const lay = (former: Item, edited: Item) =>
      layEdits(toFields(former), toFields(edited), toFields(updated), options);
    this.attempt(() => {
      if (item && known) {
        // The answer to a save can be lost, and the server have what was sent.
        const arrived = unanswered.findLast((sent) => equal(lay(known, sent), {}));
        this.item = withFields(updated, lay(arrived ?? known, item));
      } else this.item = updated;
      // Only together: what a colleague has changed would otherwise count as an edit, and a save would undo it.
      [this.received, this.filled, this.updated] = [received.data, filled, updated];
    });
    // Without a scheme nothing can be shown, which the screen says.
    if (form) this.attempt(() => this.updateForm(form), Boolean(form.scheme));
    // A failed "viewUpdate" must not leave an empty screen.
    this.form ??= form;
    if (this.item === this.updated) this.found = { scheme: this.form?.scheme, data: received.data };
  }

  /**
   * Takes what `CustomForm` reports. Default values that it adds by itself are no edit, so the user hears nothing of a
   * refusal. With `update`, the data differs only by that.
   */
  changeData(data: object, isEdit = true, update?: FieldUpdate): void {
    if (update) this.takeUpdate(update);
    // The form may have been drawn before the last update.
    else this.change({ data: this.updateData(data) } as Partial<Item>, isEdit);
  }

  change(fields: Partial<Item>, isEdit = true): void {
    this.attempt(() => {
      const { item } = this;
      if (!item) return;
      const latter = Object.assign(item.clone(), fields);
      this.item = latter;
      // A hook may allow them only beside the user's answers.
      if (!isEdit) this.attempt(() => this.takeDefaults(item, latter), false);
      if (this.form) this.updateForm(this.form);
    }, isEdit);
  }

  /**
   * Stores the item with `write`, which gets it also without the user's edits, and resolves with the item as it was
   * sent. The user may type on meanwhile: then only his later edits count as changes. Rejects as `write` does, and
   * keeps everything. Does nothing after the user's logout: a save that waited for an earlier one would be sent as the
   * next user.
   */
  async save(write: (item: Item, base: Item) => Promise<Item>): Promise<void> {
    const { item, filled: base } = this;
    if (!item || !base || !CurrentUser.itsMe(this.userId)) return;
    this.unanswered = [...this.unanswered, item];
    const sent = await write(item, base);
    this.unanswered = [];
    runInAction(() => {
      const shown = this.item;
      // The item may have been received anew, together with what was sent.
      if (!shown) return;
      const filled = this.withDefaults(sent, this.defaults);
      this.filled = this.updated = item;
      const updated = this.withUpdates(filled);
      this.attempt(() => {
        this.item = shown === item ? updated : this.rebase(item, shown, updated);
        [this.received, this.filled, this.updated] = [sent.data, filled, updated];
      });
    });
  }

  private rebase(saved: Item, shown: Item, sent: Item): Item {
    return withFields(sent, layEdits(toFields(saved), toFields(shown), toFields(sent)));
  }

  /** What the form has entered by itself since the data was received or sent. */
  private get defaults(): unknown {
    return this.received && findAdded(this.received, this.updated?.data);
  }

  /**
   * Adds the defaults to a received version. Until the first save the server has none, and prepared rows that are still
   * empty would go, as if a colleague had removed them.
   */
  private withDefaults(received: Item, defaults: unknown): Item {
    // A colleague's first save has stored his own. A rule may have given him other fields.
    const isBegun = !equal(findAdded(received.data, defaults), defaults);
    const data = addMissing(received.data, defaults) as object;
    if (isBegun || equal(data, received.data)) return received;
    let filled = received;
    this.attempt(() => (filled = withFields(received, { data })), false);
    return filled;
  }

  /** They may belong to an answer that is not saved yet, such as the rows of a table that it has made appear. */
  private takeDefaults(former: Item, latter: Item): void {
    const take = (version: Item | undefined) => {
      if (!version || version === former) return latter;
      return withFields(version, { data: followDefaults(version.data, former.data, latter.data) });
    };
    [this.filled, this.updated] = [take(this.filled), take(this.updated)];
  }

  /** The update holds until the session ends: each received version gets it anew, and it leaves with the next save. */
  private takeUpdate(update: FieldUpdate): void {
    this.fieldUpdates.set(update.path.join(), update);
    const { item, updated, form } = this;
    if (!item || !updated) return;
    this.updated = this.withUpdates(updated);
    this.item = item === updated ? this.updated : this.withUpdates(item);
    if (form && this.item !== item) this.attempt(() => this.updateForm(form), false);
  }

  /** Forgets the updates that a hook refuses: it would refuse each edit of the user together with them. */
  private withUpdates(received: Item): Item {
    return [...this.fieldUpdates].reduce((item, [place, update]) => {
      let updated: Item | undefined;
      this.attempt(() => {
        const data = updateField(item.data as FormData, update);
        updated = equal(data, item.data) ? item : withFields(item, { data });
      }, false);
      if (!updated) this.fieldUpdates.delete(place);
      return updated ?? item;
    }, received);
  }

  private updateData(data: object): object {
    return [...this.fieldUpdates.values()].reduce(updateField, data as FormData);
  }

  private updateForm(form: ShownForm): void {
    const { item, user } = this;
    const argument = { item: item?.toDTO(), user, form, ...(this.options.isCreation && { isCreation: true }) };
    // Some rules return the form together with other answers.
    const result = item?.viewUpdate?.(argument);
    const { form: changed, canChangeStatus } = Object(result) as { form?: unknown; canChangeStatus?: unknown };
    const shown = [result, changed].find(isForm) ?? form;
    this.canChangeStatus = Boolean(canChangeStatus ?? true);
    // A screen compares the whole scheme when it gets another object.
    if (!equal(shown, this.form)) this.form = shown;
  }

  private getRefusal(): string {
    return this.options.getRefusal?.() ?? words.text('formInstance.canNotUpdate');
  }

  /** Names what has been typed in the first version, and differs from the others. */
  private tellTyped(key: Parameters<typeof words.text>[0], ...versions: readonly { data?: unknown }[]): void {
    const [version, ...others] = versions.map(({ data }) => data);
    // Organisations write their forms by hand. An odd one must open all the same.
    this.attempt(() => {
      // "viewUpdate" may show a field only after a certain answer, such as the reason of a refusal.
      const form = this.form ?? this.options.getForm?.();
      const schemes = [this.scheme, form?.scheme] as (FormField | undefined)[];
      const typed = new Set(schemes.flatMap((scheme) => findTyped(scheme, version, ...others)));
      if (!typed.size) return;
      // The notice may still be there when the user is elsewhere.
      const name = escapeHtml(labelOf(versions[0]) || labelOf(form ?? {}));
      notify('warning', [words.text(key, { name }), ...typed].join('<br>'), UNTIL_CLOSED);
    }, false);
  }

  private attempt(change: () => void, isByUser = true): void {
    try {
      change();
    } catch (failure) {
      if (isByUser) showScriptFailure(failure, this.getRefusal());
      else logFailure('what a form has changed by itself was refused', failure);
    }
  }
}

/** Returns what `former` lacks, member by member. */
function findAdded(former: unknown, latter: unknown): unknown {
  if (former === undefined) return latter;
  if (!isPlainObject(former) || !isPlainObject(latter)) return undefined;
  const members = Object.entries(latter).map(([name, value]) => [name, findAdded(former[name], value)]);
  const added = members.filter(([, value]) => value !== undefined);
  return added.length ? Object.fromEntries(added) : undefined;
}

/** Returns the data without the user's edits after the form has changed it by itself. What he has edited stays. */
function followDefaults(unedited: unknown, former: unknown, latter: unknown): unknown {
  if (equal(unedited, former)) return latter;
  if (!isPlainObject(unedited) || !isPlainObject(former) || !isPlainObject(latter)) return unedited;
  const members = Object.keys({ ...unedited, ...latter }).map((name) => [
    name,
    followDefaults(unedited[name], former[name], latter[name]),
  ]);
  return Object.fromEntries(members.filter(([, value]) => value !== undefined));
}

function addMissing(value: unknown, added: unknown): unknown {
  if (value === undefined) return added;
  if (!isPlainObject(value) || !isPlainObject(added)) return value;
  const names = Object.keys({ ...value, ...added });
  return Object.fromEntries(names.map((name) => [name, addMissing(value[name], added[name])]));
}

const toFields = (item: ScriptedItem) => (item.getFields?.() ?? item.toDTO()) as Values;

/** A hook may return anything, and without a scheme the form would never appear. */
const isForm = (value: unknown): value is ShownForm => isPlainObject(value) && isPlainObject(value.scheme);

/** The item itself if nothing changes. */
function withFields<Item extends ScriptedItem>(item: Item, fields: Values): Item {
  return Object.keys(fields).length ? Object.assign(item.clone(), fields) : item;
}

function toStored(item: ScriptedItem): object {
  try {
    return item.onSave();
  } catch (failure) {
    // Saving will show the failure; until then the item counts as it is.
    logFailure('the hook "onSave" has failed', failure);
    return item.toDTO();
  }
}
