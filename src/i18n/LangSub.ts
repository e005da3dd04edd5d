import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { makeLogger } from '~/kernel/base/makeLogger';
import { AppConfig } from '~/kernel/config/AppConfig';
import { UseConfig } from '~/kernel/config/UseConfig';
import { buildWords, type FlatWords } from '~/kernel/text/buildWords';
import type { WordTree } from '~/kernel/text/WordTree';
import { TranslateEvents } from '~/vocabulary/events/TranslateEvents';
import { translate, type TranslateClass } from './translate';

const logger = makeLogger('lang-sub');

/** Overrides the texts of `translate` with the vocabulary of the current organisation. */
export class LangSubClass {
  private readonly vocabularies = new Map<string, FlatWords>();

  constructor(
    private readonly service: TranslateClass = translate,
    private readonly bus: EventBus = Broadcast,
    private readonly config: Pick<AppConfig, 'id'> = AppConfig,
    private readonly changes: { on(listener: () => void): void } = UseConfig,
  ) {}

  /** Registers an organisation's words in one language; `id` is that of its configuration. */
  regSub(id: string, language: string, words: WordTree): void {
    const key = `${id} ${language}`;
    if (this.vocabularies.has(key)) logger.error(`sub for "${id}" in lang="${language}" is already exist`);
    else this.vocabularies.set(key, buildWords(words));
  }

  /** Must be installed before any listener that redraws texts on the same events. */
  install(): void {
    this.changes.on(() => {
      this.service.setDefined();
      this.apply();
    });
    this.bus.on(TranslateEvents.onLangSet, () => this.apply());
  }

  private apply(): void {
    const words = this.vocabularies.get(`${this.config.id} ${this.service.getCurrLang()}`);
    if (words) this.service.setSubstitute(words);
  }
}

export const LangSub = new LangSubClass();
