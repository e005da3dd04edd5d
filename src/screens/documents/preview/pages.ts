import type { PageList } from '~/page-framework/pages/PageList';
import { TaskAttachPreviewPopupClass } from './TaskAttachPreviewPopupClass';

export const pages: PageList = {
  makers: { 'show-task-attach-preview': () => new TaskAttachPreviewPopupClass() },
};

declare module '~/page-framework/pages/PageClasses' {
  interface PageClasses {
    'show-task-attach-preview': TaskAttachPreviewPopupClass;
  }
}
