import { makeLogger } from '~/kernel/base/makeLogger';
import type { NoticeOptions, NoticeVariant } from '~/kernel/ports/notify';
import { translate } from '~/i18n/translate';
import { showPlainNotice } from './showPlainNotice';

type Options = NoticeOptions & { variant?: NoticeVariant };

const logger = makeLogger('notify');

/** The notice components are loaded with the first notice. That fails when offline, hence the plain fallback. */
async function show(key: string, options: Options): Promise<void> {
  try {
    const { NotifyPresenter } = await import('./NotifyPresenter');
    NotifyPresenter.getInstance().showNotification(key, options);
  } catch (failure) {
    logger.error('the notices could not be loaded', failure);
    showPlainNotice(translate.getTranslate(key), options.autoHideDuration);
  }
}

const inVariant = (variant: NoticeVariant) => (key: string, options?: NoticeOptions) =>
  void show(key, { ...options, variant });

/** Shows a notice, given the translation key of its text. */
export const Notify = {
  error: inVariant('error'),
  success: inVariant('success'),
  warning: inVariant('warning'),
  info: inVariant('info'),
};
