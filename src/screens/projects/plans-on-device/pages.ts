import type { PageList } from '~/page-framework/pages/PageList';
import { PlanBGLoader } from '~/viewer/offline/PlanBGLoader';
import { PlanChunksCacher } from '~/viewer/offline/PlanChunksCacher';
import { PlanSheetCacher } from '~/viewer/offline/PlanSheetCacher';
import { AllPsdPageClass } from './AllPsdPageClass';

export const pages: PageList = {
  makers: { 'project-all-psd': () => new AllPsdPageClass() },
  services: [PlanChunksCacher, PlanSheetCacher, PlanBGLoader],
};
