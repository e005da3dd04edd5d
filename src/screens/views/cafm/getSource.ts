import { StorageHelper } from '~/kernel/storage/StorageHelper';
import type { ViewItem } from '../display/ViewItem';

/** The address of a drawing's folder. A drawing that has not been converted has none. */
export const getSource = (document: ViewItem | null): string | undefined =>
  typeof document?.src === 'string' && document.src ? StorageHelper.toStorageUrl(document.src) : undefined;
