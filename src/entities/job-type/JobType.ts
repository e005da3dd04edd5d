import type { JobTypeService } from './JobTypeService';

/** Holds the service from the start of the data side on, where the organisation works with job types. */
export const JobType: { service: JobTypeService | null } = { service: null };
