import type { PageList } from '~/page-framework/pages/PageList';
import { CUSTOM_JSON_FORM_TYPE } from '../custom-form/CUSTOM_JSON_FORM_TYPE';
import { CustomFormUIController } from '../custom-form/CustomFormUIController';
import { findForgeLibrary } from './ForgeLibrary';

const modelField = {
  install: () =>
    CustomFormUIController.addCustomFormField({
      fieldName: CUSTOM_JSON_FORM_TYPE.FORGE,
      type: 'string',
      isOn: () => Boolean(findForgeLibrary()),
      load: async () => (await import('./loadForgeField')).loadForgeField(),
    }),
};

export const pages: PageList = { makers: {}, services: [modelField] };
