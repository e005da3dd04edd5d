/*
 * Describes in one table how each kind of place is titled, what it may contain, and which
 * controller calls rename or archive it. Screens and readers look a place up here by its type
 * instead of branching on it. Adding a kind means adding an entry and naming it among the children
 * of its parents.
 */
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Entity } from '~/data/core/Entity';
import type { Query } from '~/data/core/Query';
import { ObjectType } from '~/vocabulary/ObjectType';

export type Place = Entity & { name?: string; statusMessage?: string };

interface PlaceType {
  title: [russian: string, english: string];
  /**
   * The order is the order of the listing: in a project, projects come first, then folders, then
   * plans. An empty list means the place cannot be opened.
   */
  children: readonly ObjectType[];
  rename: (id: string, name: string) => Promise<unknown>;
  /** Without it only the server removes such places. */
  archive?: (ids: string[]) => Promise<unknown>;
}

const { PROJECT, FOLDER, PLAN, SHEET } = ObjectType;
/**
 * A function, so the controller is asked for at each call and not while this module loads.
 */
const projects = () => DomainContextProvider.controllerByType(PROJECT);
const folders = () => DomainContextProvider.controllerByType(FOLDER);
const plans = () => DomainContextProvider.controllerByType(PLAN);

export const placeTypes: Readonly<Record<string, PlaceType>> = {
  [PROJECT]: {
    title: ['Объект', 'Project'],
    children: [PROJECT, FOLDER, PLAN],
    rename: (id, name) => projects().update(id, { name }),
    archive: (ids) => projects().archiveItems(ids),
  },
  [FOLDER]: {
    title: ['Папка', 'Folder'],
    children: [FOLDER, PLAN],
    rename: (id, name) => folders().updateFolder(id, name),
    // Folders and plans go through `remove...` methods, though the screen offers the same archive
    // button as for projects.
    archive: (ids) => folders().removeFolder(ids),
  },
  [PLAN]: {
    title: ['План', 'Plan'],
    children: [SHEET],
    rename: (id, name) => plans().updatePlan(id, name),
    archive: (ids) => plans().removePlan(ids),
  },
  [SHEET]: {
    title: ['Лист', 'Sheet'],
    children: [],
    rename: (id, name) => DomainContextProvider.controllerByType(SHEET).updateSheetName(id, name),
  },
};

export const queryOf = (type: string): Query<Place> =>
  DomainContextProvider.queryByType(type as ObjectType) as Query<Place>;
