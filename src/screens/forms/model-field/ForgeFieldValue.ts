import type { ForgeObject } from '~/vocabulary/events/plans/ForgeEvents';
import type { ForgePosition } from './ForgeLibrary';

/** A form stores it as JSON text. */
export interface ForgeFieldValue {
  forgeObjects: readonly ForgeObject[];
  documentId?: string;
  position?: ForgePosition;
}

export const NO_VALUE: ForgeFieldValue = { forgeObjects: [] };

/** Text that is no such value counts as empty: scripts of the organisation can write to the field, too. */
export function parseForgeFieldValue(text: string | null | undefined): ForgeFieldValue {
  try {
    const value = JSON.parse(text || '{}') as Partial<ForgeFieldValue> | null;
    return { ...value, forgeObjects: Array.isArray(value?.forgeObjects) ? value.forgeObjects : [] };
  } catch {
    return NO_VALUE;
  }
}
