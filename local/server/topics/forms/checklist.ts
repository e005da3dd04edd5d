import { checklists } from '../../sample/checklists.ts';
import { Topic } from '../../Topic.ts';

export const checklist = new Topic({ sample: () => ({ items: checklists }) });
