import { makeLogger } from '../base/makeLogger';
import { port } from './port';

export type NoticeVariant = 'error' | 'success' | 'warning' | 'info';

export interface NoticeOptions {
  autoHideDuration?: number;
}

const logger = makeLogger('notify');

/** Shows the user a notice by translation key (a ready text is shown as it stands). */
export const notify = port((variant: NoticeVariant, key: string, _options?: NoticeOptions): void => {
  logger.info(`notice without a screen: ${variant} ${key}`);
});
