import { actionBound, computed, makeObservable, observableRef } from 'mobx';
import { closeSnackbar } from 'notistack';
import { flushSync } from 'react-dom';
import { translate } from '~/i18n/translate';
import type { NoticeOptions, NoticeVariant } from '~/kernel/ports/notify';
import { renderRoot } from '../root/renderRoot';
import type { Notice, OpenNotice } from './Notice';
import { NotifyProvider } from './NotifyProvider';
import { richText } from './richText';

const PLACE = { vertical: 'bottom', horizontal: 'center' } as const;

/** Owns the one area of notices. */
export class NotifyPresenter {
  private static instance?: NotifyPresenter;
  readonly open = new Set<OpenNotice>();
  private current: Notice = {};

  constructor(private readonly area?: HTMLElement) {
    makeObservable<this, 'current'>(this, {
      current: observableRef,
      notification: computed,
      showNotification: actionBound,
    });
  }

  static getInstance(): NotifyPresenter {
    return (NotifyPresenter.instance ??= NotifyPresenter.make());
  }

  get notification(): Notice {
    return { ...this.current };
  }

  /** Takes a translation key or a literal text. */
  showNotification(key: string, options?: NoticeOptions & { variant?: NoticeVariant }): void {
    // An open dialog hides all other elements of the body from screen readers.
    this.area?.removeAttribute('aria-hidden');
    this.current = { message: richText(translate.getTranslate(key)), options: { anchorOrigin: PLACE, ...options } };
  }

  /** Closes the notices about one thing, or all. */
  close(about?: string): void {
    const closed = [...this.open].filter((notice) => about === undefined || notice.about === about);
    // One that waits for its turn gets no `onClose`.
    for (const notice of closed) this.open.delete(notice);
    // Without an id, all would close.
    for (const { id } of closed) if (id !== undefined) closeSnackbar(id);
  }

  private static make(): NotifyPresenter {
    const area = document.body.appendChild(document.createElement('div'));
    const presenter = new NotifyPresenter(area);
    flushSync(() => renderRoot(area, <NotifyProvider presenter={presenter} />, () => {}));
    return presenter;
  }
}
