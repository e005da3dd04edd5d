import type { ViewRecord } from '~/components/selection/ViewRecord';
import type { UserSelectionItem } from '~/entities/user/UserMapper';

/** What the lists of files and documents show alike. */
export interface FileRow extends ViewRecord {
  readonly name: string;
  readonly createdAt: number;
  /** The time of its creation, as text. */
  readonly createdDate: string;
  readonly owner: UserSelectionItem;
  readonly isArchived: boolean;
  /** Where the stored file is. */
  readonly urlToFile?: string;
}
