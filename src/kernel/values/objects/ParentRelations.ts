import { ObjectType } from '~/vocabulary/ObjectType';
import { ContractorParentInfo, type ParentInfo, type TreeMember } from './ContractorParentInfo';

const { PROJECT, FOLDER, PLAN, SHEET, TASK, MSP_TASK, COMMENT, ATTACHMENT, FAVORITE } = ObjectType;

const CHILDREN: Readonly<Record<string, readonly ObjectType[]>> = {
  [ObjectType.ORGANIZATION]: [PROJECT, ObjectType.CONTRACT],
  [PROJECT]: [PROJECT, FOLDER, PLAN, TASK, MSP_TASK, ATTACHMENT, FAVORITE],
  [FOLDER]: [FOLDER, PLAN],
  [PLAN]: [SHEET, ObjectType.SHEET_RELATION, FAVORITE],
  [SHEET]: [ObjectType.SHEET_RELATION, TASK, ObjectType.ANNOTATION, ObjectType.BIM_OBJECT],
  [MSP_TASK]: [MSP_TASK, TASK, COMMENT],
  [TASK]: [COMMENT, ATTACHMENT, FAVORITE],
  [ObjectType.CATEGORY]: [ObjectType.CATEGORY],
  [ObjectType.NORMATIVE_GROUP]: [ObjectType.NORMATIVE_GROUP, ObjectType.NORMATIVE],
};

const getChildrenTypes = (type: string): readonly ObjectType[] => CHILDREN[type] ?? [];

/** Which entity types lie below which. */
export const ParentRelations = {
  /** The types directly below. */
  getChildrenTypes,

  /** The types below at any depth; the type itself is among them when it can lie below itself. */
  getDescendantTypes(type: string): ObjectType[] {
    const found = new Set(getChildrenTypes(type));
    // Iterating over a `Set` also visits the elements added meanwhile.
    for (const child of found) for (const grandchild of getChildrenTypes(child)) found.add(grandchild);
    return [...found];
  },

  /** Whether whatever lies below an item of this type lies directly below it. */
  isFlat: (type: string): boolean => getChildrenTypes(type).every((child) => !getChildrenTypes(child).length),

  getParentInfo(item: TreeMember | null | undefined): ParentInfo {
    if (item && ContractorParentInfo.isInChain(item.type)) return ContractorParentInfo.getParentInfo(item);
    return { id: item?.parentId ?? '', type: item?.parentType ?? '' };
  },
};
