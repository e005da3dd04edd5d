import type { BasePageClass } from '~/page-framework/pages/BasePageClass';
import { AppSettingsPageClass } from '~/screens/app/AppSettingsPageClass';
import { SearchPopupPageClass } from '~/screens/projects/search/SearchPopupPageClass';

/** How each page behind the login is made, by its id. A page without a line here does not exist yet. */
export const pageMakers: Readonly<Record<string, () => BasePageClass>> = {
  'app-settings': () => new AppSettingsPageClass(),
  search: () => new SearchPopupPageClass(),
};
