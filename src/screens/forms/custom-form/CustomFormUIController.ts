import type { RJSFSchema, UiSchema } from '@rjsf/utils';
import { Broadcast } from '~/kernel/base/Broadcast';
import { onEvents } from '~/kernel/base/onEvents';
import { logFailure } from '~/server/rest/failures/logFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { Dictionary } from '~/entities/dictionary/Dictionary';
import type { ForgeDocument } from '~/entities/forge-document/ForgeDocument';
import type { User } from '~/entities/user/User';
import { afterGaps } from '~/data/sync/afterGaps';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { FormEvents } from '~/vocabulary/events/entities/FormEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { CUSTOM_JSON_FORM_TYPE } from './CUSTOM_JSON_FORM_TYPE';
import type { CustomFormField } from './CustomFormField';
import type { DictionarySelectionParams } from './fields/DictionarySelectionPresenter';
import { FIELD_TYPES, UI_ENTRIES } from './FIELD_TYPES';
import { type FormScheme, getFields, type SchemeField } from './FormScheme';
import { getParsedSchema } from './getParsedSchema';
import type { ShownForm } from './ShownForm';

const { USER, FORGE, CAFM, VIEW, VIEW_DISPLAY, DICTIONARY } = CUSTOM_JSON_FORM_TYPE;

export interface ParsedForm {
  schema: RJSFSchema;
  uiSchema: UiSchema;
}

/** What the fields of some types choose from. */
interface Lists {
  users?: readonly User[];
  forgeDocuments?: readonly ForgeDocument[];
  /** By their names; null if the server has no such dictionary. */
  dictionaries: Map<string, Dictionary | null>;
}

const noLists = (): Lists => ({ dictionaries: new Map() });

/** The fields that can be seen, also those in groups and in the rows of lists. */
function getShownFields(scheme: FormScheme): SchemeField[] {
  const shown = getFields(scheme)
    .map(([, field]) => field)
    .filter(({ hidden }) => !hidden);
  const inner = shown.flatMap(({ properties, items }) => [
    { properties },
    ...(items ? [{ properties: { items } }] : []),
  ]);
  return [...shown, ...inner.flatMap(getShownFields)];
}

const getDictionaryQuery = () => DomainContextProvider.queryByType(ObjectType.DICTIONARY);

/** Reads the organisation's forms and makes them ready to be drawn. */
export class CustomFormUIControllerClass {
  private readonly forms = new Map<string, Promise<ShownForm | undefined>>();
  private readonly extraFields = new Map<string, CustomFormField>();
  /** Replaced at logout, so that a late answer reaches nobody. */
  private lists = noLists();
  private readonly running = new Map<string, Promise<unknown>>();

  install(): void {
    // Before the listeners of the screens, which then read the form again.
    Broadcast.on([FormEvents.onUpdated, FormEvents.onRemove], () => this.forms.clear(), undefined, true);
    afterGaps(() => this.forms.clear());
    onEvents(CalverinEvents.onLogout, () => {
      this.forms.clear();
      this.running.clear();
      this.lists = noLists();
    });
  }

  /** Adds a type of field to all forms that are opened from now on, or replaces it. */
  addCustomFormField(field: CustomFormField): void {
    this.extraFields.set(field.fieldName, field);
  }

  getAdditionalFields(): ReadonlyMap<string, CustomFormField> {
    return this.extraFields;
  }

  /** Undefined for a form that does not exist; the next call asks for it again. */
  async getFormById(id: string): Promise<ShownForm | undefined> {
    await awaitStartContexts();
    const { forms } = this;
    const known = forms.get(id);
    if (known) return known;
    const reading = DomainContextProvider.queryByType(ObjectType.FORM).getById(id);
    forms.set(id, reading);
    let form: ShownForm | undefined;
    try {
      form = await reading;
    } finally {
      if (!form && forms.get(id) === reading) forms.delete(id);
    }
    return form;
  }

