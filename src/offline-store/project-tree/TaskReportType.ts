import { TimeProcessor } from '~/kernel/dates/TimeProcessor';
import { translate } from '~/i18n/translate';
import { ProjectsCollection } from './ProjectsCollection';

const WITHOUT_PRECEPT = ['task'];
const WITH_ACT = ['prescription', 'prescriptionPim'];
const TYPES = [
  ...['notification', 'prescription', 'memorandum', 'task', 'report'],
  ...['notificationPim', 'prescriptionPim', 'memorandumPim', 'reportPim'],
];

/** The short name of the current place, or else of the nearest place above it that has one. */
function findShortName(): string {
  let found = '';
  ProjectsCollection.walkToRoot(ProjectsCollection.getCurrentParentId(), ({ objectShortName }) => {
    if (typeof objectShortName === 'string') found ||= objectShortName;
  });
  return found;
}

/** The kinds of document that a task may be reported as. */
export const TaskReportType = {
  getTypes: (): string[] => [...TYPES],
  getTranslate: (type?: string | null): string => (type ? translate.getTranslate(`remTask.types.${type}`) : ''),
  canDoPrecept: (type: string): boolean => !WITHOUT_PRECEPT.includes(type),
  canUseAct: (type: string): boolean => WITH_ACT.includes(type),

  /** The title of a new document: the short name of the site, the type in capitals, the date. */
  getNewTitle: (type: string, date: Date | number): string =>
    [
      findShortName(),
      TaskReportType.getTranslate(type).toUpperCase(),
      TimeProcessor.format(date, 'dd mfull yyyy'),
    ].join(' '),
};
