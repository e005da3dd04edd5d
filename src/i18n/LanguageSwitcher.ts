import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { StartHooks } from '~/kernel/start/StartHooks';
import type { BrowserStorage } from '~/kernel/storage/createBrowserStorage';
import { localStore } from '~/kernel/storage/localStore';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { translate, type TranslateClass } from './translate';

const KEY = 'app-lang';

/** Keeps the language that the user has chosen, until the logout. */
export class LanguageSwitcherClass {
  constructor(
    private readonly service: TranslateClass = translate,
    private readonly store: BrowserStorage = localStore,
    private readonly bus: EventBus = Broadcast,
  ) {}

  /** `getUserLanguage` decides when nothing is stored, as after an app that was closed in the middle of a login. */
  install(getUserLanguage: () => string | null, hooks = new StartHooks()): void {
    hooks.onStart(() => this.start(this.store<string>(KEY) ?? getUserLanguage()));
  }

  setLang(language: string): void {
    this.remember(language);
    this.apply(language);
  }

  /** For the next start. What is on the screen stays. */
  remember(language: string): void {
    if (this.store(KEY) !== language) this.store(KEY, language);
  }

  private start(language: string | null): void {
    if (language) this.apply(language);
    this.bus.on(CalverinEvents.onLogin, () => this.remember(this.service.getCurrLang()));
    this.bus.on(CalverinEvents.onLogout, () => {
      this.store.remove(KEY);
      this.apply(this.service.getDefaultLang());
    });
  }

  private apply(language: string): void {
    if (language !== this.service.getCurrLang()) this.service.setLang(language);
  }
}

export const LanguageSwitcher = new LanguageSwitcherClass();
