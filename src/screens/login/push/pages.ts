import type { PageList } from '~/page-framework/pages/PageList';
import { PushSetup } from './PushSetup';

export const pages: PageList = { makers: {}, services: [PushSetup] };
