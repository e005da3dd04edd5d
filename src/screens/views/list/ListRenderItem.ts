import type { AdditionalField } from '../actions/AdditionalInfo';
import type { Value } from '../display/ValueText';
import type { RenderItem } from '../display/ViewItem';

export interface RenderChip extends Value {
  icon?: string;
  /** A path in the palette, such as "states.opened". */
  color?: string;
}

export interface RenderUser {
  name?: string;
  caption?: string;
  avatar?: string | null;
}

/** What the function of a list view returns for an item. */
export interface ListRenderItem extends RenderItem {
  title?: Value;
  description?: Value;
  icon?: RenderChip;
  avatar?: RenderUser;
  chips?: readonly RenderChip[];
  users?: readonly RenderUser[];
  /** A document to download. */
  docUrl?: string;
  /** Shown beside the focused row. */
  fields?: readonly AdditionalField[];
}
