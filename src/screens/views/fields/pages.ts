import { AppConfig } from '~/kernel/config/AppConfig';
import { Helper } from '~/kernel/Helper';
import type { PageList } from '~/page-framework/pages/PageList';
import { CUSTOM_JSON_FORM_TYPE } from '~/screens/forms/custom-form/CUSTOM_JSON_FORM_TYPE';
import { CustomFormUIController } from '~/screens/forms/custom-form/CustomFormUIController';

/** Phones have no views. */
const isOn = () => !Helper.isNative && Boolean(AppConfig.features.view);
const field = { type: 'array', isOn } as const;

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
      isOn,
      type: 'object',
      fieldName: CUSTOM_JSON_FORM_TYPE.CAFM,
      load: async () => (await import('./CafmField')).CafmField,
    });
  },
};

export const pages: PageList = { makers: {}, services: [viewFields] };
