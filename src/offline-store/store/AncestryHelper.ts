import { PathUtils } from '~/kernel/values/objects/PathUtils';

type Path = string | null | undefined;

const idsOf = (path: Path, kind: string) => PathUtils.parsePathByTypes(path)[kind.toLowerCase()] ?? [];

/** `PathUtils` under the names that the older store uses. */
export const AncestryHelper = {
  have: (path: Path, id: string, kind: string): boolean => idsOf(path, kind).includes(id),
  getFirstByType: (path: Path, kind: string): string | undefined => idsOf(path, kind)[0],
  getLastIdByTypes: (path: Path) => PathUtils.getLastIdsByTypes(path),
};
