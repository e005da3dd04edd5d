import { NaturalSort } from '~/kernel/text/NaturalSort';
import { PathUtils } from '~/kernel/values/PathUtils';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { ObjectType } from '~/vocabulary/ObjectType';
import { type Place, placeTypes, queryOf } from './placeTypes';

export interface Listed {
  /** From the top down to the open place, as they are called now. */
  trail: Place[];
  places: Place[];
  /** The paths of the user's favourites. */
  favorites: Set<string>;
}

/** What lies directly in a place; without one, the projects at the top. */
export async function readPlaces(open?: Place): Promise<Listed> {
  const here = open && (await queryOf(open.type).getById(open.id));
  const favorites = await DomainContextProvider.queryByType(ObjectType.FAVORITE).getAll();
  return {
    trail: here ? [...(await readParents(here)), here] : [],
    places: here ? await readChildren(here) : await readRoots(),
    favorites: new Set(favorites.map(({ ancestry }) => ancestry!)),
  };
}

async function readRoots(): Promise<Place[]> {
  const roots = await DomainContextProvider.queryByType(ObjectType.PROJECT).getRootProjects();
  NaturalSort(roots, 'name');
  return roots;
}

async function readChildren(place: Place): Promise<Place[]> {
  const path = PathUtils.getEntityPath(place);
  const read = async (type: string) => {
    const children = await queryOf(type).getSelectionByAncestry(path).limit().getItems();
    NaturalSort(children, 'name');
    return children;
  };
  return (await Promise.all(placeTypes[place.type]!.children.map(read))).flat();
}

/** Those that the user may see. */
async function readParents({ ancestry }: Place): Promise<Place[]> {
  const parents = PathUtils.parsePathToObjects(ancestry).filter(({ type }) => type! in placeTypes);
  const read = await Promise.all(parents.map(({ id, type }) => queryOf(type!).getById(id)));
  return read.flatMap((parent) => parent ?? []);
}
