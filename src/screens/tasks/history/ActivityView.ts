import type { EventType } from '~/vocabulary/EventType';

/** An entry of the history: one event of the task, of a comment or of a file. */
export interface ActivityView {
  id: string;
  entityId: string;
  entityType: string;
  action: EventType;
  /** In one line, what was done. */
  text: string;
  createDate: number;
  /** `createDate` as text. */
  date: string;
  user: { id: string; name: string };
  /** Whether the entry can be opened to show its changes. */
  expandable: boolean;
  /** Each with the label of its field. An emptied field has an empty value. */
  changes: readonly { field: string; value: string }[];
}
