import type { PageList } from '~/page-framework/pages/PageList';
import { MspTasksPageClass } from './MspTasksPageClass';
import { MspTaskCommentsPageClass } from './MspTaskCommentsPageClass';
import { MspTaskTasksPageClass } from './MspTaskTasksPageClass';
import { ArchivedScheduleNotice } from './ArchivedScheduleNotice';
import { SchedulesReload } from './SchedulesReload';

/** The schedules of MS Project. */
export const pages: PageList = {
  services: [ArchivedScheduleNotice, SchedulesReload],
  makers: {
    'msp-tasks': () => new MspTasksPageClass(),
    'msp-task-tasks': () => new MspTaskTasksPageClass(),
    'msp-task-comments': () => new MspTaskCommentsPageClass(),
  },
};
