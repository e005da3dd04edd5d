import { action, computed, makeObservable, observable, observableRef, runInAction } from 'mobx';
import { type FollowedEvent, followEvents, onlyIf } from '~/kernel/base/followEvents';
import { onEvents } from '~/kernel/base/onEvents';
import type { Release } from '~/kernel/base/Release';
import { notify } from '~/kernel/ports/notify';
import { latestOnly } from '~/kernel/values/latestOnly';
import { translate } from '~/i18n/translate';
import { logFailure } from '~/server/rest/failures/logFailure';
import type { User } from '~/entities/user/User';
import { UserUtils } from '~/entities/user/UserUtils';
import type { EditedDialog } from '~/components/dialogs/confirm/useGuardedClose';
import { FormEvents } from '~/vocabulary/events/entities/FormEvents';
import { HookEvents } from '~/vocabulary/events/entities/HookEvents';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import type { FieldUpdate } from '../custom-form/updateField';
import { FormSession, showScriptFailure } from '../session/FormSession';
import { tellMissing } from '../session/keepDraft';
import type { ScriptedItem } from '../session/ScriptedItem';
import { FormDialogPresenter } from './FormDialogPresenter';
import { readForm } from './readForm';

export interface Opening {
  id: string;
  onClose?: () => void;
}

interface StoredItem extends ScriptedItem {
  formId?: string;
  owner?: string;
}

/** The state of a dialog that shows a stored item with its form. Others may change the item meanwhile. */
export abstract class FormEditPresenter<Item extends StoredItem>
  extends FormDialogPresenter<Item, Opening>
  implements EditedDialog
{
  isButtonLoading = false;
  /** The last save has succeeded. The button resets this after a while. */
  isChangesSaved = false;
  /** The users whom `getUserIds` names, as far as they could be read. */
  users: readonly User[] = [];
  /** All saves so far. What is read beside one may lack it, and would show the former values. Never rejects. */
  saving?: Promise<unknown>;
  private readonly saves = latestOnly();
  /** Counts the events that the item may have changed with, and those that the screen shows. */
  private news = { heard: 0, shown: 0 };

  constructor() {
    super();
    makeObservable(this, {
      isButtonLoading: observable,
      isChangesSaved: observable,
      users: observableRef,
      owner: computed,
      setIsChangesSaved: action,
    });
  }

  get owner(): User | undefined {
    return this.users.find(({ id }) => id === this.item?.owner);
  }

  onChangeData = (data: object, isEdit?: boolean, update?: FieldUpdate): void =>
    this.session.changeData(data, isEdit, update);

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

  /** `missing` is a key: the item is gone. `updateError` is for a failure that does not speak for itself. */
  protected abstract getTexts(): { missing: string; updateError: string };

  protected override follow(): Release[] {
    const events = [
      ...this.getEvents(),
      ...Object.values(HookEvents),
      // A browser is not told what it has missed.
      WebsocketEvents.onSocketOpen,
      onlyIf(FormEvents.onUpdated, ({ id }) => id === this.item?.formId),
    ];
    const count =
      (event: FollowedEvent): FollowedEvent =>
      (onChange) => {
        const listen = () => {
          this.news.heard++;
          onChange();
        };
        return typeof event === 'function' ? event(listen) : onEvents(event, listen);
      };
    return [followEvents(events.map(count), () => this.reread())];
  }

  protected reset(): void {
    this.users = [];
    this.isButtonLoading = this.isChangesSaved = false;
  }

  protected isSame(wanted: Opening, current: Opening): boolean {
    return wanted.id === current.id;
  }

  protected getOpeningError(): string {
    return translate.getTranslate('loading.error');
  }

  protected getUserIds(item: Item): readonly (string | undefined)[] {
    return [item.owner];
  }

  protected getDraftId({ id }: Opening): string {
    return `form ${id}`;
  }

  protected isIdOf(id: string): boolean {
    return id === this.opening?.id;
  }

  /** Returns false if the answer was no longer wanted. */
  protected async read({ id }: Opening, isWanted: () => boolean): Promise<boolean> {
    const { heard } = this.news;
    const item = await this.readItem(id);
    const form = item && (await readForm(item.formId));
    if (!isWanted()) return false;
    if (item) {
      this.session.receive(item, form);
      this.news.shown = heard;
      void this.readUsers(item);
    } else if (this.isOpen) this.onMissing();
    return true;
  }

  /** What the user has typed stays on the screen, so that he can copy it. */
  protected override onMissing(): void {
    const { missing } = this.getTexts();
    if (this.isOpen) notify('info', missing);
    else void tellMissing(this.getDraftId(this.opening!), missing);
    if (!this.hasChanges) this.onClose();
  }

  private async save(): Promise<boolean> {
    const { session, saving, opening } = this;
    // Measured against the stored item, a value that is set back while it is being saved would be no change.
    await saving;
    if (opening && this.news.heard > this.news.shown) await this.readBeforeSave(opening);
    try {
      await session.save((item, base) => this.store(item, base));
      return true;
    } catch (failure) {
      showScriptFailure(failure, this.getTexts().updateError);
      return false;
    }
  }

  /** The form's rules work out totals from the rows on the screen, which may lack those of colleagues. */
  private async readBeforeSave(opening: Opening): Promise<void> {
    try {
      await this.read(opening, () => opening === this.opening);
    } catch (failure) {
      logFailure('a form could not be read again before its save', failure);
    }
  }

  private async reread(): Promise<void> {
    const { opening } = this;
    const isOpen = () => Boolean(opening) && opening === this.opening;
    for (let isRead = false; !isRead && isOpen();) {
      await Promise.all([this.loading, this.saving]);
      const { saving } = this;
      if (isOpen()) isRead = await this.read(opening!, () => isOpen() && saving === this.saving);
    }
  }

  private async readUsers(item: Item): Promise<void> {
    const { session } = this;
    try {
      const ids = new Set(this.getUserIds(item).filter((id) => id !== undefined));
      const users = await UserUtils.getUsersByIds([...ids], { includeArchived: true });
      if (session === this.session) runInAction(() => (this.users = users));
    } catch (failure) {
      logFailure('the users of a form could not be read', failure);
    }
  }
}
