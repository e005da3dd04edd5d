import { Broadcast } from '~/kernel/base/Broadcast';
import { translate } from '~/i18n/translate';
import type { Elements } from '~/page-framework/dom/dom';
import { MenuHelperClass } from '~/page-framework/header/MenuHelperClass';
import { BasePageClass } from '~/page-framework/pages/BasePageClass';
import { PageCatcher } from '~/page-framework/pages/PageCatcher';
import { Route } from '~/page-framework/router/Route';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import type { PolicyType } from '~/vocabulary/PolicyType';
import { SelectUserClass, type UserEntry } from './SelectUserClass';

export interface UserRequest {
  projectId: string;
  /** Offers only users who hold this policy through a role on the project. */
  policy?: PolicyType;
  selectedIds?: readonly string[];
  isMultiSelect?: boolean;
  /** Whether the user may choose nobody. */
  showClearBtn?: boolean;
}

const ID = 'select-user';

/** Asks for one or several users of a project. */
export class SelectUserPageClass extends BasePageClass {
  private readonly header = new MenuHelperClass(ID);
  private readonly list = new SelectUserClass({ sortAsRevert: true });
  /** Without a request, as after a reload, nobody waits for the answer. */
  private isAsked = false;

  constructor() {
    super({ id: ID, weight: 54 });
    Broadcast.on(CalverinEvents.onLogout, () => {
      this.isAsked = false;
      this.list.forget();
    });
  }

  /** Opens the page over the current one. Resolves with undefined if the user leaves it without a choice. */
  selectUsers(request: UserRequest): Promise<readonly UserEntry[] | undefined> {
    const { list } = this;
    this.isAsked = true;
    list.setPolicyType(request.policy);
    list.setIsMultiSelect(request.isMultiSelect);
    list.setShowClearBtn(request.showClearBtn ?? true);
    void list.setUsersByProject(request.projectId, request.selectedIds);
    return new Promise((resolve) =>
      PageCatcher.switchPageBack(ID, (hasReturned) => {
        this.isAsked = false;
        resolve(hasReturned && list.isSelected() ? list.getSelectedUsers() : undefined);
      }),
    );
  }

  override prepareDomContent(content: Elements): void {
    this.header.prepareContent(content, {
      title: 'select-user.title',
      menuBtn: false,
      onBackClick: () => Route.back(),
    });
    const placeholder = translate.getTranslate('select-user.userNamePlaceholder');
    content.find('.search-field').attr({ placeholder, 'aria-label': placeholder });
    this.list.prepareContent(content.find('.sub-container'));
  }

  override hasAccess(): boolean | undefined {
    return this.isAsked ? undefined : false;
  }

  override onShow(): void {
    this.list.onShow();
  }

  override onHide(): void {
    this.list.onHide();
  }
}
