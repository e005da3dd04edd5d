import { autorun } from 'mobx';
import { onEvents } from '~/kernel/base/onEvents';
import type { Release } from '~/kernel/base/Release';
import { notify } from '~/kernel/ports/notify';
import { type EscapedHtml, escapeHtml } from '~/kernel/text/escapeHtml';
import { TextUtils } from '~/kernel/text/TextUtils';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { showLostConnection } from '~/server/rest/failures/showLostConnection';
import { tryAction } from '~/server/rest/failures/tryAction';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityUtils } from '~/data/core/entity/EntityUtils';
import { Acl } from '~/access/Acl';
import { onRightsChanged } from '~/access/onRightsChanged';
import { UserUtils } from '~/entities/user/UserUtils';
import { AppStore } from '~/offline-store/store/AppStore';
import type { Elements } from '~/page-framework/dom/dom';
import { onTap } from '~/page-framework/dom/onTap';
import type { IncompleteListParams } from '~/page-framework/lists/IncompleteListClass';
import type { ListItem } from '~/page-framework/lists/ItemStrategy';
import type { Draft } from '~/components/drafts/Draft';
import { TabItemConfirm } from '~/page-framework/widgets/TabItemConfirm';
import type { EntityRef } from '~/vocabulary/EntityRef';
import { CommentEvents } from '~/vocabulary/events/entities/CommentEvents';
import { UserEntriesEvents } from '~/vocabulary/events/entities/UserEntriesEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { PolicyType } from '~/vocabulary/PolicyType';
import { TaskTabListClass } from '../../documents/attachments/TaskTabListClass';
import { readOwners } from '../rows/owners';
import { CommentDrafts } from './CommentDrafts';
import { words } from './words';

export interface CommentItem extends ListItem {
  /** Missing on the placeholder of a deleted comment. */
  id?: string;
  text?: string;
  owner?: string;
  createdDate?: number;
  ancestry?: string;
  state?: string;
}

interface CommentRow extends ListItem {
  id: string;
  state: string;
  userName: string;
  text: EscapedHtml;
  createdDate?: number;
  thumbnail: string;
  /** The author is archived. */
  isDeleted: boolean;
  canDelete: boolean;
}

/** A page whose comments do not belong to a task brings its own source and operations. */
export interface TaskCommentsListOptions extends IncompleteListParams<CommentItem> {
  onViewAllClick?: () => void;
  /** What is being commented on. */
  getParentId?: () => string;
  /** Decides about empty texts and rights, too. Returns false if its author should get the text back. */
  pushNewComment?: (comment: { text: string }) => boolean;
  deleteComment?: (id: string) => void;
}

const ADD_KEYS = ['Enter', 'Tab'];

const readComments = () => DomainContextProvider.queryByType(ObjectType.COMMENT);
const writeComments = () => DomainContextProvider.controllerByType(ObjectType.COMMENT);

/** The lines of a comment are stored with breaks between them. */
const toMarkup = (text: string) => TextUtils.checkTextForBreaks(text).map(escapeHtml).join('<br/>') as EscapedHtml;

function canDelete(comment: CommentItem): boolean {
  const { id = '', ancestry = '', owner } = comment;
  const entity = { id, ancestry, owner, type: ObjectType.COMMENT };
  return Acl.hasAccessByEntity(PolicyType.comment_delete, entity, { isOwn: EntityUtils.isOwnEntity(entity) });
}

/** The comments of the older pages, newest first, with a line to write one. */
export class TaskCommentsListClass extends TaskTabListClass<CommentItem, CommentRow, TaskCommentsListOptions> {
  private input?: Elements;
  private stopShowing: Release = () => {};

  constructor(options: TaskCommentsListOptions = {}) {
    super({ name: 'comments', sortField: 'createdDate', ...options });
  }

  override prepareContent(content: Elements): void {
    super.prepareContent(content);
    this.input = content.find('.type-comment-field');
    this.input.on('input', () => this.draft.change(String(this.input?.val() ?? '')));
    this.input.on('keydown', ({ key, originalEvent }) => {
      if (ADD_KEYS.includes(key) && !(originalEvent as KeyboardEvent | undefined)?.isComposing) void this.addComment();
    });
    onTap(content, 'add-new-comment', () => void this.addComment());
  }

  override onShow(): void {
    super.onShow();
    this.showDraft();
  }

