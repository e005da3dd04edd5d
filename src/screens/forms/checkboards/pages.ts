import { hasCheckboards } from '~/entities/hasCheckboards';
import { Calverin } from '~/page-framework/app/Calverin';
import type { PageList } from '~/page-framework/pages/PageList';
import { hostPage } from '~/components/root/hostPage';
import { CUSTOM_JSON_FORM_TYPE } from '../custom-form/CUSTOM_JSON_FORM_TYPE';
import { CustomFormUIController } from '../custom-form/CustomFormUIController';
import { statuses } from './statuses';

const title = 'checkboard.title';

const installStatusField = () =>
  CustomFormUIController.addCustomFormField({
    fieldName: CUSTOM_JSON_FORM_TYPE.STATUS,
    type: ['string', 'number'],
    load: async () => (await import('./StatusFieldWithPortal')).StatusFieldWithPortal,
    options: { getStatuses: () => statuses.values },
  });

export const pages: PageList = {
  makers: {
    'checkboard-list': () =>
      hostPage({
        id: 'checkboard-list',
        weight: 5,
        isOn: hasCheckboards,
        header: { title, onBackClick: () => Calverin.processBackClick('checkboard-list') },
        load: async () => (await import('./drawCheckboardList')).drawCheckboardList,
      }),
    checkboard: () =>
      hostPage({
        id: 'checkboard',
        weight: 16,
        isOn: hasCheckboards,
        header: { title, onBackClick: () => Calverin.processBackClick('checkboard') },
        load: async () => (await import('./drawCheckboard')).drawCheckboard,
      }),
  },
  services: [statuses, { install: installStatusField }],
};
