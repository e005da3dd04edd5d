import { port } from './port';

export interface TimeRecord {
  name: string;
  /** Milliseconds. */
  time: number;
  length?: number;
  details?: string;
}

/** Hands the duration of an operation to usage analytics. */
export const trackTime = port((_record: TimeRecord): void => {});
