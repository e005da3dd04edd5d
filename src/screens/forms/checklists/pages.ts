import { hasPlatformServer } from '~/entities/hasPlatformServer';
import { Calverin } from '~/page-framework/app/Calverin';
import { Navigation } from '~/page-framework/pages/Navigation';
import type { PageList } from '~/page-framework/pages/PageList';
import { hostPage } from '~/components/root/hostPage';

const title = 'checklists.title';

export const pages: PageList = {
  makers: {
    'checklist-types': () =>
      hostPage({
        id: 'checklist-types',
        weight: 17,
        isOn: hasPlatformServer,
        header: { title, onBackClick: () => Calverin.processBackClick('checklist-types') },
        load: async () => (await import('./drawChecklistTypes')).drawChecklistTypes,
      }),
    'checklist-instances': () =>
      hostPage({
        id: 'checklist-instances',
        weight: 17,
        isOn: hasPlatformServer,
        header: { title, onBackClick: () => Navigation.switchPage('checklist-types') },
        load: async () => (await import('./drawChecklistInstanceList')).drawChecklistInstanceList,
      }),
  },
};
