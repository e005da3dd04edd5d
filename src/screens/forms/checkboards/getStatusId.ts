import type { FormInstanceDto } from '~/entities/form-instance/FormInstance';

/** The id of a cell's status. Whoever made the cell has named the field that holds it. */
export function getStatusId({ data, metadata }: Pick<FormInstanceDto, 'data' | 'metadata'>): unknown {
  const { statusField } = (metadata ?? {}) as { statusField?: string };
  return statusField && (data as Record<string, unknown>)[statusField];
}
