/** What is wrong with each field. An empty text marks a field whose neighbour says why. */
export type DateErrors = Partial<Record<'appointmentDate' | 'startTime' | 'endTime', string>>;