  /**
   * Also loads what the fields choose from. With `keepsLists`, only what has not been read yet: a form that changes
   * while it is filled in would ask for all users at each change.
   */
  async parseCustomJsonForm(scheme: FormScheme, { keepsLists = false } = {}): Promise<ParsedForm> {
    const { lists } = this;
    await this.updateFormFields(scheme, lists, keepsLists);
    const uiEntries = this.getUiEntries(lists);
    const schemaTypes: Record<string, RJSFSchema['type'] | null> = { ...FIELD_TYPES };
    for (const { fieldName, type } of this.extraFields.values()) schemaTypes[fieldName] = type;
    const { parsedSchema, parsedUiSchema } = getParsedSchema(scheme, { schemaTypes, uiEntries });
    return { schema: parsedSchema, uiSchema: parsedUiSchema };
  }

  private async updateFormFields(scheme: FormScheme, lists: Lists, keepsLists: boolean): Promise<void> {
    const fields = getShownFields(scheme);
    const types = new Set(fields.map(({ type }) => type));
    if (types.has(USER) && !(keepsLists && lists.users)) lists.users = await this.share(USER, () => this.getUsers());
    if (types.has(FORGE) && !(keepsLists && lists.forgeDocuments)) {
      lists.forgeDocuments = await this.share(FORGE, () => this.getForgeDocuments());
    }
    const names = fields.flatMap(({ type, dictionaryName }) => (type === DICTIONARY && dictionaryName) || []);
    if (!names.length || (keepsLists && names.every((name) => lists.dictionaries.has(name)))) return;
    const found = await this.share(`${DICTIONARY} ${names.join()}`, () =>
      getDictionaryQuery().getDictionariesByIds(names),
    );
    for (const name of names) {
      lists.dictionaries.set(name, found.find(({ dictionaryType }) => dictionaryType === name) ?? null);
    }
  }

  /** One request serves all forms that need the same while it runs. */
  private async share<Answer>(what: string, read: () => Promise<Answer>): Promise<Answer> {
    const { running } = this;
    const reading = (running.get(what) as Promise<Answer> | undefined) ?? awaitStartContexts().then(read);
    running.set(what, reading);
    try {
      return await reading;
    } finally {
      if (running.get(what) === reading) running.delete(what);
    }
  }

  private async getUsers(): Promise<User[]> {
    const users = await DomainContextProvider.queryByType(ObjectType.USER).getAll({ includeArchived: true });
    const nameOf = ({ name }: User) => name ?? '';
    return users.toSorted((a, b) => Number(nameOf(a) > nameOf(b)) - Number(nameOf(a) < nameOf(b)));
  }

  /** After a failure, the models that were read before. */
  private async getForgeDocuments(): Promise<readonly ForgeDocument[]> {
    try {
      return await DomainContextProvider.queryByType(ObjectType.FORGE_DOCUMENT).getAll();
    } catch (failure) {
      logFailure('the models for a form could not be read', failure);
      return this.lists.forgeDocuments ?? [];
    }
  }

  private getUiEntries({ users = [], forgeDocuments = [], dictionaries }: Lists): Record<string, UiSchema | null> {
    const getView = (id: string) => DomainContextProvider.queryByType(ObjectType.VIEW).getById(id);
    const entries: Record<string, UiSchema | null> = {
      ...UI_ENTRIES,
      [USER]: { ...UI_ENTRIES[USER], options: { users } },
      [FORGE]: { ...UI_ENTRIES[FORGE], options: { forgeDocuments } },
    };
    for (const type of [CAFM, VIEW, VIEW_DISPLAY]) entries[type] = { ...UI_ENTRIES[type], options: getView };
    for (const { fieldName, options } of this.extraFields.values()) {
      entries[fieldName] = { ...entries[fieldName], 'ui:field': fieldName, ...(options !== undefined && { options }) };
    }
    const getSelectedValues: DictionarySelectionParams['getSelectedValues'] = (type, ids) =>
      getDictionaryQuery().getDictionaryValuesByIds(type, ids);
    for (const [name, dictionary] of dictionaries) {
      if (!dictionary || entries[name]) continue;
      entries[name] = { 'ui:field': DICTIONARY, options: { template: dictionary.template, getSelectedValues } };
    }
    return entries;
  }
}

export const CustomFormUIController = new CustomFormUIControllerClass();
