/*
 * Maps the page id `help` to a function that constructs its page.
 */
import type { PageList } from '~/page-framework/pages/PageList';
import { HelpPageClass } from './HelpPageClass';

export const pages: PageList = {
  makers: {
    help: () => new HelpPageClass(),
  },
};
