import { port } from './port';

/** Uploads files, which the server turns into plans below a folder or a project. */
export const uploadPlans = port((_parentId: string, _files: readonly File[]): void => {});
