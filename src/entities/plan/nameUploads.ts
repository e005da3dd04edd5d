import { TimeProcessor } from '~/kernel/dates/TimeProcessor';

interface Uploaded {
  name?: string;
  parentId?: string;
  createdDate?: number;
}

const labelOf = ({ name, parentId }: Uploaded) => `${parentId}\n${name}`;

/** Returns when a plan was uploaded if another one beside it has the same name, as two versions of a drawing have. */
export function nameUploads(plans: readonly Uploaded[]): (plan: Uploaded) => string {
  const seen = new Set<string>();
  const repeated = new Set<string>();
  for (const label of plans.map(labelOf)) (seen.has(label) ? repeated : seen).add(label);
  return (plan) => (repeated.has(labelOf(plan)) ? TimeProcessor.format(plan.createdDate, 'dd.mm.yyyy h:m') : '');
}
