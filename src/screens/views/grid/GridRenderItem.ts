import type { Value } from '../display/ValueText';
import type { RenderItem } from '../display/ViewItem';
import type { RenderChip, RenderUser } from '../list/ListRenderItem';

export interface GridImage {
  /** The id of the picture's document. */
  id?: string;
  /** Missing for a photo that was still waiting for its upload when its form was saved. */
  url?: string;
}

export interface GridImages {
  images?: readonly GridImage[];
  /** Shown if there are no pictures. */
  placeholder?: string;
}

/** What the function of a grid view returns for an item. */
export interface GridRenderItem extends RenderItem {
  title?: Value;
  /** Stands over the title. */
  caption?: Value & { color?: string };
  description?: Value;
  /** Takes the place of the title, which then stands below it. */
  topChip?: RenderChip;
  images?: GridImages;
  users?: readonly RenderUser[];
  chips?: readonly RenderChip[];
}
