import { Calverin } from '~/page-framework/app/Calverin';
import type { PageList } from '~/page-framework/pages/PageList';
import { hostPage } from '~/components/root/hostPage';

export const pages: PageList = {
  makers: {
    'report-list': () =>
      hostPage({
        id: 'report-list',
        weight: 5,
        header: { title: 'dash-menu.reports', onBackClick: () => Calverin.processBackClick('report-list') },
        load: async () => (await import('./drawReportList')).drawReportList,
      }),
  },
};
