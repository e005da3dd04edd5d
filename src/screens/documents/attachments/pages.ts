import type { PageList } from '~/page-framework/pages/PageList';
import { ProjectAttachmentsPageClass } from './ProjectAttachmentsPageClass';

export const pages: PageList = { makers: { 'project-attachments': () => new ProjectAttachmentsPageClass() } };
