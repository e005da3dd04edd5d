import { action, computed, makeObservable, observable, observableRef, runInAction } from 'mobx';
import { type FollowedEvent, followEvents, onlyIf } from '~/kernel/base/followEvents';
import { onEvents } from '~/kernel/base/onEvents';
import { whileShown } from '~/kernel/base/whileShown';
import { notify } from '~/kernel/ports/notify';
import { latestOnly } from '~/kernel/values/latestOnly';
import { translate } from '~/i18n/translate';
import { logFailure } from '~/server/rest/logFailure';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { User } from '~/entities/user/User';
import { UserUtils } from '~/entities/user/UserUtils';
import type { EditedDialog } from '~/components/dialogs/useGuardedClose';
import type { MountedDialog } from '~/components/root/mountInBody';
import { FormEvents } from '~/vocabulary/events/FormEvents';
import { HookEvents } from '~/vocabulary/events/HookEvents';
import { NavigationEvents } from '~/vocabulary/events/NavigationEvents';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import type { ShownForm } from '../custom-form/ShownForm';
import { FormSession, showScriptFailure } from '../session/FormSession';
import type { ScriptedItem } from '../session/ScriptedItem';
import { readForm } from './readForm';

export interface Opening {
  id: string;
  onClose?: () => void;
}

interface StoredItem extends ScriptedItem {
  formId?: string;
  owner?: string;
}

/** The state of a dialog that shows a stored item with its form and saves what the user changes, while others may change it too. */
export abstract class FormEditPresenter<Item extends StoredItem> implements EditedDialog {
  isOpen = false;
  isButtonLoading = false;
  /** The last save has succeeded. The button resets this after a while. */
  isChangesSaved = false;
  /** Those of `getUserIds` that could be read. */
  users: readonly User[] = [];
  /** All saves so far. What is read beside one may lack it, and would show the user his former values. Never rejects. */
  saving?: Promise<unknown>;
  protected session = this.makeSession();
  private opening?: Opening;
  /** The opening. An event that arrives meanwhile has to be looked at when the dialog is open. */
  private loading?: Promise<void>;
  private readonly openings = latestOnly();
  private readonly saves = latestOnly();
  private readonly showing = whileShown(() => [
    followEvents(
      [
        ...this.getEvents(),
        ...Object.values(HookEvents),
        // A browser is not told what it has missed.
        WebsocketEvents.onSocketOpen,
        onlyIf(FormEvents.onUpdated, ({ id }) => id === this.item?.formId),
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
      users: observableRef,
      session: observableRef,
      opening: observableRef,
      isOpening: computed,
      item: computed,
      form: computed,
      hasChanges: computed,
      owner: computed,
      setIsChangesSaved: action,
      begin: action,
      end: action,
    });
  }

  /** The user waits for the dialog. */
  get isOpening(): boolean {
    return Boolean(this.opening) && !this.isOpen;
  }

  /** With the user's edits. */
  get item(): Item | undefined {
    return this.session.item;
  }

  get form(): ShownForm | undefined {
    return this.session.form;
  }

  get hasChanges(): boolean {
    return this.session.hasChanges;
  }

  get owner(): User | undefined {
    return this.users.find(({ id }) => id === this.item?.owner);
  }

  /**
   * Resolves when the dialog is shown. `onClose` is also called when there is no such item or it cannot be read: the caller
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

  protected makeSession(): FormSession<Item> {
    return new FormSession<Item>();
  }

  /** What else may have changed the item of this id. */
  protected abstract getEvents(): readonly FollowedEvent[];

  /** Returns undefined if there is no such item. */
  protected abstract readItem(id: string): Promise<Item | undefined>;

  /** Resolves with the item as it was sent. `base` is the item without the user's edits. */
  protected abstract store(item: Item, base: Item): Promise<Item>;

  /** Loads the drawing code, which needs no dialog before. */
  protected abstract loadDialog(): Promise<() => MountedDialog>;

  /** `missing` is a key: there is no such item any more. `updateError` is for a failure that does not speak for itself. */
  protected abstract getTexts(): { missing: string; updateError: string };

  protected getUserIds(item: Item): readonly (string | undefined)[] {
    return [item.owner];
  }

  protected isIdOf(id: string): boolean {
    return id === this.opening?.id;
  }

  private async load(id: string): Promise<void> {
    const isCurrent = this.openings.next();
    try {
      await awaitStartContexts();
      await this.read(id, isCurrent);
      const draw = await this.loadDialog();
      if (!isCurrent()) return;
      if (!this.item) return this.onMissing();
      runInAction(() => (this.isOpen = true));
      this.dialog = draw();
    } catch (failure) {
      if (!isCurrent()) return;
      showScriptFailure(failure, translate.getTranslate('loading.error'));
      this.onClose();
    }
  }

  private async save(): Promise<boolean> {
    try {
      await this.session.save((item, base) => this.store(item, base));
      return true;
    } catch (failure) {
      showScriptFailure(failure, this.getTexts().updateError);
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
    const item = await this.readItem(id);
    const form = item && (await readForm(item.formId));
    if (!isWanted()) return false;
    if (item) {
      this.session.receive(item, form);
      void this.readUsers(item);
    } else if (this.isOpen) this.onMissing();
    return true;
  }

  /** What the user has typed stays on the screen, so that he can copy it. */
  private onMissing(): void {
    notify('info', this.getTexts().missing);
    if (!this.hasChanges) this.onClose();
  }

  private async readUsers(item: Item): Promise<void> {
    const { session } = this;
    try {
      const ids = new Set(this.getUserIds(item).filter((id) => id !== undefined));
      const users = await UserUtils.getUsersByIds([...ids]);
      if (session === this.session) runInAction(() => (this.users = users));
    } catch (failure) {
      logFailure('the users of a form could not be read', failure);
    }
  }

  private begin(opening: Opening): void {
    this.opening = opening;
    this.session = this.makeSession();
    this.users = [];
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
