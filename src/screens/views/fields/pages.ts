import { hasViews } from '~/entities/hasViews';
import type { PageList } from '~/page-framework/pages/PageList';
import { CUSTOM_JSON_FORM_TYPE } from '~/screens/forms/custom-form/CUSTOM_JSON_FORM_TYPE';
import { CustomFormUIController } from '~/screens/forms/custom-form/CustomFormUIController';

const field = { type: 'array', isOn: hasViews } as const;

const viewFields = {
  install(): void {
    CustomFormUIController.addCustomFormField({
      ...field,
      fieldName: CUSTOM_JSON_FORM_TYPE.VIEW,
      load: async () => (await import('./ViewField')).ViewField,
    });
    CustomFormUIController.addCustomFormField({
      ...field,
      fieldName: CUSTOM_JSON_FORM_TYPE.VIEW_DISPLAY,
      load: async () => (await import('./ViewDisplayField')).ViewDisplayField,
    });
    CustomFormUIController.addCustomFormField({
      isOn: hasViews,
      type: 'object',
      fieldName: CUSTOM_JSON_FORM_TYPE.CAFM,
      load: async () => (await import('./CafmField')).CafmField,
    });
  },
};

export const pages: PageList = { makers: {}, services: [viewFields] };
