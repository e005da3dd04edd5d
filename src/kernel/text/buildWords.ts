import { treeObjectToList } from '../values/objects/treeObjectToList';
import type { WordTree } from './WordTree';

/** Texts by marker: the key between "{{" and "}}", just as templates name it. */
export type FlatWords = Record<string, string>;

export const markerOf = (key: string): string => `{{${key}}}`;

export function buildWords(tree: WordTree): FlatWords {
  const words: FlatWords = {};
  treeObjectToList(tree, (key, text) => (words[markerOf(key)] = text as string));
  return words;
}
