import { ParentRelations } from '~/kernel/values/objects/ParentRelations';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { ObjectType } from '~/vocabulary/ObjectType';

/** Each lies only in the one before it. */
const LEVELS = [ObjectType.PLAN, ObjectType.SHEET, ObjectType.TASK];

/** The paths of the plans, and of what lies below them, in which items of the type can lie directly. */
export async function findParentsInPlans(
  type: string,
  plans: readonly string[],
  findIds: (type: string, path: string) => Promise<readonly string[]>,
): Promise<string[]> {
  const isParent = (level: ObjectType) => ParentRelations.getChildrenTypes(level).includes(type as ObjectType);
  const last = LEVELS.findLastIndex(isParent);
  const parents: string[][] = [];
  let paths = [...plans];
  for (const [index, level] of LEVELS.slice(0, last + 1).entries()) {
    if (index) {
      const below: string[][] = [];
      for (const ancestry of paths) {
        const ids = await findIds(level, ancestry);
        below.push(ids.map((id) => PathUtils.getEntityPath({ id, type: level, ancestry })));
      }
      paths = below.flat();
    }
    if (isParent(level)) parents.push(paths);
  }
  return parents.flat();
}
