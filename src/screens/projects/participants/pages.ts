import { RoleMembers } from '~/entities/assignment/RoleMembers';
import type { PageList } from '~/page-framework/pages/PageList';
import { OrgInfoPopupPageClass } from './OrgInfoPopupPageClass';
import { OrgsPopupPageClass } from './OrgsPopupPageClass';
import { OrgUsersPopupPageClass } from './OrgUsersPopupPageClass';
import { ProjectIcPageClass } from './ProjectIcPageClass';
import { SelectUsersPageClass } from './SelectUsersPageClass';

export const pages: PageList = {
  makers: {
    'project-ic': () => new ProjectIcPageClass(),
    'select-users': () => new SelectUsersPageClass(),
    'org-users-popup': () => new OrgUsersPopupPageClass(),
    'orgs-popup': () => new OrgsPopupPageClass(),
    'org-info': () => new OrgInfoPopupPageClass(),
  },
  services: [RoleMembers],
};

declare module '~/page-framework/pages/PageClasses' {
  interface PageClasses {
    'select-users': SelectUsersPageClass;
    'org-users-popup': OrgUsersPopupPageClass;
    'orgs-popup': OrgsPopupPageClass;
    'org-info': OrgInfoPopupPageClass;
  }
}
