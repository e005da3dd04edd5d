import { Broadcast } from '~/kernel/base/Broadcast';
import { notify, UNTIL_CLOSED } from '~/kernel/ports/notify';
import { translate } from '~/i18n/translate';
import { Acl } from '~/access/Acl';
import { ApplicationState } from '~/access/ApplicationState';
import { AppStore } from '~/offline-store/store/AppStore';
import type { Elements } from '~/page-framework/dom/dom';
import { DimmedButtons } from '~/page-framework/widgets/DimmedButtons';
import { AppStoreModeEvents } from '~/vocabulary/events/AppStoreModeEvents';
import { PlanCreateEvents } from '~/vocabulary/events/plans/PlanCreateEvents';
import { UploadPlanClass } from './upload/UploadPlanClass';

const getParentId = () => ApplicationState.getCurrentParentId() ?? '';

/** Creates plans from uploaded files, in the current folder or project. */
export class PlanCreateClass {
  private readonly directive = new UploadPlanClass();
  /** By page id, so that a redrawn page replaces its former button. */
  private readonly buttons = new Map<string, UploadPlanClass>();
  /** The page that takes files at present. */
  private pageName?: string;

  install(): void {
    Broadcast.on(AppStoreModeEvents.onSet, () => this.updateButtons());
  }

  /** The result lists the uploads of all buttons. */
  getUploadDirective(): UploadPlanClass {
    return this.directive;
  }

  canCreatePlan(): boolean {
    return Acl.hasAccessByEntity('plan:create');
  }

  showCantCreatePlan(): void {
    notify('error', 'project.access.no-create');
  }

  /** `onStarted` is for a page that does not list its uploads. */
  initUploadBtn(btn: Elements, name: string, onStarted?: () => void): void {
    if (!btn.length) return;
    DimmedButtons.dimUnless(btn, () => this.canCreatePlan());
    const upload = this.buttons.get(name) ?? new UploadPlanClass();
    this.buttons.set(name, upload);
    upload.defineParams({
      btn,
      name,
      getParentId,
      onStart: (event, data) => {
        this.onStart(event, data);
        if (data.files.length) onStarted?.();
      },
      onDone: () => void Broadcast.trig(PlanCreateEvents.uploadDone),
      onFail: (message, mayHaveArrived) => this.onFail(message, mayHaveArrived),
    });
    this.updateButtons();
  }

  disableUploadBtn(): void {
    this.pageName = undefined;
    this.updateButtons();
  }

  /** While the archive is shown, the buttons stay off. */
  enableUploadBtn(name: string): void {
    this.pageName = name;
    this.updateButtons();
  }

  private updateButtons(): void {
    for (const upload of this.buttons.values()) {
      if (this.pageName && AppStore.isMainMode()) upload.enable(this.pageName);
      else upload.disable();
    }
  }

  private onStart(event: Event, data: { files: File[] }): void {
    if (!this.canCreatePlan()) {
      event.preventDefault();
      data.files = [];
      return this.showCantCreatePlan();
    }
    this.directive.createNewEntry(getParentId(), data.files);
    Broadcast.trig(PlanCreateEvents.uploadStart);
  }

  private onFail(message: string, mayHaveArrived?: boolean): void {
    const text = mayHaveArrived ? message : `${translate.getTranslate('upload.fail')} - ${message}`;
    // A file of a wrong kind is refused while the user is still there.
    notify('error', text, mayHaveArrived === undefined ? {} : UNTIL_CLOSED);
    Broadcast.trig(PlanCreateEvents.uploadFail);
  }
}

export const PlanCreate = new PlanCreateClass();
