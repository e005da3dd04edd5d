/** An item of a selection as it is shown. */
export interface ViewRecord {
  readonly id: string;
  readonly name?: string;
  readonly isSelected?: boolean;
}

export interface TreeRecord extends ViewRecord {
  readonly type?: string;
  readonly ancestry?: string | null;
  readonly parentId?: string | null;
  readonly parentType?: string | null;
  readonly isFolder?: boolean;
  readonly childrenIds?: readonly string[];
}
