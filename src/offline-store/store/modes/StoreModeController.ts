import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { makeLogger } from '~/kernel/base/makeLogger';
import { AppConfig } from '~/kernel/config/AppConfig';
import type { BrowserStorage } from '~/kernel/storage/createBrowserStorage';
import { localStore } from '~/kernel/storage/localStore';
import { ApplicationState } from '~/access/ApplicationState';
import { AppStoreModeEvents } from '~/vocabulary/events/AppStoreModeEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { StoreMode } from '~/vocabulary/StoreMode';

const KEY = 'store-mode';
const BODY_CLASSES: Readonly<Record<string, string>> = {
  [StoreMode.MAIN]: 'mode-main',
  [StoreMode.RESTORE]: 'mode-restore',
};

const logger = makeLogger('store-mode-ctrl');

/** Holds whether archived items are shown. A restart keeps the mode, a logout ends it. */
export class StoreModeControllerClass {
  private mode: StoreMode = StoreMode.MAIN;

  constructor(
    private readonly bus: EventBus = Broadcast,
    private readonly store: BrowserStorage = localStore,
    private readonly state: Pick<typeof ApplicationState, 'setRestoreMode'> = ApplicationState,
    private readonly body: Pick<HTMLElement, 'classList'> = document.body,
  ) {}

  /** The purge at logout removes the stored mode, so the next user starts in the main mode. */
  install(): void {
    this.state.setRestoreMode(false);
    this.bus.on(CalverinEvents.onLogin, () => {
      // Without the feature, the settings have no switch that would end the mode.
      const isKept = AppConfig.features.restore && this.store(KEY) === StoreMode.RESTORE;
      this.setMode(isKept ? StoreMode.RESTORE : StoreMode.MAIN);
    });
  }

  getMode(): StoreMode {
    return this.mode;
  }

  setMode(mode: StoreMode): void {
    logger.log(`set ${mode}`);
    this.mode = mode;
    this.store(KEY, mode);
    this.state.setRestoreMode(mode === StoreMode.RESTORE);
    this.bus.trig(AppStoreModeEvents.onSet);
    for (const [of, name] of Object.entries(BODY_CLASSES)) this.body.classList.toggle(name, of === mode);
  }
}

export const StoreModeController = new StoreModeControllerClass();
