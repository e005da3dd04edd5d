import { makeLogger } from '~/kernel/base/makeLogger';
import type { NoticeOptions, NoticeVariant } from '~/kernel/ports/notify';
import { translate } from '~/i18n/translate';
import { hidePlainNotice, showPlainNotice } from './showPlainNotice';

type Options = NoticeOptions & { variant?: NoticeVariant };

const logger = makeLogger('notify');

const load = async () => (await import('./NotifyPresenter')).NotifyPresenter.getInstance();
let loading: ReturnType<typeof load> | undefined;

/** The notice components are loaded with the first notice. That fails when offline, hence the plain fallback. */
async function show(key: string, options: Options): Promise<void> {
  try {
    // Each waits for the former: imports that are under way at the same time may end in any order.
    loading = loading?.catch(load) ?? load();
    (await loading).showNotification(key, options);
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

  /** Closes the notices that were raised with this `about`, or all: what they say no longer holds. */
  close(about?: string): void {
    // A notice that is still loading is shown first, and then closed.
    loading?.then((presenter) => presenter.close(about), hidePlainNotice);
  },
};
