import { TimeProcessor } from '../dates/TimeProcessor';
import { deployment } from './deployment';

const record = {
  major: '2',
  minor: '6',
  build: '16',
  date: __BUILD_DATE__,
  packageId: deployment.packageId,
  // The build server replaces these placeholders.
  changeset: '{{vcs.hash}}',
  branch: '{{vcs.branch}}',
  revision: '{{vcs.shortHash}}',
  description: 'version of the build',
};

const dateInLocale = () => TimeProcessor.format(record.date, 'dd/mm/yy h:m:s');

export const AppVersion = {
  ...record,
  get dateInLocale(): string {
    return dateInLocale();
  },
  getFull: () => ({ ...record, dateInLocale: dateInLocale() }),
  toString: () => `${record.major}.${record.minor}.${record.build} (${dateInLocale()})`,
};
