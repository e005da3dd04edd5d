import type { PageList } from '~/page-framework/pages/PageList';
import { ViewDisplays } from './viewModule';

export const pages: PageList = { makers: {}, services: [ViewDisplays] };
