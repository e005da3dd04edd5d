import type { EntityRef } from '~/vocabulary/EntityRef';
import { decodeEscapes } from '../../text/decodeEscapes';
import { getOrCreate } from '../getOrCreate';
import { PathPart } from './PathPart';

type Path = string | null | undefined;

/** Records of the older store and rows of lists are loosely typed, and may lack any of the fields. */
type PathFields = { [Field in keyof EntityRef]?: string | null };

const makeSegment = (id: string, type = '') => `/${id}:${type.toUpperCase()}`;

/** The path of the entity itself, which is the ancestry of its children. */
function getEntityPath(entity: PathFields | null | undefined): string {
  if (!entity) return '/';
  const parents = entity.ancestry && entity.ancestry !== '/' ? entity.ancestry : '';
  return parents + makeSegment(String(entity.id), entity.type ?? '');
}

/** Reads and builds ancestry paths: "/p1:PROJECT/f1:FOLDER" names the parents of an entity from the root down. */
export const PathUtils = {
  parsePath(path: Path): string[][] {
    const segments = (path ?? '').split('/').filter(Boolean);
    return segments.map((segment) => segment.split(':'));
  },

  /** The types are in lower case, as everywhere outside of paths. */
  parsePathToObjects(path: Path): PathPart[] {
    return PathUtils.parsePath(path).map(([id, type = '']) => new PathPart(id, type.toLowerCase()));
  },

  parsePathByTypes(path: Path): Record<string, string[]> {
    const ids: Record<string, string[]> = {};
    for (const { id, type } of PathUtils.parsePathToObjects(path)) {
      if (id && type) getOrCreate(ids, type, []).push(id);
    }
    return ids;
  },

  getLastPathChunk: (path: Path) => PathUtils.parsePathToObjects(path).at(-1) ?? new PathPart(),

  getLastIdsByTypes(path: Path): Partial<Record<string, string>> {
    const ids = Object.entries(PathUtils.parsePathByTypes(path));
    return Object.fromEntries(ids.map(([type, ofType]) => [type, ofType.at(-1)!]));
  },

  getLastIdByType: (path: Path, type: string) => PathUtils.parsePathByTypes(path)[type]?.at(-1),

  getEntityPath,

  getProjectsPath(path: Path): string {
    const projects = PathUtils.parsePathByTypes(path).project ?? [];
    return projects.map((id) => makeSegment(id, 'project')).join('');
  },

  isContainPath: (path: Path, prefix: string) => Boolean(path?.startsWith(prefix)),

  /** Parses a query string. A value is cut at a second "=". */
  getQueryStringParams(query: Path): Record<string, string> {
    if (!query) return {};
    const pieces = query.replace(/^[?#]/, '').split('&');
    return Object.fromEntries(
      pieces.map((piece) => {
        const [key, value = ''] = piece.split('=');
        return [key, decodeEscapes(value.replaceAll('+', ' '))];
      }),
    );
  },
};
