import { port } from './port';

/** Whether files that become plans are on their way, or wait for their turn. A logout throws them away. */
export const isUploadingPlans = port((): boolean => false);
