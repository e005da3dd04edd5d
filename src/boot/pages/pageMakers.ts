import type { BasePageClass } from '~/page-framework/pages/BasePageClass';
import { FiltersPageClass } from '~/page-framework/filters/FiltersPageClass';
import { ProjectNoDataPageClass } from '~/components/older-pages/ProjectNoDataPageClass';
import { DashMenuPopupPageClass } from '~/components/side-menu/DashMenuPopupPageClass';
import { SelectDatePageClass } from '~/screens/app/pickers/SelectDatePageClass';
import { SelectTimePageClass } from '~/screens/app/pickers/SelectTimePageClass';
import { SelectWeekPageClass } from '~/screens/app/pickers/SelectWeekPageClass';
import { AppSettingsPageClass } from '~/screens/app/AppSettingsPageClass';
import { DashboardProjectsPageClass } from '~/screens/projects/dashboard/DashboardProjectsPageClass';
import { ProjectWorksPageClass } from '~/screens/projects/works/ProjectWorksPageClass';
import { ProjectPsdPageClass } from '~/screens/projects/documentation/ProjectPsdPageClass';
import { PsdCreatePopupPageClass } from '~/screens/projects/documentation/PsdCreatePopupPageClass';
import { ProjectSettingsPageClass } from '~/screens/projects/settings/ProjectSettingsPageClass';
import { SearchPopupPageClass } from '~/screens/projects/search/SearchPopupPageClass';
import { NewItemNamePopupPageClass } from '~/screens/projects/NewItemNamePopupPageClass';
import type { PageId } from '~/vocabulary/PageId';

/** How each page behind the login is made, by its id. A page without a line here does not exist yet. */
export const pageMakers: Readonly<Partial<Record<PageId, () => BasePageClass>>> = {
  'app-settings': () => new AppSettingsPageClass(),
  'dash-menu': () => new DashMenuPopupPageClass(),
  'project-no-data': () => new ProjectNoDataPageClass(),
  'dashboard-projects': () => new DashboardProjectsPageClass(),
  'project-works': () => new ProjectWorksPageClass(),
  'project-psd': () => new ProjectPsdPageClass(),
  'psd-create-popup': () => new PsdCreatePopupPageClass(),
  'project-settings': () => new ProjectSettingsPageClass(),
  search: () => new SearchPopupPageClass(),
  filters: () => new FiltersPageClass(),
  'select-date': () => new SelectDatePageClass(),
  'select-time': () => new SelectTimePageClass(),
  'select-week': () => new SelectWeekPageClass(),
  'new-item-name-popup': () => new NewItemNamePopupPageClass(),
};
