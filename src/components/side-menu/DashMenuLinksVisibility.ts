import { isOffered } from './isOffered';
import { PAGE_ID } from './PAGE_ID';

/** The conditions for the rows of the older side menu that are not shown to everybody. */
export const DashMenuLinksVisibility: Readonly<Record<string, () => boolean>> = {
  '.link-msproject': () => isOffered(PAGE_ID.MS_PROJECT),
  '.link-checklist-types': () => isOffered(PAGE_ID.CHECKLIST),
  '.link-schedule': () => isOffered(PAGE_ID.SCHEDULE),
  '.link-checkboard-list': () => isOffered(PAGE_ID.CHECKBOARD),
  '.link-forminstance-types': () => isOffered(PAGE_ID.FORM_INSTANCE),
  '.link-view-list': () => isOffered(PAGE_ID.VIEW_LIST),
};
