import { port } from './port';

/** Whether a task is shown under these filters. */
export const IsTaskFiltered = port(
  (_task: object, _filters: unknown, _useIncludedFilter?: boolean): boolean | Promise<boolean> => true,
);
