import { translate } from '~/i18n/translate';
import type { Elements } from '~/page-framework/dom/dom';
import { onTap } from '~/page-framework/dom/onTap';
import { BasePopupPageClass } from '~/page-framework/pages/BasePopupPageClass';
import { type ModalPage, ModalPageHelper } from '~/page-framework/pages/ModalPageHelper';
import { PageDialogs } from '~/page-framework/pages/PageDialogs';
import type { NameRequest } from '~/page-framework/project/askName';
import { Route } from '~/page-framework/router/Route';
import { confirmDiscard } from '~/components/dialogs/confirm/confirmDiscard';

const ID = 'new-item-name-popup';

/** Asks for a short text: the name of a new project, work or folder, or what to write on a plan. */
export class NewItemNamePopupPageClass extends BasePopupPageClass {
  private readonly modal: ModalPage<this> = ModalPageHelper(this, { onLeave: () => void this.leave() });
  /** Cleared when the name is submitted. */
  private request?: NameRequest;
  private stopAwaitingBack = () => {};
  private leavePageDialogs = () => {};

  constructor() {
    super({
      id: ID,
      key: ID,
      viewId: `project/${ID}`,
      parentPageId: ['project-psd', 'project-works', 'dashboard-projects', 'editor'],
      weight: 78,
      overflow: true,
      closeByClick: true,
      internalScroll: '.do-internal-scroll',
    });
  }

  override prepareDomContent(content: Elements): void {
    onTap(content, 'apply-me', () => this.submit());
    content.on('keydown', ({ key, target }) => {
      if (key === 'Enter' && this.field()?.is(target)) this.submit();
    });
  }

  prepare(request: NameRequest): void {
    this.request = request;
    const [title, placeholder] = [request.title, request.placeholder].map((key) => translate.getTranslate(key));
    this.content?.attr('aria-label', title!).find('.page-name').text(title!);
    const field = this.field()?.attr({ placeholder, 'aria-label': placeholder });
    field?.val(request.typedName ?? request.itemName ?? '');
    if (request.withAutofocus) field?.trigger('focus').trigger('select');
    this.stopAwaitingBack();
    this.stopAwaitingBack = Route.closeOnBack(() => void this.leave());
    this.leavePageDialogs();
    this.leavePageDialogs = PageDialogs.add(() => this.leave());
  }

  clearFields(): void {
    this.field()?.val('');
  }

  override onHide(): void {
    const { request } = this;
    this.request = undefined;
    this.stopAwaitingBack();
    request?.onCancel?.();
    this.clearFields();
    this.leavePageDialogs();
  }

  override hasAccess(): boolean {
    return true;
  }

  private field(): Elements | undefined {
    return this.content?.find('.new-name-edit-field');
  }

  private submit(): void {
    const { request } = this;
    // Closing takes a moment, and a second Enter must not submit again.
    if (!request) return;
    this.request = undefined;
    request.callbackFunction(String(this.field()?.val() ?? ''));
    this.close();
  }

  /**
   * Asks before a name is lost. Resolves only if the user stays: the popup closes by a step back, which takes a moment.
   */
  private async leave(): Promise<false> {
    const { request } = this;
    const isTyped = request && this.field()?.val() !== (request.itemName ?? '');
    // The question returns the focus to where it was. After a tap beside the popup, that is the cover, on which Escape
    // does nothing.
    if (isTyped) this.field()?.trigger('focus');
    if (isTyped && !(await confirmDiscard())) return false;
    this.close();
    return new Promise(() => {});
  }

  private close(): void {
    this.stopAwaitingBack();
    this.modal.closeModal();
  }
}
