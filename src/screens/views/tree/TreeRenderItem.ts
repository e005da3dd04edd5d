import type { Value } from '../display/ValueText';
import type { RenderItem } from '../display/ViewItem';

/** What the function of a tree view returns for an item. */
export interface TreeRenderItem extends RenderItem {
  parentId: string | null;
  title?: Value;
  icon?: {
    value?: string;
    /** A path in the palette, such as "primary.main". */
    color?: string;
  };
  /** The node can be opened. */
  isFolder?: boolean;
  /** Never drawn. Stands below a folder that is not read yet, since the tree only opens nodes with children. */
  isStandIn?: boolean;
}
