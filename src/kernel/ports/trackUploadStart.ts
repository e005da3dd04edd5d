import { port } from './port';

/** `PlanActivityRule.logAttachUploadStart` for the rooms above `screens/`. */
export const trackUploadStart = port((): void => {});
