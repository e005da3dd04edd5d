/** A booking as the calendar draws it. */
export interface CalendarItem {
  id: string;
  start: Date;
  end: Date;
  title: string;
  /** The inspection that is being planned. The user can move only this one. */
  isOwner: boolean;
  /** In the day and week views, px. */
  height: number;
  /** Too low for a line with its times. */
  isEventWithoutTime: boolean;
}
