import { hasSchedule } from '~/entities/hasSchedule';
import type { PageList } from '~/page-framework/pages/PageList';
import { hostPage } from '~/components/root/hostPage';
import { InspectionRequestDialogs } from './inspectionRequestModule';

export const pages: PageList = {
  makers: {
    schedule: () =>
      hostPage({
        id: 'schedule',
        weight: 5,
        isOn: hasSchedule,
        load: async () => (await import('./list/drawInspectionRequestList')).drawInspectionRequestList,
      }),
  },
  services: [InspectionRequestDialogs],
};
