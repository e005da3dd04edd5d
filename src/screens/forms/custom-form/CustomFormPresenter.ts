import { getByPath, type RJSFSchema, type UiSchema } from '@rjsf/utils';
import equal from 'fast-deep-equal';
import { action, computed, makeObservable, observable, observableRef, runInAction } from 'mobx';
import { followEvents, onlyIf } from '~/kernel/base/followEvents';
import { makeLogger } from '~/kernel/base/makeLogger';
import type { Release } from '~/kernel/base/Release';
import { latestOnly } from '~/kernel/values/latestOnly';
import { logFailure } from '~/server/rest/failures/logFailure';
import { showFailure } from '~/server/rest/failures/showFailure';
import { hookEvaluator } from '~/data/hooks/HookEvaluator';
import { DictionaryEvents } from '~/vocabulary/events/entities/DictionaryEvents';
import { ForgeDocumentEvents } from '~/vocabulary/events/entities/ForgeDocumentEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import type { FormData } from './clearEmptyFields';
import { CustomFormUIController } from './CustomFormUIController';
import { FIELD_TYPES } from './FIELD_TYPES';
import { type FieldPath, findErrors, type FormError } from './findErrors';
import { findFieldPath } from './findFieldPath';
import type { FormContext } from './FormContext';
import { toErrorSchema } from './formValidator';
import { getEntered } from './getEntered';
import { getParsedSchema } from './getParsedSchema';
import type { FoundForm, ShownForm } from './ShownForm';
import type { FieldUpdate } from './updateField';

const { onCreated, onUpdated, onRemove } = ForgeDocumentEvents;
const logger = makeLogger('custom-form');

const isBelow = (path: FieldPath, place: FieldPath) => place.every((key, index) => path[index] === key);

const isAmong = (errors: readonly FormError[], { path }: FormError) => errors.some((error) => equal(error.path, path));

/** One form on the page: how it is drawn, and what is wrong with the entries. */
export class CustomFormPresenter {
  schema: RJSFSchema = {};
  uiSchema: UiSchema = {};
  isJsonFormReady = false;
  /** The form could not be made ready. It tries again by itself when the server can be reached. */
  hasFailed = false;
  /** The form is gone, or has no scheme. */
  isMissing = false;
  errors: readonly FormError[] = [];
  /** Both are set by the form. */
  found?: FoundForm;
  onUpdateField?: (update: FieldUpdate) => void;
  /** For the widgets and fields, which can report nothing but values to the form. */
  readonly formContext: FormContext = {
    unfinished: new Map(),
    updateField: (update) => this.onUpdateField?.(update),
  };
  private scheme: ShownForm['scheme'];
  private read?: () => Promise<ShownForm | undefined>;
  private readonly conversions = latestOnly();

  constructor(private readonly controller = CustomFormUIController) {
    makeObservable<this, 'setErrors'>(this, {
      schema: observableRef,
      uiSchema: observableRef,
      isJsonFormReady: observable,
      hasFailed: observable,
      isMissing: observable,
      errors: observableRef,
      errorSchema: computed,
      setErrors: action,
    });
  }

  get errorSchema() {
    return toErrorSchema(this.errors);
  }

  /** Shows `form`, or else the form of that id, and keeps what its fields choose from up to date. */
  init(formId: string | undefined, form: ShownForm | undefined): Release {
    this.scheme = form?.scheme;
    this.read = async () => form ?? (formId ? this.controller.getFormById(formId) : undefined);
    void this.convert();
    const online = onlyIf(OnlineCheckEvents.changed, (state) => state === 'online');
    const release = followEvents([onCreated, onUpdated, onRemove, DictionaryEvents.onUpdated, online], this.convert);
    return () => {
      release();
      this.conversions.drop();
    };
  }

  updateFormSchema(form: ShownForm): void {
    if (!this.isFormChanged(form)) return;
    this.scheme = form.scheme;
    this.read = async () => form;
    void this.convert(true);
  }

