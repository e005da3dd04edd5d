import { followEvents, onlyIf } from '~/kernel/base/followEvents';
import { onEvents } from '~/kernel/base/onEvents';
import type { Release } from '~/kernel/base/Release';
import { whileShown } from '~/kernel/base/whileShown';
import { Typing } from '~/kernel/dom/Typing';
import { logFailure } from '~/server/rest/failures/logFailure';
import { RequestUtils } from '~/server/rest/RequestUtils';
import { CurrentUser } from '~/server/session/CurrentUser';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { sameUser } from '~/server/session/sameUser';
import { whenServerAnswers } from '~/server/session/whenServerAnswers';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { FormInstance } from '~/entities/form-instance/FormInstance';
import { DeviceEvents } from '~/vocabulary/events/DeviceEvents';
import { FormInstanceEvents } from '~/vocabulary/events/entities/FormInstanceEvents';
import { HookEvents } from '~/vocabulary/events/entities/HookEvents';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { ShownForm } from '../custom-form/ShownForm';
import type { FieldUpdate } from '../custom-form/updateField';
import { words as listWords } from '../instances/words';
import { FormSession, showScriptFailure } from '../session/FormSession';
import { keepDraft, tellMissing } from '../session/keepDraft';
import { words as formWords } from '../session/words';
import { words } from './words';

/**
 * Two people who type in the same text would mix theirs letter by letter. So texts are saved after this pause, or once
 * no text field has the focus, and whose text replaces another one is told that.
 */
const TYPING_PAUSE_MS = 3000;

/** A checklist that is being filled in: each answer is saved at once, and those given during a save after it. */
export class ChecklistSession {
  private isSaving = false;
  private isTyping = false;
  private readonly session: FormSession<FormInstance>;
  /** Never rejects. */
  private saving?: Promise<void>;
  /** A save or a read has failed, and colleagues may have answered since. */
  private isOutdated = false;
  /** What the user has been told last: the form's rules refuse every further letter with the same words. */
  private refusal?: string;
  private readonly isSameUser = sameUser();
  private isOpen = false;
  private isDeleted = false;
  /** A rule may refuse an answer until there is a photo of it, and the phone may end the app for its camera. */
  private readonly drafting = whileShown(() => {
    // Without a connection, somebody may load the page again, and the answers that could not be sent would go with it.
    window.addEventListener('beforeunload', this.confirmExit);
    const endAsking = () => window.removeEventListener('beforeunload', this.confirmExit);
    return [keepDraft(`form ${this.checklist.id}`, this.session), endAsking];
  });
  /** While the checklist is closed: answers that could not be sent leave when the connection is back. */
  private readonly resending = whileShown(() => [whenServerAnswers(() => this.sendUnsaved())]);

  constructor(
    checklist: FormInstance,
    getForm: () => ShownForm | undefined,
    private readonly onDeleted: () => void,
  ) {
    this.session = new FormSession({ keepsRemovals: true, getForm });
    this.session.receive(checklist, undefined);
  }

  get checklist(): FormInstance {
    return this.session.item!;
  }

  /** The server lacks some of the answers. */
  get hasUnsaved(): boolean {
    return !this.isDeleted && (this.isSaving || this.session.hasChanges);
  }

  /** Shows what others answer meanwhile, until released. */
  follow(): Release {
    const { id } = this.checklist;
    this.resending.onHide();
    this.isOpen = true;
    this.drafting.onShow();
    const reread = () => this.reread();
    const release = followEvents(
      [
        onlyIf(FormInstanceEvents.onUpdated, (updated) => updated.id === id),
        onlyIf(FormInstanceEvents.onRemove, (ids) => id in ids),
        ...Object.values(HookEvents),
        // A browser is not told what it has missed.
        WebsocketEvents.onSocketOpen,
      ],
      reread,
    );
    reread().catch((failure: unknown) => logFailure('an opened checklist could not be read again', failure));
    // The phone may end the app before its user has left his text.
    const endSaving = onEvents(DeviceEvents.pause, () => this.save());
    return () => {
      release();
      endSaving();
      // Answers whose save has failed are tried once more, and the user is told again.
      this.refusal = undefined;
      this.isOpen = false;
      this.save();
      this.endDraft();
      if (this.hasUnsaved && CurrentUser.isLoggedIn()) this.resending.onShow();
    };
  }

