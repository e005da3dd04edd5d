import { addSections } from './addSections';
import type { Words } from './Words';

const files = import.meta.glob<Record<string, Words>>('./words/late/*.ts', { eager: true });

/** Registers the texts that are needed only after the login. */
export function registerLateWords(): void {
  for (const file of Object.values(files)) Object.values(file).forEach((words) => addSections(words));
}
