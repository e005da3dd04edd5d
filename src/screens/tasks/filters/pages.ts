import type { PageList } from '~/page-framework/pages/PageList';
import { DefaultTaskFilters } from './DefaultTaskFilters';

export const pages: PageList = { makers: {}, services: [DefaultTaskFilters] };