  change(data: object, isEdit: boolean, update?: FieldUpdate): void {
    const isDue = isEdit || Boolean(update?.isCompletion);
    this.session.changeData(data, isDue, isDue ? undefined : update);
    if (isDue) void this.saveAfterTyping();
  }

  private async saveAfterTyping(): Promise<void> {
    if (this.isTyping) return;
    this.isTyping = true;
    await Typing.awaitEnd(TYPING_PAUSE_MS);
    this.isTyping = false;
    this.save();
  }

  private save(isLeaving = false): void {
    if (!this.isSaving && this.hasUnsaved) this.saving = this.saveAll(isLeaving);
  }

  private sendUnsaved(): boolean {
    this.save();
    return this.hasUnsaved;
  }

  private async saveAll(isLeaving: boolean): Promise<void> {
    const controller = DomainContextProvider.controllerByType(ObjectType.FORM_INSTANCE);
    const { session } = this;
    let tried: FormInstance | undefined;
    this.setUploadingMode(true);
    do {
      tried = session.item;
      try {
        if (this.isOutdated && !isLeaving) await this.readBeforeSave();
        if (this.isDeleted) break;
        // The read has replaced the item.
        tried = session.item;
        await session.save((checklist) => controller.updateFormInstance(checklist, true));
        this.refusal = undefined;
      } catch (failure) {
        this.isOutdated = true;
        const refusal = String((Object(failure) as { message?: unknown }).message);
        if (refusal !== this.refusal) showScriptFailure(failure, formWords.text('formInstance.updateError'));
        this.refusal = refusal;
      }
      // What was refused is only tried again together with a further answer.
    } while (session.hasChanges && session.item !== tried && !this.isTyping);
    this.setUploadingMode(false);
  }

  /** After a lost connection: whose answers replace those that colleagues have given meanwhile is told so. */
  private async readBeforeSave(): Promise<void> {
    try {
      const found = await this.readLatest();
      if (!found) await this.giveUp();
      else if (this.isSameUser()) this.session.receive(found, undefined);
    } catch (failure) {
      if (RequestUtils.isLostConnectionError(failure)) throw failure;
      logFailure('a checklist could not be read again before its save', failure);
    }
  }

  private setUploadingMode(isOn: boolean): void {
    this.isSaving = isOn;
    this.endDraft();
  }

  private endDraft(): void {
    if (!this.isOpen && !this.hasUnsaved) this.drafting.onHide();
  }

  /** What is read beside a save may lack it, and would show the user his former answers. */
  private async reread(): Promise<void> {
    for (let isRead = false; !isRead;) {
      const { saving } = this;
      await saving;
      const found = await this.readLatest();
      isRead = saving === this.saving;
      if (!found) return this.giveUp();
      if (isRead) this.session.receive(found, undefined);
    }
    // The connection may be back, which an earlier save has lacked.
    void this.saveAfterTyping();
  }

  /**
   * Somebody has deleted the checklist. The user reads what he had typed: nothing can be sent any more. A phone that is
   * offline may only lack it, and keeps what is typed.
   */
  private async giveUp(): Promise<void> {
    if (this.isDeleted || !this.isSameUser() || !OnlineCheck.isAnswering()) return;
    this.isDeleted = true;
    await tellMissing(`form ${this.checklist.id}`, listWords.key('forms.deleted'));
    this.onDeleted();
  }

  private async readLatest(): Promise<FormInstance | undefined> {
    const { id } = this.checklist;
    try {
      const found = await DomainContextProvider.queryByType(ObjectType.FORM_INSTANCE).getLatestFormInstance(id, true);
      this.isOutdated = false;
      return found;
    } catch (failure) {
      this.isOutdated = true;
      throw failure;
    }
  }

  private readonly confirmExit = (event: BeforeUnloadEvent): string | undefined => {
    if (!this.hasUnsaved || !this.isSameUser()) return undefined;
    // The user may not have left his text yet.
    this.save(true);
    event.preventDefault();
    return (event.returnValue = words.text('updatingAlert'));
  };
}
