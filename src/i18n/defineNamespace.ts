import type { i18n } from 'i18next';
import { screenTexts } from './screenTexts';
import { resourcesOf, Translator } from './Translator';
import type { KeyOf, ScreenWords } from './Words';

export interface OwnNamespace<Key extends string> {
  /** The text in the user's language. `values` fill its "{{name}}" marks, and `count` picks the plural form. */
  text(this: void, key: Key, values?: Readonly<Record<string, unknown>>): string;
  /** For the test of keys. */
  readonly tree: ScreenWords;
}

/**
 * Like `defineWords`, for a screen whose texts form a namespace of i18next: they may have plural forms and named marks,
 * but an organisation's vocabulary does not rename them.
 */
export function defineNamespace<const Tree extends ScreenWords>(
  namespace: string,
  tree: Tree,
  getTexts: () => i18n = screenTexts,
): OwnNamespace<KeyOf<Tree>> {
  let texts: i18n | undefined;

  function register(): i18n {
    const instance = getTexts();
    // The first use is usually inside a render, where React forbids making other components update.
    new Translator(instance).addResources(namespace, resourcesOf(tree), { silent: true });
    return instance;
  }

  return { tree, text: (key: string, values) => (texts ??= register()).t(key, { ...values, ns: namespace }) };
}
