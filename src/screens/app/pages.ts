/*
 * Maps the page id `app-settings` to a function that constructs its page.
 */
import type { PageList } from '~/page-framework/pages/PageList';
import { AppSettingsPageClass } from './AppSettingsPageClass';

export const pages: PageList = {
  makers: {
    'app-settings': () => new AppSettingsPageClass(),
  },
};
