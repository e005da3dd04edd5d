/** What a user fills in for a new document. */
export interface ReportFormData {
  name: string;
  number: string;
  date: Date | null;
}
