import { hasViews } from '~/entities/hasViews';
import { Calverin } from '~/page-framework/app/Calverin';
import type { PageList } from '~/page-framework/pages/PageList';
import { Route } from '~/page-framework/router/Route';
import { hostPage } from '~/components/root/hostPage';

export const pages: PageList = {
  makers: {
    'view-list': () =>
      hostPage({
        id: 'view-list',
        weight: 21,
        isOn: hasViews,
        load: async () => (await import('./drawViewList')).drawViewList,
      }),
    view: () =>
      hostPage({
        id: 'view',
        weight: 22,
        isOn: hasViews,
        header: {
          onBackClick() {
            // While a new item is being marked on a drawing, the arrow only ends that.
            if (!Route.closeTopmost()) Calverin.processBackClick('view');
          },
        },
        load: async () => (await import('./drawView')).drawView,
      }),
  },
};
