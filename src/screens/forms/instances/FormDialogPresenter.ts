import { action, computed, makeObservable, observable, observableRef, runInAction } from 'mobx';
import { onEvents } from '~/kernel/base/onEvents';
import type { Release } from '~/kernel/base/Release';
import { whileShown } from '~/kernel/base/whileShown';
import { latestOnly } from '~/kernel/values/latestOnly';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import { Route } from '~/page-framework/router/Route';
import type { MountedDialog } from '~/components/root/mountInBody';
import { NavigationEvents } from '~/vocabulary/events/pages/NavigationEvents';
import type { FoundForm, ShownForm } from '../custom-form/ShownForm';
import { type FormSession, showScriptFailure } from '../session/FormSession';
import { keepDraft } from '../session/keepDraft';
import type { ScriptedItem } from '../session/ScriptedItem';

interface Closable {
  onClose?: () => void;
}

/** The state of a dialog that shows an item with its form. It appears when both are read, and goes with its page. */
export abstract class FormDialogPresenter<Item extends ScriptedItem, Opening extends Closable> {
  isOpen = false;
  protected session = this.makeSession();
  protected opening?: Opening;
  /** The opening. An event that arrives meanwhile has to be looked at when the dialog is open. */
  protected loading?: Promise<void>;
  private readonly openings = latestOnly();
  private readonly showing = whileShown(() => [
    ...this.follow(),
    // The view asks before it leaves an open dialog; one that is still loading must not appear over the next page.
    onEvents(NavigationEvents.onChanged, () => this.isOpen || this.onClose()),
    // Until the dialog is drawn and answers for itself, a step back gives up the opening.
    Route.closeOnBack(() => this.onClose()),
    () => this.end(),
  ]);
  private dialog?: MountedDialog;
  private endDraft: Release = () => {};

  constructor() {
    makeObservable<this, 'session' | 'opening' | 'begin' | 'end'>(this, {
      isOpen: observable,
      session: observableRef,
      opening: observableRef,
      isOpening: computed,
      item: computed,
      form: computed,
      hasChanges: computed,
      begin: action,
      end: action,
    });
  }

  /** The user waits for the dialog. */
  get isOpening(): boolean {
    return Boolean(this.opening) && !this.isOpen;
  }

  /** The item with what the user has filled in. */
  get item(): Item | undefined {
    return this.session.item;
  }

  get form(): ShownForm | undefined {
    return this.session.form;
  }

  get found(): FoundForm | undefined {
    return this.session.found;
  }

  get hasChanges(): boolean {
    return this.session.hasChanges;
  }

  /**
   * Resolves when the dialog is shown. If it cannot be, the user is told and `onClose` is called: the caller may have
   * prepared his page for the dialog.
   */
  async showModal(opening: Opening): Promise<void> {
    // An impatient second tap would only start the reading again.
    if (this.opening && this.isSame(opening, this.opening)) return;
    this.onClose();
    this.begin(opening);
    await (this.loading = this.load(opening));
  }

  /** Closes without asking. */
  onClose = (): void => this.showing.onHide();

  /** A dialog that is still loading would appear over the one that the user has chosen meanwhile. */
  dropOpening(): void {
    if (this.isOpening) this.onClose();
  }

  protected abstract makeSession(): FormSession<Item>;

  /** Under which the phone keeps what is being filled in. */
  protected abstract getDraftId(opening: Opening): string;

  /** Reads the item and its form into the session, unless `isCurrent` has become false. */
  protected abstract read(opening: Opening, isCurrent: () => boolean): Promise<unknown>;

  /** Loads the drawing code, which needs no dialog before. */
  protected abstract loadDialog(): Promise<() => MountedDialog>;

  /** For a failed opening that does not speak for itself. */
  protected abstract getOpeningError(): string;

  protected abstract isSame(wanted: Opening, current: Opening): boolean;

  /** Called for each opening, before anything is read. */
  protected abstract reset(): void;

  /** What to subscribe to while the dialog is open or opening. */
  protected follow(): Release[] {
    return [];
  }

  /** Nothing has been found to show. */
  protected onMissing(): void {
    this.onClose();
  }

  private async load(opening: Opening): Promise<void> {
    const isCurrent = this.openings.next();
    try {
      await awaitStartContexts();
      await this.read(opening, isCurrent);
      const draw = await this.loadDialog();
      if (!isCurrent()) return;
      if (!this.item) return this.onMissing();
      this.endDraft = keepDraft(this.getDraftId(opening), this.session);
      runInAction(() => (this.isOpen = true));
      this.dialog = draw();
    } catch (failure) {
      if (!isCurrent()) return;
      showScriptFailure(failure, this.getOpeningError());
      this.onClose();
    }
  }

  private begin(opening: Opening): void {
    this.opening = opening;
    this.session = this.makeSession();
    this.reset();
    this.dialog?.remove();
    this.showing.onShow();
  }

  /** The session keeps what it shows while the dialog fades out. */
  private end(): void {
    this.openings.drop();
    this.endDraft();
    this.endDraft = () => {};
    this.isOpen = false;
    this.dialog?.removeLater();
    const { opening } = this;
    this.opening = undefined;
    opening?.onClose?.();
  }
}
