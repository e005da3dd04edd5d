/** What kind of document a template makes. */
export const ReportKind = { WORD: 'word', EXCEL: 'excel', ACT: 'act' } as const;

export type ReportKind = (typeof ReportKind)[keyof typeof ReportKind];
