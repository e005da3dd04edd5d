import { forms } from '../../sample/forms.ts';
import { Topic } from '../../Topic.ts';

/** The organisation's forms, with what people have filled in. */
export const form = new Topic({ sample: () => ({ items: forms }) });
