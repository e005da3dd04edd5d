import type { PageList } from '~/page-framework/pages/PageList';
import { CameraPageClass } from './CameraPageClass';
import { LostPhotoNotice } from './LostPhotoNotice';

declare module '~/page-framework/pages/PageClasses' {
  interface PageClasses {
    camera: CameraPageClass;
  }
}

export const pages: PageList = {
  makers: {
    camera: () => new CameraPageClass(),
  },
  services: [LostPhotoNotice],
};
