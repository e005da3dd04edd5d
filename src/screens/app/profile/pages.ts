import type { PageList } from '~/page-framework/pages/PageList';
import { UserPageClass } from './UserPageClass';

export const pages: PageList = {
  makers: {
    user: () => new UserPageClass(),
  },
};
