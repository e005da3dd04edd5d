import type { PageList } from '~/page-framework/pages/PageList';
import { CUSTOM_JSON_FORM_TYPE } from '~/screens/forms/custom-form/CUSTOM_JSON_FORM_TYPE';
import { CustomFormUIController } from '~/screens/forms/custom-form/CustomFormUIController';

const installField = () =>
  CustomFormUIController.addCustomFormField({
    fieldName: CUSTOM_JSON_FORM_TYPE.ATTACHMENTS,
    type: 'array',
    load: async () => (await import('./AttachmentsField')).AttachmentsField,
  });

export const pages: PageList = { makers: {}, services: [{ install: installField }] };
