import type { Release } from '~/kernel/base/Release';
import { onEvents } from '~/kernel/base/onEvents';
import { PageInstanceStorage } from '~/page-framework/pages/PageInstanceStorage';
import { addressOf } from '~/page-framework/router/addressOf';
import { Route } from '~/page-framework/router/Route';
import { RouteEvents } from '~/vocabulary/events/pages/RouteEvents';
import type { IssueDialogViewModel } from './IssueDialogViewModel';

interface Visit {
  /** The address under the task dialog. */
  from: string;
  /** The editor showed the same address below the dialog, so no change of the address leads back. */
  isSameAddress: boolean;
  readonly showTask: () => void;
}

const EDITOR = addressOf('editor');

/**
 * The visits to the plan editor that began in the task dialog. A pin's card opens the dialog over the editor, from
 * where the next visit may begin. Closing the editor goes back by one; leaving it for another page ends them all.
 */
class PlanVisitsClass {
  private visits: Visit[] = [];
  private stopFollowing: Release = () => {};

  /**
   * Hides the dialog while the editor is open. It returns with the address below it, whichever way the user goes back.
   */
  open(dialog: IssueDialogViewModel, address: string): void {
    const editor = PageInstanceStorage.requirePage('editor');
    const isEditorBelow = editor.shown;
    const visit: Visit = { from: Route.location(), isSameAddress: false, showTask: dialog.remember() };
    this.visits.push(visit);
    dialog.hide();
    Route.pushState(address);
    visit.isSameAddress = Route.location() === visit.from;
    // A page that is shown already is not switched to.
    if (isEditorBelow) editor.onSwitchEnd(true);
    editor.setOnClose(() => this.goBack());
    this.stopFollowing();
    this.stopFollowing = onEvents(RouteEvents.changed, (next) => this.follow(dialog, next));
  }

  private goBack(): void {
    const visit = this.visits.at(-1)!;
    this.keep(this.visits.length - 1);
    Route.pushState(visit.from);
    visit.showTask();
  }

  private follow(dialog: IssueDialogViewModel, next: string): void {
    const last = this.visits.findLastIndex(({ isSameAddress }) => !isSameAddress);
    const visit = this.visits[last];
    if (next === visit?.from) {
      this.keep(last);
      visit.showTask();
    } else if (!next.startsWith(EDITOR)) {
      this.keep(0);
      // A link to the task has opened it again already.
      if (!dialog.isOpen) dialog.dismiss();
    }
  }

  private keep(count: number): void {
    this.visits.length = count;
    if (count) return;
    this.stopFollowing();
    PageInstanceStorage.requirePage('editor').setOnClose();
  }
}

export const PlanVisits = new PlanVisitsClass();
