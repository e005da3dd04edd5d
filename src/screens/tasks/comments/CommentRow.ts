import type { ViewRecord } from '~/components/selection/ViewRecord';
import type { UserSelectionItem } from '~/entities/user/UserMapper';
import type { RowAction } from '../rows/RowAction';

export interface CommentRow extends ViewRecord {
  /** Raw text, its lines separated by "<br/>". */
  readonly text: string;
  readonly createdAt: number;
  /** The day. Comments of one day have equal texts here. */
  readonly createdDate: string;
  readonly createdTime: string;
  readonly owner: UserSelectionItem;
  readonly itsMe: boolean;
  readonly isArchived: boolean;
  /** It has not reached the server yet. */
  readonly isWaiting?: boolean;
  readonly actions: readonly RowAction<CommentRow>[];
}
