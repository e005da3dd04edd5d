import { TimeProcessor } from '~/kernel/dates/TimeProcessor';
import { findRepeated } from '~/kernel/values/findRepeated';

interface Uploaded {
  name?: string;
  parentId?: string;
  createdDate?: number;
}

const labelOf = ({ name, parentId }: Uploaded) => `${parentId}\n${name}`;

/** Returns when a plan was uploaded if another one beside it has the same name, as two versions of a drawing have. */
export function nameUploads(plans: readonly Uploaded[]): (plan: Uploaded) => string {
  const repeated = findRepeated(plans.map(labelOf));
  return (plan) => (repeated.has(labelOf(plan)) ? TimeProcessor.format(plan.createdDate, 'dd.mm.yyyy h:m') : '');
}
