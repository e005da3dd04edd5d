import { Navigation } from '~/page-framework/pages/Navigation';
import type { PageId } from '~/vocabulary/PageId';
import { VyxIcon } from '../icons/VyxIcon';
import { isOffered } from './isOffered';
import type { MenuEntry } from './MenuEntry';
import { PAGE_ID } from './PAGE_ID';

const PAGES = [
  [PAGE_ID.PROJECTS, VyxIcon.HOME, 'dash-menu.projects'],
  [PAGE_ID.MS_PROJECT, VyxIcon.MS_PROJECT, 'dash-menu.msproject'],
  [PAGE_ID.FAVORITE, VyxIcon.STAR, 'dash-menu.favorite'],
  [PAGE_ID.REPORT, VyxIcon.FILE, 'dash-menu.reports'],
  [PAGE_ID.SCHEDULE, VyxIcon.INBOX, 'dash-menu.schedule'],
  [PAGE_ID.CHECKBOARD, VyxIcon.LAYOUT, 'dash-menu.checkboard'],
  [PAGE_ID.CHECKLIST, VyxIcon.LIST, 'dash-menu.checklists'],
  [PAGE_ID.FORM_INSTANCE, VyxIcon.LIST, 'dash-menu.formInstance'],
  [PAGE_ID.VIEW_LIST, VyxIcon.LIST, 'dash-menu.view'],
  [PAGE_ID.HELP, VyxIcon.HELP, 'dash-menu.help'],
  [PAGE_ID.SETTINGS, VyxIcon.SETTINGS, 'dash-menu.settings'],
] as const;

/** The main sections of the app, in the order of the side menu. */
export const PagesInfo = (translate: (key: string) => string): (MenuEntry & { id: PageId })[] =>
  PAGES.map(([id, icon, titleKey]) => ({
    id,
    icon,
    title: translate(titleKey),
    onClick: () => void Navigation.switchPage(id),
    hasAccess: () => isOffered(id),
  }));
