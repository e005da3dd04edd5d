import type { PageList } from '~/page-framework/pages/PageList';
import { LoodsmanPageClass } from './LoodsmanPageClass';

export const pages: PageList = { makers: { loodsman: () => new LoodsmanPageClass() } };
