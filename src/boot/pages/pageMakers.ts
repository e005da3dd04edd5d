import type { BasePageClass } from '~/page-framework/pages/BasePageClass';
import { FiltersPageClass } from '~/page-framework/filters/FiltersPageClass';
import { DashMenuPopupPageClass } from '~/components/side-menu/DashMenuPopupPageClass';
import { SelectDatePageClass } from '~/screens/app/pickers/SelectDatePageClass';
import { SelectTimePageClass } from '~/screens/app/pickers/SelectTimePageClass';
import { SelectWeekPageClass } from '~/screens/app/pickers/SelectWeekPageClass';
import { AppSettingsPageClass } from '~/screens/app/AppSettingsPageClass';
import { SearchPopupPageClass } from '~/screens/projects/search/SearchPopupPageClass';
import { NewItemNamePopupPageClass } from '~/screens/projects/NewItemNamePopupPageClass';

/** How each page behind the login is made, by its id. A page without a line here does not exist yet. */
export const pageMakers: Readonly<Record<string, () => BasePageClass>> = {
  'app-settings': () => new AppSettingsPageClass(),
  'dash-menu': () => new DashMenuPopupPageClass(),
  search: () => new SearchPopupPageClass(),
  filters: () => new FiltersPageClass(),
  'select-date': () => new SelectDatePageClass(),
  'select-time': () => new SelectTimePageClass(),
  'select-week': () => new SelectWeekPageClass(),
  'new-item-name-popup': () => new NewItemNamePopupPageClass(),
};
