import type { JobTypeService } from './JobTypeService';

/** `service` is set when the data side starts, if the organisation uses job types. */
export const JobType: { service: JobTypeService | null } = { service: null };
