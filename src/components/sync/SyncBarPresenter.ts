import { makeObservable, observable, reaction, runInAction } from 'mobx';
import type { SyncBarKind, SyncProgressChecker } from '~/data/sync/SyncProgressChecker';
import { StatusBarWrapper } from '~/kernel/device/StatusBarWrapper';
import { AppColors } from '../theme/colors/AppColors';
import { syncBarParams } from './syncBarParams';

/** A bar that changed in place would be overlooked. */
const GAP_MS = 500;

/** Makes room for the bar on the older pages, and lets it vanish for a moment at each change. */
export class SyncBarPresenter {
  shown: SyncBarKind | undefined = undefined;
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor(
    readonly checker: SyncProgressChecker,
    private readonly statusBar = new StatusBarWrapper(),
  ) {
    makeObservable(this, { shown: observable });
    reaction(
      () => checker.bar,
      (kind) => this.change(kind),
      { fireImmediately: true },
    );
  }

  private change(kind: SyncBarKind | undefined): void {
    const show = (next: SyncBarKind | undefined) => runInAction(() => (this.shown = next));
    clearTimeout(this.timer);
    show(undefined);
    if (kind) this.timer = setTimeout(() => show(kind), GAP_MS);
    document.body.classList.toggle('show-header-sync', Boolean(kind));
    this.statusBar.setColorByHexString(kind ? syncBarParams[kind].color : AppColors.STATUS_BAR);
  }
}
