import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { makeLogger } from '~/kernel/base/makeLogger';
import { buildWords, type FlatWords, markerOf } from '~/kernel/text/buildWords';
import type { WordTree } from '~/kernel/text/WordTree';
import { TranslateEvents } from '~/vocabulary/events/TranslateEvents';

type Slot = { isBuilt: false; words: WordTree } | { isBuilt: true; words: FlatWords };

const DEFAULT_LANGUAGES = ['en', 'ru', 'he'];
/** Used for a language that has no texts of its own. */
const FALLBACK_LANGUAGE = 'en';

const logger = makeLogger('translate');
const reportDefined = (name: string) => logger.error(`"${name}" already defined`);

function withoutDefined<Words extends object>(added: Words, defined: object): Words {
  const isNew = ([name]: [string, unknown]) => !Object.hasOwn(defined, name) || reportDefined(name);
  return Object.fromEntries(Object.entries(added).filter(isNew)) as Words;
}

/** The texts of the older pages and services, looked up by key in the user's language. */
export class TranslateClass {
  private readonly slots = new Map<string, Slot>();
  /** The texts that lookups read: a copy of the language's words, with the organisation's overrides applied. */
  private readonly live: FlatWords = {};
  private substitutes: FlatWords = {};
  /** The language that `live` holds. */
  private shown = '';
  private readonly defaultLanguage: string;
  private language: string;
  private isStarted = false;

  constructor(
    private readonly browserLanguage = navigator.language.slice(0, 2).toLowerCase(),
    private readonly bus: EventBus = Broadcast,
  ) {
    this.defaultLanguage = DEFAULT_LANGUAGES.includes(browserLanguage) ? browserLanguage : FALLBACK_LANGUAGE;
    this.language = this.defaultLanguage;
  }

  buildWords = buildWords;

  /** Returns the words of a language, after registering `tree` if given. A second registration is refused. */
  translate(language: string, tree?: WordTree): WordTree | undefined {
    const slot = this.slots.get(language);
    if (!tree) return slot?.words;
    if (slot) reportDefined(language);
    else this.slots.set(language, { isBuilt: false, words: tree });
    return this.slots.get(language)?.words;
  }

  /** Switches to the browser's language, if its words are registered. Only the first call has an effect. */
  _start(): void {
    if (this.isStarted) return;
    this.isStarted = true;
    if (this.slots.has(this.browserLanguage)) this.language = this.browserLanguage;
    this.setDefined();
  }

  /** Adds sections to a language. The organisation's overrides still apply afterwards. */
  addWords(language: string, tree: WordTree): WordTree {
    const slot = this.slots.get(language) ?? { isBuilt: false, words: {} };
    if (slot.isBuilt) this.addBuilt(slot.words, buildWords(tree), language === this.shown);
    else this.slots.set(language, { isBuilt: false, words: { ...slot.words, ...withoutDefined(tree, slot.words) } });
    if (this.shown !== this.getTextLanguage()) this.rebuild();
    return tree;
  }

  /** Adds to the built texts. To build all anew for each screen takes 50 ms. */
  private addBuilt(words: FlatWords, added: FlatWords, isShown: boolean): void {
    for (const [marker, text] of Object.entries(withoutDefined(added, words))) {
      words[marker] = text;
      if (isShown) this.live[marker] = this.substitutes[marker] ?? text;
    }
  }

  /** Overrides texts with an organisation's words, until `setDefined` is called. */
  setSubstitute(words: FlatWords): void {
    if (!Object.keys(this.live).length) {
      logger.error('trying to set substitute before set words');
      return;
    }
    Object.assign(this.substitutes, words);
    this.rebuild();
  }

  /** Removes the overrides of `setSubstitute`. */
  setDefined(): void {
    this.substitutes = {};
    this.rebuild();
  }

  /** Switches the language and raises `onLangSet`, even if it is the current one. Ignores a language without words. */
  setLang(language: string): void {
    if (!this.slots.has(language)) return;
    document.body.classList.remove(`kv-lang-${this.language}`);
    this.language = language;
    document.body.classList.add(`kv-lang-${language}`);
    this.setDefined();
    this.bus.trig(TranslateEvents.onLangSet, language);
  }

  getCurrLang = (): string => this.language;
  getDefaultLang = (): string => this.defaultLanguage;

  /** Returns all current texts by marker. It is the live object, which changes with the language. */
  getWordsAsList = (): Readonly<FlatWords> => this.live;

  /** True if the key names a text, even an empty one. False for a section. */
  isExist = (key: string): boolean => Object.hasOwn(this.live, markerOf(key));

  /**
   * The text of a key, or the key itself when it has none. Each further value fills the next "%s", and may be a key,
   * too.
   */
  getTranslate = (key: string, ...values: unknown[]): string =>
    values.reduce<string>((text, value) => text.replace('%s', () => this.lookUp(String(value))), this.lookUp(key));

  private lookUp(key: string): string {
    return this.live[markerOf(key)] ?? key;
  }

  private rebuild(): void {
    for (const marker of Object.keys(this.live)) delete this.live[marker];
    const language = this.getTextLanguage();
    Object.assign(this.live, this.build(language), this.substitutes);
    this.shown = language;
    // Screen readers and the browser's translator go by it.
    document.documentElement.lang = language;
  }

  private getTextLanguage(): string {
    const isEmpty = !Object.keys(this.build(this.language)).length;
    return isEmpty && this.slots.has(FALLBACK_LANGUAGE) ? FALLBACK_LANGUAGE : this.language;
  }

  private build(language: string): FlatWords {
    const slot = this.slots.get(language);
    if (slot?.isBuilt) return slot.words;
    const words = buildWords(slot?.words ?? {});
    this.slots.set(language, { isBuilt: true, words });
    return words;
  }
}

export const translate = new TranslateClass();
