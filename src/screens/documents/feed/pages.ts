import type { PageList } from '~/page-framework/pages/PageList';
import { CUSTOM_JSON_FORM_TYPE } from '~/screens/forms/custom-form/CUSTOM_JSON_FORM_TYPE';
import { CustomFormUIController } from '~/screens/forms/custom-form/CustomFormUIController';

const feedField = {
  install: () =>
    CustomFormUIController.addCustomFormField({
      fieldName: CUSTOM_JSON_FORM_TYPE.FEED,
      type: 'string',
      load: async () => (await import('./FeedField')).FeedField,
    }),
};

export const pages: PageList = { makers: {}, services: [feedField] };
