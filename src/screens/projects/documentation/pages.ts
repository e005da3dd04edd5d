import { isUploadingPlans } from '~/kernel/ports/isUploadingPlans';
import { uploadPlans } from '~/kernel/ports/uploadPlans';
import { askBeforeLeaving } from '~/kernel/dom/askBeforeLeaving';
import type { PageList } from '~/page-framework/pages/PageList';
import { PlanCreate } from './PlanCreate';
import { ProjectPsdPageClass } from './ProjectPsdPageClass';
import { PsdCreatePopupPageClass } from './PsdCreatePopupPageClass';
import { PlanUploads } from './upload/PlanUploads';
import { UploadPlanClass } from './upload/UploadPlanClass';

export const pages: PageList = {
  makers: {
    'project-psd': () => new ProjectPsdPageClass(),
    'psd-create-popup': () => new PsdCreatePopupPageClass(),
  },
  services: [
    PlanCreate,
    { install: () => void uploadPlans.fill((parentId, files) => new UploadPlanClass().upload(parentId, files)) },
    { install: () => void isUploadingPlans.fill(PlanUploads.isRunning) },
    { install: () => askBeforeLeaving(PlanUploads.isRunning) },
  ],
};

declare module '~/page-framework/pages/PageClasses' {
  interface PageClasses {
    'psd-create-popup': PsdCreatePopupPageClass;
  }
}
