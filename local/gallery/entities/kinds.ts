/*
 * Describes in one table how each entity type is listed: its title, the field that holds its name,
 * a line of detail and the call that renames it. The list page draws its buttons from the table,
 * useItems takes the type and name field from an entry to query and sort, and the rows use the
 * rest. The rename functions hide that the controllers take their arguments in different shapes,
 * and each looks up its controller when called, not when the module loads.
 */
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Attachment } from '~/entities/attachment/Attachment';
import type { Contract } from '~/entities/contract/Contract';
import type { Normative } from '~/entities/normative/Normative';
import type { Plan } from '~/entities/plan/Plan';
import type { Sheet } from '~/entities/sheet/Sheet';
import type { Task } from '~/entities/task/Task';
import { ObjectType } from '~/vocabulary/ObjectType';

/**
 * The least that the page needs of an entity. Kinds with another nameField carry further fields,
 * which nameOf reads by a cast.
 */
export interface Item {
  id: string;
  name?: string;
  archivedDate?: number;
}

/**
 * In describe the parameter is "never" so that each entry can declare the entity type it expects;
 * in return the caller has to cast the item. It must therefore be called only with items of the
 * entry's own type.
 */
export interface Kind {
  type: ObjectType;
  title: [russian: string, english: string];
  /** Where it is not "name". */
  nameField?: string;
  /** What stands below the name. */
  describe?: (item: never) => string | undefined;
  /** Without it the names cannot be edited. */
  rename?: (id: string, name: string) => Promise<unknown>;
}

/**
 * Falls back to an empty string for a missing name, which keeps the input controlled. The cast
 * only asserts a string and converts nothing, so nameField must point at a text field.
 */
export const nameOf = (item: Item, { nameField = 'name' }: Kind) =>
  ((item as unknown as Record<string, unknown>)[nameField] as string | undefined) ?? '';

/** The types that the page shows; a further one is one entry. */
export const kinds: readonly Kind[] = [
  {
    type: ObjectType.USER,
    title: ['Люди', 'People'],
    describe: ({ position }: { position?: string }) => position,
    // This controller takes the id inside the object, as do those of organizations and categories;
    // the others take it as a separate first argument.
    rename: (id, name) => DomainContextProvider.controllerByType(ObjectType.USER).updateUser({ id, name }),
  },
  {
    type: ObjectType.ORGANIZATION,
    title: ['Организации', 'Organisations'],
    describe: ({ description }: { description?: string }) => description,
    rename: (id, name) => DomainContextProvider.controllerByType(ObjectType.ORGANIZATION).update({ id, name }),
  },
  {
    type: ObjectType.PROJECT,
    title: ['Объекты', 'Projects'],
    describe: ({ objectAddress }: { objectAddress?: string }) => objectAddress,
    // Only the name is sent as the change, with the id apart.
    rename: (id, name) => DomainContextProvider.controllerByType(ObjectType.PROJECT).update(id, { name }),
  },
  {
    type: ObjectType.FOLDER,
    title: ['Папки', 'Folders'],
    // Folders, plans and sheets take the bare name rather than an object of changes.
    rename: (id, name) => DomainContextProvider.controllerByType(ObjectType.FOLDER).updateFolder(id, name),
  },
  {
    type: ObjectType.PLAN,
    title: ['Планы', 'Plans'],
    describe: ({ originalFileName }: Plan) => originalFileName,
    rename: (id, name) => DomainContextProvider.controllerByType(ObjectType.PLAN).updatePlan(id, name),
  },
  {
    type: ObjectType.SHEET,
    title: ['Листы', 'Sheets'],
    // A sheet without a size gives undefined and so no detail line; one of 800 by 600 gives "800 ×
    // 600".
    describe: ({ size }: Sheet) => size && `${size.width} × ${size.height}`,
    rename: (id, name) => DomainContextProvider.controllerByType(ObjectType.SHEET).updateSheetName(id, name),
  },
  { type: ObjectType.SHEET_RELATION, title: ['Связи листов', 'Sheet relations'], nameField: 'subSheetId' },
  { type: ObjectType.FAVORITE, title: ['Избранное', 'Favourites'], nameField: 'entityType' },
  { type: ObjectType.ROLE, title: ['Роли', 'Roles'] },
  {
    type: ObjectType.CATEGORY,
    title: ['Категории', 'Categories'],
    rename: (id, name) => DomainContextProvider.controllerByType(ObjectType.CATEGORY).updateCategory({ id, name }),
  },
  {
    type: ObjectType.TASK,
    title: ['Замечания', 'Issues'],
    nameField: 'title',
    // The filter drops a missing location along with its separator: code 12 with "Axis B" gives "№
    // 12 · Axis B", without a location just "№ 12".
    describe: ({ code, location }: Task) => [`№ ${code}`, location].filter(Boolean).join(' · '),
    // The row's text is sent as title, the same field that nameField reads, so the edit comes back
    // under the name shown.
    rename: (id, title) => DomainContextProvider.controllerByType(ObjectType.TASK).updateTask(id, { title }),
  },
  {
    type: ObjectType.ATTACHMENT,
    title: ['Файлы', 'Files'],
    nameField: 'originalName',
    // With no rename in the entry, the names of files are read-only on the page.
    describe: ({ contentType }: Attachment) => contentType,
  },
  {
    type: ObjectType.NORMATIVE,
    title: ['Нормативы', 'Norms'],
    nameField: 'maskedTitle',
    // The document's number comes first and then the paragraph, so the item must come with its
    // originalDocument.
    describe: ({ paragraph, originalDocument }: Normative) => `${originalDocument.documentNumber}, ${paragraph}`,
  },
  { type: ObjectType.NORMATIVE_GROUP, title: ['Документы норм', 'Documents of norms'], nameField: 'title' },
  {
    type: ObjectType.CONTRACT,
    title: ['Договоры', 'Contracts'],
    describe: ({ number }: Contract) => number,
  },
];
