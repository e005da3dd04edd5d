import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { DocumentItem } from '../../projects/documentation/toDocumentRow';

export interface PlansView {
  /** Only what lies in this folder. */
  folderId?: string;
  /** The items have been searched: they come from any depth, each under its project. */
  isSearching?: boolean;
}

const keyOf = ({ type, name }: DocumentItem) => (type === ObjectType.FOLDER ? `0${name}` : `1${name}`);
const inOrder = (documents: readonly DocumentItem[]) =>
  documents.toSorted((a, b) => (keyOf(a) < keyOf(b) ? -1 : keyOf(a) > keyOf(b) ? 1 : 0));

/** The rows of the list of plans: documents, each group headed by its project. */
export function arrangePlans(
  projects: readonly DocumentItem[],
  documents: readonly DocumentItem[],
  { folderId, isSearching }: PlansView = {},
): DocumentItem[] {
  if (folderId && !isSearching) return documents.filter(({ parentId }) => parentId === folderId);
  return projects.flatMap((project) => {
    const placeOf = ({ ancestry, parentId }: DocumentItem) =>
      isSearching ? PathUtils.getLastIdByType(ancestry, ObjectType.PROJECT) : parentId;
    const own = documents.filter((document) => placeOf(document) === project.id);
    return own.length ? [project, ...inOrder(own)] : [];
  });
}
