import { bars } from './bars';

export const SortIcon = bars(18, 14, 10);
