import { translate } from '~/i18n/translate';

const TYPES = [
  ...['notification', 'prescription', 'memorandum', 'task', 'report'],
  ...['notificationPim', 'prescriptionPim', 'memorandumPim', 'reportPim'],
];

/** The kinds of document that a task may be reported as. */
export const TaskReportType = {
  getTypes: (): string[] => [...TYPES],
  getTranslate: (type?: string | null): string => (type ? translate.getTranslate(`remTask.types.${type}`) : ''),
};
