import { notify } from '~/kernel/ports/notify';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { SheetRelation } from '~/entities/sheet-relation/SheetRelation';
import { ObjectType } from '~/vocabulary/ObjectType';

type Relation = Pick<SheetRelation, 'genSheetId' | 'subSheetId'>;

/** The sheets below a sheet, at any depth, with their level. */
function findBelow(sheetId: string, relations: readonly Relation[]): Map<string, number> {
  const levels = new Map<string, number>();
  let level = 0;
  for (let upper = [sheetId]; upper.length; level++) {
    const placed = relations
      .filter(({ genSheetId }) => upper.includes(genSheetId!))
      .map(({ subSheetId }) => subSheetId!);
    upper = [...new Set(placed)].filter((id) => !levels.has(id));
    for (const id of upper) levels.set(id, level);
  }
  return levels;
}

/** Why a sheet can't be placed on another: a text's key, or undefined if it can. A circle would have no top. */
export function findSubplanError(
  subSheetId: string,
  genSheetId: string,
  relations: readonly Relation[],
): string | undefined {
  const level = findBelow(subSheetId, relations).get(genSheetId);
  if (level === 0) return 'subplans.error.isGenplanToTarget';
  if (level !== undefined || subSheetId === genSheetId) return 'subplans.error.circularSubplan';
  return findBelow(genSheetId, relations).has(subSheetId) ? 'subplans.error.lowerLevelAdd' : undefined;
}

export const SubplanRules = {
  /** Shows the reason of a refusal. */
  async canAddSubPlan(subSheetId: string, genSheetId: string): Promise<boolean> {
    const relations = await DomainContextProvider.queryByType(ObjectType.SHEET_RELATION).getAll();
    const error = findSubplanError(subSheetId, genSheetId, relations);
    if (error) notify('error', error);
    return !error;
  },
};