  override onHide(): void {
    super.onHide();
    this.showDraft();
  }

  override onRouteChanged(): void {
    super.onRouteChanged();
    this.showDraft();
  }

  override onViewAllClick(): void {
    this.params.onViewAllClick?.();
  }

  override onItemClick(id: string | undefined, _listId: string | undefined, _mode: number, element: Elements): void {
    if (id && element.closest('.del-col').length) void this.deleteComment(id);
  }

  override getItems(callback: (items: CommentItem[]) => void): void {
    const show = (items: CommentItem[]) => {
      callback(items);
      void readOwners(items.map(({ owner }) => owner)).then((hasFound) => hasFound && this.updateItemList(true));
    };
    if (this.params.getItems) this.params.getItems(show);
    else super.getItems(show);
  }

  override createScopeItem({
    id = '',
    state = 'default',
    text = '',
    createdDate,
    owner,
    ...rest
  }: CommentItem): CommentRow {
    const comment = { id, text, owner, ...rest };
    return {
      ...{ id, state, createdDate },
      userName: UserUtils.getUserRawName(owner),
      text: toMarkup(text),
      thumbnail: UserUtils.getDefaultAvatarPath(owner),
      isDeleted: UserUtils.isUserDeleted(owner),
      canDelete: canDelete(comment),
    };
  }

  /** The rights and the author of a comment may change while its text stays. */
  override isItemsEqual(): boolean {
    return false;
  }

  protected override getByTask(task: EntityRef): Promise<CommentItem[]> {
    return readComments().getByParentPath(PathUtils.getEntityPath(task));
  }

  /** A project has no comments of its own. */
  protected override getByProject(): Promise<CommentItem[]> {
    return Promise.resolve([]);
  }

  protected override subscribe(): Release[] {
    const reload = () => this.updateItemList(true);
    return [
      onEvents([CommentEvents.onUpdated, CommentEvents.onDeleted, UserEntriesEvents.onUserUpdated], reload),
      onRightsChanged(reload),
    ];
  }

  private get draft(): Draft {
    return CommentDrafts.of(this.params.getParentId?.() ?? this.task?.id ?? '');
  }

  /**
   * The draft may change later: a phone has yet to read what it has kept, and a refused comment returns. A hidden field
   * is empty: the next user might find the text there.
   */
  private showDraft(): void {
    this.stopShowing();
    this.stopShowing = autorun(() => {
      // The field has one line, and would drop the breaks.
      const text = this.shown ? this.draft.text.replaceAll('\n', ' ') : '';
      // Assigning the same text again would move the caret.
      if (this.input?.val() !== text) this.input?.val(text);
    });
  }

  private async addComment(): Promise<void> {
    if (AppStore.isRestoreMode()) return;
    const { draft } = this;
    const { text } = draft;
    draft.change('');
    if (!(await this.sendComment(text))) draft.takeBack(text);
  }

  /** Returns false if the comment could not be kept. */
  private async sendComment(text: string): Promise<boolean> {
    const { task, params } = this;
    if (params.pushNewComment) return params.pushNewComment({ text });
    if (!text.trim() || !task) return true;
    if (!Acl.hasAccessByEntity(PolicyType.comment_create, task)) {
      notify('error', words.key('comments.noAccessAdd'));
      return false;
    }
    return tryAction(() => writeComments().createComment(task, text), words.key('comments.error.createError'));
  }

  private async deleteComment(id: string): Promise<void> {
    if (this.params.deleteComment) return this.params.deleteComment(id);
    const comment = await readComment(id);
    if (!comment || !isDeletable(comment)) return;
    TabItemConfirm.executeOnConfirm({ type: ObjectType.COMMENT }, () => {
      // The right may have gone while the question was open.
      if (!isDeletable(comment)) return;
      void tryAction(() => writeComments().removeComments([id]), words.key('comments.error.deleteError'));
    });
  }
}

async function readComment(id: string): Promise<CommentItem | undefined> {
  try {
    return await readComments().getById(id);
  } catch (failure) {
    showLostConnection('a comment could not be read', failure);
    return undefined;
  }
}

function isDeletable(comment: CommentItem): boolean {
  const isAllowed = canDelete(comment);
  if (!isAllowed) notify('error', words.key('comments.noAccessRemove'));
  return isAllowed;
}
