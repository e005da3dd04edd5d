/** Milliseconds; a side that is missing is open. */
export interface Period {
  startTime?: number;
  endTime?: number;
}

/** Calendar events know only the assignees and the date of the inspection. */
export interface ScheduleFilters {
  id?: readonly string[];
  title?: string;
  /** Ids, as in the other lists. */
  status?: readonly string[];
  owner?: readonly string[];
  assignedTo?: readonly string[];
  createdDate?: Period;
  inspectionDate?: Period;
}
