import { AppConfig } from '~/kernel/config/AppConfig';
import { Helper } from '~/kernel/Helper';
import type { PageList } from '~/page-framework/pages/PageList';
import { CUSTOM_JSON_FORM_TYPE } from '~/screens/forms/custom-form/CUSTOM_JSON_FORM_TYPE';
import { CustomFormUIController } from '~/screens/forms/custom-form/CustomFormUIController';

/** Phones have no views. */
const field = { type: 'array', isOn: () => !Helper.isNative && Boolean(AppConfig.features.view) } as const;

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
  },
};

export const pages: PageList = { makers: {}, services: [viewFields] };
