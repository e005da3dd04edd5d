import { createTrackmanRule } from './createTrackmanRule';

const labelOf = (key: string, value: unknown) => `${key}:${JSON.stringify(value ?? null)}`;

export const FiltersTaskRule = createTrackmanRule('filters-task', {
  logTaskFilter(key: string, value: unknown, state: number): void {
    this.event('filter', labelOf(key, value), state);
  },
  logDisableTaskFilter(key: string, value: unknown, state: number): void {
    this.event('disable', labelOf(key, value), state);
  },
});

export const FiltersAttachmentsRule = createTrackmanRule('filters-attachments', {
  logDisableAttachFilter(key: string, value: unknown, state: number): void {
    this.event('disable', labelOf(key, value), state);
  },
});
