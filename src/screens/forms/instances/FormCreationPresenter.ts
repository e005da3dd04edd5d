import { action, computed, makeObservable, observable, observableRef, runInAction } from 'mobx';
import { onEvents } from '~/kernel/base/onEvents';
import { whileShown } from '~/kernel/base/whileShown';
import { latestOnly } from '~/kernel/values/latestOnly';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { MountedDialog } from '~/components/root/mountInBody';
import { NavigationEvents } from '~/vocabulary/events/NavigationEvents';
import type { ShownForm } from '../custom-form/ShownForm';
import { FormSession, showScriptFailure } from '../session/FormSession';
import type { ScriptedItem } from '../session/ScriptedItem';

interface Creation<Created> {
  onClose?: () => void;
  onCreate?: (created: Created) => void;
}

/** The state of a dialog in which the user fills in the form of a new item and saves it. */
export abstract class FormCreationPresenter<
  Item extends ScriptedItem,
  Wanted extends Creation<Created>,
  Created = Item,
> {
  isOpen = false;
  /** The form has loaded. */
  isShowSaveButton = false;
  isSaving = false;
  private session = new FormSession<Item>({ isCreation: true });
  private creation?: Wanted;
  private readonly openings = latestOnly();
  private readonly showing = whileShown(() => [
    // It must not appear over the next page.
    onEvents(NavigationEvents.onChanged, () => this.isOpen || this.onClose()),
    () => this.end(),
  ]);
  private dialog?: MountedDialog;

  constructor() {
    makeObservable<this, 'session' | 'creation' | 'begin' | 'end'>(this, {
      isOpen: observable,
      isShowSaveButton: observable,
      isSaving: observable,
      session: observableRef,
      creation: observableRef,
      isOpening: computed,
      item: computed,
      form: computed,
      setIsShowSaveButton: action,
      begin: action,
      end: action,
    });
  }

  /** The user waits for the dialog. */
  get isOpening(): boolean {
    return Boolean(this.creation) && !this.isOpen;
  }

  /** The new item with what the user has filled in. */
  get item(): Item | undefined {
    return this.session.item;
  }

  get form(): ShownForm | undefined {
    return this.session.form;
  }

  /** The user has filled something in. */
  get hasChanges(): boolean {
    return this.session.hasChanges;
  }

  /** Resolves when the dialog is shown. If it cannot be, the user is told and `onClose` is called. */
  async showModal(creation: Wanted): Promise<void> {
    // An impatient second tap would only start the reading again.
    if (this.creation && this.isSame(creation, this.creation)) return;
    this.onClose();
    this.begin(creation);
    const isCurrent = this.openings.next();
    try {
      await awaitStartContexts();
      const [item, form] = await this.prepare(creation);
      const dialogs = await this.loadDialog();
      if (!isCurrent()) return;
      this.session.receive(item, form);
      runInAction(() => (this.isOpen = true));
      this.dialog = dialogs();
    } catch (failure) {
      if (!isCurrent()) return;
      showScriptFailure(failure, this.getFailureText());
      this.onClose();
    }
  }

  onClose = (): void => this.showing.onHide();

  onChangeFormData = (data: object, isEdit?: boolean): void => this.session.changeData(data, isEdit);

  /** A second press while the first is under way does nothing. */
  onClickCreate = async (): Promise<void> => {
    if (this.isSaving || !this.isOpen) return;
    const { session, creation } = this;
    runInAction(() => (this.isSaving = true));
    const created = await this.tryStore();
    if (session !== this.session) return;
    runInAction(() => (this.isSaving = false));
    if (!created) return;
    creation?.onCreate?.(created);
    this.onClose();
  };

  setIsShowSaveButton = (isShown: boolean): void => {
    this.isShowSaveButton = isShown;
  };

  /** Makes the new item and reads its form. */
  protected abstract prepare(creation: Wanted): Promise<[item: Item, form: ShownForm]>;

  protected abstract store(item: Item): Promise<Created>;

  /** Loads the drawing code, which needs no dialog before. */
  protected abstract loadDialog(): Promise<() => MountedDialog>;

  /** For a failure that does not speak for itself. */
  protected abstract getFailureText(): string;

  protected isSame(_wanted: Wanted, _current: Wanted): boolean {
    return true;
  }

  private async tryStore(): Promise<Created | undefined> {
    try {
      return this.item && (await this.store(this.item.clone()));
    } catch (failure) {
      showScriptFailure(failure, this.getFailureText());
      return undefined;
    }
  }

  private begin(creation: Wanted): void {
    this.creation = creation;
    this.session = new FormSession<Item>({ isCreation: true });
    this.isShowSaveButton = this.isSaving = false;
    this.dialog?.remove();
    this.showing.onShow();
  }

  /** The session keeps its form while the dialog fades out. */
  private end(): void {
    this.openings.drop();
    this.isOpen = false;
    this.dialog?.removeLater();
    this.creation?.onClose?.();
    this.creation = undefined;
  }
}
