import { uploadPlans } from '~/kernel/ports/uploadPlans';
import type { PageList } from '~/page-framework/pages/PageList';
import { ProjectPsdPageClass } from './ProjectPsdPageClass';
import { PsdCreatePopupPageClass } from './PsdCreatePopupPageClass';
import { UploadPlanClass } from './upload/UploadPlanClass';

export const pages: PageList = {
  makers: {
    'project-psd': () => new ProjectPsdPageClass(),
    'psd-create-popup': () => new PsdCreatePopupPageClass(),
  },
  services: [
    { install: () => void uploadPlans.fill((parentId, files) => new UploadPlanClass().upload(parentId, files)) },
  ],
};

declare module '~/page-framework/pages/PageClasses' {
  interface PageClasses {
    'psd-create-popup': PsdCreatePopupPageClass;
  }
}
