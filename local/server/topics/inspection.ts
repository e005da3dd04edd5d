import { makeInspections } from '../sample/inspections.ts';
import { Topic } from '../Topic.ts';

export const inspection = new Topic({ sample: (isBusy) => ({ items: makeInspections(isBusy) }) });
