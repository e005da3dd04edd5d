import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Plan } from '~/entities/plan/Plan';
import type { Sheet } from '~/entities/sheet/Sheet';
import { ObjectType } from '~/vocabulary/ObjectType';

export interface Item {
  id: string;
  name?: string;
  archivedDate?: number;
}

export interface Kind {
  type: ObjectType;
  title: [russian: string, english: string];
  /** What stands below the name. */
  describe?: (item: never) => string | undefined;
  /** Without it the names cannot be edited. */
  rename?: (id: string, name: string) => Promise<unknown>;
}

/** The types that the page shows; a further one is one entry. */
export const kinds: readonly Kind[] = [
  {
    type: ObjectType.USER,
    title: ['Люди', 'People'],
    describe: ({ position }: { position?: string }) => position,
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
    rename: (id, name) => DomainContextProvider.controllerByType(ObjectType.PROJECT).update(id, { name }),
  },
  {
    type: ObjectType.FOLDER,
    title: ['Папки', 'Folders'],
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
    describe: ({ size }: Sheet) => size && `${size.width} × ${size.height}`,
    rename: (id, name) => DomainContextProvider.controllerByType(ObjectType.SHEET).updateSheetName(id, name),
  },
  { type: ObjectType.ROLE, title: ['Роли', 'Roles'] },
];
