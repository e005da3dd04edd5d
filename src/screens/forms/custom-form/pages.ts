import type { PageList } from '~/page-framework/pages/PageList';
import { CustomFormUIController } from './CustomFormUIController';

export const pages: PageList = { makers: {}, services: [CustomFormUIController] };
