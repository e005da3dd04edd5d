import { action, computed, makeObservable, observable, observableRef, runInAction } from 'mobx';
import { followEvents, onlyIf } from '~/kernel/base/followEvents';
import { onEvents } from '~/kernel/base/onEvents';
import { whileShown } from '~/kernel/base/whileShown';
import { notify } from '~/kernel/ports/notify';
import { latestOnly } from '~/kernel/values/latestOnly';
import { translate } from '~/i18n/translate';
import { logFailure } from '~/server/rest/logFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { FormInstance } from '~/entities/form-instance/FormInstance';
import type { User } from '~/entities/user/User';
import { UserUtils } from '~/entities/user/UserUtils';
import type { MountedDialog } from '~/components/root/mountInBody';
import { FormEvents } from '~/vocabulary/events/FormEvents';
import { FormInstanceEvents } from '~/vocabulary/events/FormInstanceEvents';
import { HookEvents } from '~/vocabulary/events/HookEvents';
import { NavigationEvents } from '~/vocabulary/events/NavigationEvents';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { ShownForm } from '../custom-form/ShownForm';
import { FormSession, showScriptFailure } from '../session/FormSession';
import { words } from '../session/words';
import { readForm } from './readForm';
import { words as listWords } from './words';

interface Opening {
  id: string;
  onClose?: () => void;
}

const instances = () => DomainContextProvider.queryByType(ObjectType.FORM_INSTANCE);

/** The dialog that shows a filled form and saves what the user changes in it, while others may change it too. */
export class FormInstanceDialogPresenter {
  isOpen = false;
  isButtonLoading = false;
  /** The last save has succeeded. The button resets this after a while. */
  isChangesSaved = false;
  owner?: User;
  /** All saves so far. What is read beside one may lack it, and would show the user his former values. Never rejects. */
  saving?: Promise<unknown>;
  private session = new FormSession<FormInstance>();
  private opening?: Opening;
  /** The opening. An event that arrives meanwhile has to be looked at when the dialog is open. */
  private loading?: Promise<void>;
  private readonly openings = latestOnly();
  private readonly saves = latestOnly();
  private readonly showing = whileShown(() => [
    followEvents(
      [
        onlyIf(FormInstanceEvents.onUpdated, ({ id }) => id === this.opening?.id),
        onlyIf(FormInstanceEvents.onRemove, (ids) => Boolean(this.opening && this.opening.id in ids)),
        ...Object.values(HookEvents),
        // A browser is not told what it has missed.
        WebsocketEvents.onSocketOpen,
        onlyIf(FormEvents.onUpdated, ({ id }) => id === this.formInstance?.formId),
      ],
      () => this.reread(),
    ),
    // The view asks before it leaves an open dialog; one that is still loading must not appear over the next page.
    onEvents(NavigationEvents.onChanged, () => this.isOpen || this.onClose()),
    () => this.end(),
  ]);
  private dialog?: MountedDialog;

  constructor() {
    makeObservable<this, 'session' | 'opening' | 'begin' | 'end'>(this, {
      isOpen: observable,
      isButtonLoading: observable,
      isChangesSaved: observable,
      owner: observableRef,
      session: observableRef,
      opening: observableRef,
      isOpening: computed,
      formInstance: computed,
      form: computed,
      hasChanges: computed,
      setIsChangesSaved: action,
      begin: action,
      end: action,
    });
  }

  /** The user waits for the dialog. */
  get isOpening(): boolean {
    return Boolean(this.opening) && !this.isOpen;
  }

  get formInstance(): FormInstance | undefined {
    return this.session.item;
  }

  get form(): ShownForm | undefined {
    return this.session.form;
  }

  get hasChanges(): boolean {
    return this.session.hasChanges;
  }

  /**
   * Resolves when the dialog is shown. `onClose` is also called when there is no such instance or it cannot be read: the caller
   * may have prepared his page for the dialog.
   */
  async showModal(opening: Opening): Promise<void> {
    // An impatient second tap would only start the reading again.
    if (opening.id === this.opening?.id) return;
    this.onClose();
    this.begin(opening);
    await (this.loading = this.load(opening.id));
  }

  /** Closes without asking. */
  onClose = (): void => this.showing.onHide();

  onChangeData = (data: object, isEdit?: boolean): void => this.session.changeData(data, isEdit);

  onClickSaveChanges = async (): Promise<void> => {
    const { session } = this;
    const isNewest = this.saves.next();
    runInAction(() => (this.isButtonLoading = true));
    const saving = this.save();
    this.saving = Promise.all([this.saving, saving]);
    const isSaved = await saving;
    if (session !== this.session || !isNewest()) return;
    runInAction(() => {
      this.isButtonLoading = false;
      this.isChangesSaved = isSaved;
    });
  };

  setIsChangesSaved = (isSaved: boolean): void => {
    this.isChangesSaved = isSaved;
  };

  private async load(id: string): Promise<void> {
    const isCurrent = this.openings.next();
    try {
      await awaitStartContexts();
      await this.read(id, isCurrent);
      const { drawFormInstanceDialog } = await import('./drawDialogs');
      if (!isCurrent()) return;
      if (!this.formInstance) return this.onMissing();
      runInAction(() => (this.isOpen = true));
      this.dialog = drawFormInstanceDialog(this);
    } catch (failure) {
      if (!isCurrent()) return;
      showScriptFailure(failure, translate.getTranslate('loading.error'));
      this.onClose();
    }
  }

  private async save(): Promise<boolean> {
    const controller = DomainContextProvider.controllerByType(ObjectType.FORM_INSTANCE);
    try {
      await this.session.save((instance) => controller.updateFormInstance(instance, true));
      return true;
    } catch (failure) {
      showScriptFailure(failure, words.text('formInstance.updateError'));
      return false;
    }
  }

  private async reread(): Promise<void> {
    const { opening } = this;
    const isOpen = () => Boolean(opening) && opening === this.opening;
    for (let isRead = false; !isRead && isOpen();) {
      await Promise.all([this.loading, this.saving]);
      const { saving } = this;
      if (isOpen()) isRead = await this.read(opening!.id, () => isOpen() && saving === this.saving);
    }
  }

  /** Returns false if the answer was no longer wanted. */
  private async read(id: string, isWanted: () => boolean): Promise<boolean> {
    const instance = await instances().getLatestFormInstance(id, true);
    const form = instance && (await readForm(instance.formId));
    if (!isWanted()) return false;
    if (instance) {
      this.session.receive(instance, form);
      void this.readOwner(instance.owner);
    } else if (this.isOpen) this.onMissing();
    return true;
  }

  /** What the user has typed stays on the screen, so that he can copy it. */
  private onMissing(): void {
    notify('info', listWords.key('forms.deleted'));
    if (!this.hasChanges) this.onClose();
  }

  private async readOwner(id: string | undefined): Promise<void> {
    try {
      const [owner] = id ? await UserUtils.getUsersByIds([id]) : [];
      if (id === this.formInstance?.owner) runInAction(() => (this.owner = owner));
    } catch (failure) {
      logFailure('the owner of a form could not be read', failure);
    }
  }

  private begin(opening: Opening): void {
    this.opening = opening;
    this.session = new FormSession<FormInstance>();
    this.owner = undefined;
    this.isButtonLoading = this.isChangesSaved = false;
    this.dialog?.remove();
    this.showing.onShow();
  }

  /** The session keeps what it shows while the dialog fades out. */
  private end(): void {
    this.openings.drop();
    this.isOpen = false;
    this.dialog?.removeLater();
    const { opening } = this;
    this.opening = undefined;
    opening?.onClose?.();
  }
}
