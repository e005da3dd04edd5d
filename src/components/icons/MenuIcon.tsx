import { bars } from './bars';

export const MenuIcon = bars(18, 18, 18);
