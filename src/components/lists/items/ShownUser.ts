/** What rows show of a person. */
export interface ShownUser {
  id: string;
  name?: string;
  organization?: string | null;
  /** The address of the photo. */
  avatar?: string | null;
  isArchived?: boolean;
  isSelected?: boolean;
}
