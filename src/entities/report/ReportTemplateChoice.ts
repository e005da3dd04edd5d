/** A template as the report resource offers it. What else the server sends travels on with it. */
export interface ReportTemplateChoice {
  name?: string;
  /** The report type of the documents that it makes. */
  type?: string;
  templateId?: string;
}
