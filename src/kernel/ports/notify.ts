import { makeLogger } from '../base/makeLogger';
import { port } from './port';

export type NoticeVariant = 'error' | 'success' | 'warning' | 'info';

export interface NoticeOptions {
  autoHideDuration?: number;
  /** Stays until the user closes it. Later ones about the same thing wait. */
  persist?: boolean;
  /** `marginBottom` keeps a button at the foot of the screen free. */
  style?: { marginBottom: number };
  /** What the notice is about, such as a field. `Notify.close` closes by it. */
  about?: string;
  onClose?: () => void;
  /** Called when the user taps "Open", a button that the notice has with this option. */
  onOpen?: () => void;
}

/** For a loss that the user learns of nowhere else. The notice returns until he has closed it himself. */
export const UNTIL_CLOSED: NoticeOptions = { about: 'loss', persist: true, autoHideDuration: 3_600_000 };

const logger = makeLogger('notify');

/** Shows the user a notice, given a translation key or a literal text. */
export const notify = port((variant: NoticeVariant, key: string, _options?: NoticeOptions): void => {
  logger.info(`notice without a screen: ${variant} ${key}`);
});
