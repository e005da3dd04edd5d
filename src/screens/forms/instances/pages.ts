import { hasPlatformServer } from '~/entities/hasPlatformServer';
import { Calverin } from '~/page-framework/app/Calverin';
import { Navigation } from '~/page-framework/pages/Navigation';
import type { PageList } from '~/page-framework/pages/PageList';
import { hostPage } from '~/components/root/hostPage';
import { FormInstanceDialogs } from './formInstanceModule';

const title = 'formInstance.title';

export const pages: PageList = {
  makers: {
    'formInstance-types': () =>
      hostPage({
        id: 'formInstance-types',
        weight: 18,
        isOn: hasPlatformServer,
        header: { title, onBackClick: () => Calverin.processBackClick('formInstance-types') },
        load: async () => (await import('./drawFormInstanceTypes')).drawFormInstanceTypes,
      }),
    'formInstance-instances': () =>
      hostPage({
        id: 'formInstance-instances',
        weight: 17,
        isOn: hasPlatformServer,
        header: { title, onBackClick: () => Navigation.switchPage('formInstance-types') },
        load: async () => (await import('./drawFormInstanceList')).drawFormInstanceList,
      }),
  },
  services: [FormInstanceDialogs],
};
