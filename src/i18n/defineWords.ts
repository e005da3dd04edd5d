import { addSections } from './addSections';
import { translate, type TranslateClass } from './translate';
import type { KeyOf, Words } from './Words';

export interface OwnWords<Key extends string> {
  /** The text in the user's language, or the organisation's name for it. Each value fills the next "%s". */
  text(this: void, key: Key, ...values: unknown[]): string;
  /** The key itself, for a function that looks it up, such as `notify` or `confirmAction`. */
  key(this: void, key: Key): string;
  /** For the test of keys. */
  readonly tree: Words;
}

/**
 * The texts that only one screen uses, exported as `words` from the `words.ts` beside it. They are downloaded with the
 * code that imports them and are added to `translate` at their first use, so call `text` and `key` when the text is
 * needed and not at the top of a file.
 */
export function defineWords<const Tree extends Words>(
  tree: Tree,
  service: TranslateClass = translate,
): OwnWords<KeyOf<Tree>> {
  function key(name: string): string {
    addSections(tree, service);
    return name;
  }
  return { tree, key, text: (name, ...values) => service.getTranslate(key(name), ...values) };
}