  isFormChanged(form: ShownForm): boolean {
    return !equal(form.scheme, this.scheme);
  }

  /** Whether the data may be submitted. */
  validate(data: FormData): boolean {
    this.setErrors(this.findErrors(data));
    if (this.errors.length) logger.warn('Smth wrong with jsonForm: ', this.errors);
    return !this.errors.length;
  }

  /** Whether all that is typed is a value. Otherwise the form shows where it is none yet. */
  validateTyped(): boolean {
    const unfinished = this.findUnfinished();
    if (unfinished.length)
      this.setErrors([...this.errors.filter((error) => !isAmong(unfinished, error)), ...unfinished]);
    return !unfinished.length;
  }

  /** Checks one field, and leaves the messages of the others as they are. */
  validateField(id: string, data: FormData): void {
    const place = findFieldPath(id, this.schema);
    if (!place) return;
    const isHere = ({ path }: FormError) => isBelow(path, place);
    if (!getByPath(this.uiSchema, [...place]) && !this.errors.some(isHere)) return;
    const found = this.findErrors(data).filter(isHere);
    this.setErrors([...this.errors.filter((error) => !isHere(error)), ...found]);
  }

  /** Whether the form tells that something is wrong with the field. */
  hasErrors(id: string): boolean {
    const place = findFieldPath(id, this.schema);
    return Boolean(place && this.errors.some(({ path }) => isBelow(path, place)));
  }

  readonly convert = async (keepsLists = false): Promise<void> => {
    const isNewest = this.conversions.next();
    runInAction(() => (this.hasFailed = false));
    try {
      const form = await this.read?.();
      if (!isNewest()) return;
      runInAction(() => (this.isMissing = !form?.scheme));
      if (!form?.scheme) return;
      this.scheme = form.scheme;
      const parsed = await this.controller.parseCustomJsonForm(form.scheme, { keepsLists });
      // The script engine checks the patterns of the fields. The form can be filled in without it.
      if (JSON.stringify(parsed.schema).includes('"pattern')) {
        await hookEvaluator.start().catch((failure) => logFailure('the patterns of a form cannot be checked', failure));
      }
      if (!isNewest()) return;
      runInAction(() => {
        Object.assign(this, parsed, { isJsonFormReady: true, hasFailed: false });
      });
    } catch (failure) {
      if (!isNewest()) return;
      // The user goes on with the form as it is, and has not asked for newer lists.
      if (this.isJsonFormReady && !keepsLists)
        return logFailure('the lists of a form could not be read again', failure);
      runInAction(() => (this.hasFailed = true));
      showFailure(failure);
    }
  };

  private findUnfinished(): FormError[] {
    return [...this.formContext.unfinished].map(([id, message]) => {
      // The form as a whole counts as wrong if the schema does not tell where the field is.
      const path = findFieldPath(id, this.schema) ?? [];
      return { name: 'format', path, property: path.map((key) => `.${key}`).join(''), message, stack: message };
    });
  }

  private findErrors(data: FormData): FormError[] {
    const unfinished = this.findUnfinished();
    const others = findErrors(this.schema, getEntered(data, this.schema));
    const former = new Set<string | undefined>(others.some(({ choice }) => choice) ? this.findFormer() : []);
    return [...unfinished, ...others.filter((error) => !isAmong(unfinished, error) && !former.has(error.choice))];
  }

  /**
   * The answers that had lost their options before: whoever adds a remark to an old form must not have to replace a
   * true answer. When other options are offered, as the floors of another building, it has to follow.
   */
  private findFormer(): string[] {
    const { scheme, data } = this.found ?? {};
    if (!scheme) return [];
    const { parsedSchema } = getParsedSchema(scheme, { schemaTypes: FIELD_TYPES, uiEntries: {} });
    return findErrors(parsedSchema, getEntered(data, parsedSchema)).flatMap(({ choice }) => choice ?? []);
  }

  private setErrors(errors: readonly FormError[]): void {
    if (!equal(errors, this.errors)) this.errors = errors;
  }
}
