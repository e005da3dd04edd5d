/*
 * Shows what the user has marked, in four blocks, and reads it again when something relevant
 * changes while the page is shown. A refresh turns the marks into items and passes them to `show`,
 * which fills both the lookup that taps use and the row arrays given to the scope watcher. It does
 * so twice, before and after the slower details are read. Actions on a row don't touch the rows:
 * the events they cause lead to another refresh. A refresh overtaken by a newer one, or by a
 * logout, shows nothing more.
 */
import { Broadcast } from '~/kernel/base/Broadcast';
import { followEvents, onlyIf } from '~/kernel/base/followEvents';
import { whileShown } from '~/kernel/base/whileShown';
import { onNewDay } from '~/kernel/dates/onNewDay';
import { notify } from '~/kernel/ports/notify';
import { latestOnly } from '~/kernel/values/latestOnly';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { translate } from '~/i18n/translate';
import { showLostConnection } from '~/server/rest/failures/showLostConnection';
import { tryAction } from '~/server/rest/failures/tryAction';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityUtils } from '~/data/core/entity/EntityUtils';
import { Acl } from '~/access/Acl';
import { rightOf } from '~/access/rightOf';
import { Calverin } from '~/page-framework/app/Calverin';
import type { Elements } from '~/page-framework/dom/dom';
import { dom } from '~/page-framework/dom/dom';
import type { ScopeWatcher } from '~/page-framework/dom/ScopeWatcher';
import { watchScope } from '~/page-framework/dom/watchScope';
import { MenuHelperClass } from '~/page-framework/header/MenuHelperClass';
import { joinItems } from '~/page-framework/lists/joinItems';
import { onEnter } from '~/page-framework/lists/search/onEnter';
import { BasePageClass } from '~/page-framework/pages/BasePageClass';
import { awaitRights } from '~/page-framework/project/awaitRights';
import { ItemRules } from '~/page-framework/project/ItemRules';
import { ProjectItemMenuOptions } from '~/page-framework/project/ProjectItemMenuOptions';
import type { TreeItem } from '~/page-framework/project/TreeItem';
import { type ContextMenuAction, ContextMenuClass } from '~/page-framework/widgets/ContextMenuClass';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { AttachmentEvents } from '~/vocabulary/events/entities/AttachmentEvents';
import { CommentEvents } from '~/vocabulary/events/entities/CommentEvents';
import { FavoriteEvents } from '~/vocabulary/events/entities/FavoriteEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { ProjectTaskEvents } from '~/vocabulary/events/entities/ProjectTaskEvents';
import { ReportEvents } from '~/vocabulary/events/entities/ReportEvents';
import { RIGHTS_EVENTS } from '~/vocabulary/events/RIGHTS_EVENTS';
import { UserEntriesEvents } from '~/vocabulary/events/entities/UserEntriesEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { type FavoriteGroup, makeFavoriteGroups, MARKED_TYPES } from './makeFavoriteGroups';

/**
 * These names are the keys of `groups` and of `scope`, and `onTap` also expects them in the
 * `data-type` of the `.fav-item` blocks, so all of them have to change together.
 */
type GroupName = keyof ReturnType<typeof makeFavoriteGroups>;

const ID = 'favorite';
const WEIGHT = 5;

/**
 * Each of these leads to a full read, whatever its payload says. The rights are among them because
 * a plan's row carries `canDownload`.
 */
const CHANGES = [
  ...[ProjectTaskEvents.onCreated, ProjectTaskEvents.onUpdated, ProjectTaskEvents.onDeleted],
  ...[CommentEvents.onDeleted, AttachmentEvents.onDeleted, ReportEvents.onCreated, ReportEvents.onDeleted],
  ...[ProjectEntriesEvents.onProjectUpdated, ProjectEntriesEvents.onPlanUpdated, ProjectEntriesEvents.onFolderUpdated],
  ...[ProjectEntriesEvents.beforeRemove, UserEntriesEvents.onUserUpdated, OnlineCheckEvents.online],
  ...[FavoriteEvents.onUpdated, FavoriteEvents.onDeleted],
  ...RIGHTS_EVENTS,
  // Due dates that have passed change their colour.
  onNewDay,
];

const favorites = () => DomainContextProvider.queryByType(ObjectType.FAVORITE);

/** The items of one type that the user has marked. Those that are gone are left out. */
async function readMarked(type: FavoriteGroup['type']): Promise<TreeItem[]> {
  const marks = await favorites().getAllByType(type);
  // A mark holds the path of its item, and the last id of the wanted type in that path is the item
  // itself. A path without such an id yields an empty list, which `flatMap` drops.
  const ids = marks.flatMap(({ ancestry }) => PathUtils.getLastIdByType(ancestry, type) ?? []);
  // The set asks for an item once, even if two marks lead to it.
  return DomainContextProvider.queryByType(type).getByIds([...new Set(ids)]);
}

/** What the user has marked with the star of the page headers. */
export class FavoritePageClass extends BasePageClass {
  private readonly header = new MenuHelperClass(ID);
  private readonly menu = new ContextMenuClass();
  private readonly groups: Readonly<Record<GroupName, FavoriteGroup>> = makeFavoriteGroups();
  /**
   * The watcher is given this very object, so the rows are changed inside it and the object is not
   * replaced.
   */
  private readonly scope: Record<GroupName, TreeItem[]> = { plans: [], remarks: [], projects: [], works: [] };
  /**
   * The items on display in all groups, by id. Besides finding the tapped item, it tells a failed
   * refresh whether there are rows to keep.
   */
  private readonly items = new Map<string, TreeItem>();
  /**
   * Each refresh takes a check from here that holds until a later refresh starts or `forgetUser`
   * drops the reads.
   */
  private readonly reads = latestOnly();
  private readonly subscriptions = whileShown(() => {
    const { onCreated, onUpdated } = AttachmentEvents;
    // The icons of a task tell whether it has any.
    const details = onlyIf([CommentEvents.onUpdated, onCreated, onUpdated], ({ ancestry }) => {
      const taskId = PathUtils.getLastIdByType(ancestry, ObjectType.TASK);
      // An event without a path can't be matched to a task, so it passes. One with a path passes
      // if its task is on the page now: a comment changed on an unmarked task causes no read.
      return !ancestry || this.items.has(taskId ?? '');
    });
    return [followEvents([...CHANGES, details], () => this.refresh())];
  });
  private watcher?: ScopeWatcher;

  constructor() {
    super({ id: ID, weight: WEIGHT });
    // Registered outside `subscriptions`, so that a logout empties the page also while it is
    // hidden.
    Broadcast.on(CalverinEvents.onLogout, () => this.forgetUser());
  }

  override prepareDomContent(content: Elements): void {
    // The content can be prepared more than once. Without this, the former watcher would go on
    // following the same scope.
    this.watcher?.destroy();
    this.watcher = watchScope(content, this.scope);
    this.header.prepareContent(content, { title: 'favorite.title', onBackClick: () => Calverin.processBackClick(ID) });
    content.addClass('is-loading');
    content.on('click', '.fav-item .def-item', (event) => {
      event.preventDefault();
      // The tapped element is passed rather than its row, because `onTap` searches upwards from it
      // for the menu button.
      void this.onTap(dom(event.target as HTMLElement));
    });
    onEnter(content, 'def-item', (row) => void this.onTap(row));
    content.on('click', '.do-load-again', () => void this.refresh());
  }

  /**
   * The read makes up for events missed while the page was hidden. Subscribing comes first, so
   * that a change during this read starts a newer one.
   */
  override onShow(): void {
    this.subscriptions.onShow();
    void this.refresh();
  }

  override onHide(): void {
    this.subscriptions.onHide();
    this.menu.closeContextMenu();
  }

  private forgetUser(): void {
    // This has to come first: a read still under way could otherwise put the former user's rows
    // back after they are cleared.
    this.reads.drop();
    for (const group of Object.values(this.groups)) group.forget?.();
    this.show([]);
    // The next user then sees the page as loading, not as empty. There is no content yet if the
    // page was never prepared.
    this.content?.addClass('is-loading');
  }

  /** Never rejects. */
  private async refresh(): Promise<void> {
    // Taken before the first `await`, so that the order of the calls decides which refresh is the
    // newest, not the order in which the reads end.
    const isNewest = this.reads.next();
    try {
      // The rows are built from rights, so these have to be known first.
      await awaitRights();
      // The types are read side by side, and one failed read fails the whole refresh, so no
      // partial list is shown.
      const items = (await Promise.all(MARKED_TYPES.map(readMarked))).flat();
      if (!isNewest()) return;
      // The rows appear before their details, which may take longer.
      this.show(items);
      this.content?.removeClass('is-loading has-load-failed');
      await Promise.all(Object.values(this.groups).map(async (group) => group.readDetails?.(membersOf(group, items))));
      // Shown again because `toRow` now finds the details. The check is repeated, as a newer
      // refresh or a logout may have come during the wait.
      if (isNewest()) this.show(items);
    } catch (failure) {
      // An overtaken refresh fails silently: the newer one reports its own outcome.
      if (!isNewest()) return;
      showLostConnection('the favourites could not be read', failure);
      // Rows that are shown already are of more use than the failure.
      this.content?.removeClass('is-loading').toggleClass('has-load-failed', !this.items.size);
    }
  }

  private show(items: readonly TreeItem[]): void {
    this.items.clear();
    for (const item of items) this.items.set(item.id, item);
    for (const name of Object.keys(this.groups) as GroupName[]) {
      const group = this.groups[name];
      // Every group gets its part of the same list, so a group without members is emptied too.
      joinItems(membersOf(group, items), this.scope[name], {
        createItem: (item) => group.toRow(item),
        // Rows are rebuilt even for unchanged items: the second `show` of a refresh gets the same
        // items, and just the details behind `toRow` differ.
        isItemsEqual: () => false,
        // Writes into the existing row object, so a key that `toRow` leaves out keeps its former
        // value.
        updateItem: (row, item) => Object.assign(row, group.toRow(item)),
      });
    }
  }

  private async onTap(element: Elements): Promise<void> {
    const group = this.groups[element.closest('.fav-item').attr('data-type') as GroupName];
    const item = this.items.get(element.closest('.def-item').attr('data-id') ?? '');
    // The item may have left the list since its row was drawn.
    if (!item) return;
    if (!element.closest('.context-menu-btn').length) return group.open(item.id);
    // The options go in as a promise, since checking the ownership takes time. The position is
    // taken at once, from the tapped element.
    await this.menu.openWhenKnown(this.getMenuOptions(group, item), element.offset()!);
  }

  /**
   * What the group can do decides on the entries: a plan gets archive, download and removal of the
   * mark, a task or a work gets archive and removal, and a root project just the removal.
   */
  private async getMenuOptions(group: FavoriteGroup, item: TreeItem): Promise<ContextMenuAction[]> {
    const { getArchiveOption, getDownloadOption } = ProjectItemMenuOptions;
    const options: ContextMenuAction[] = [];
    if (group.archive) {
      // A read-only item is refused before the ownership is looked up. Otherwise the right to
      // delete may depend on whether the item is the user's own.
      const isAllowed =
        !ItemRules.isReadOnly(item) &&
        Acl.hasAccessByEntity(rightOf(item.type, 'delete'), item, { isOwn: await EntityUtils.isOwn(item) });
      const refuse = () => notify('error', 'project.access.no-restore-remove');
      // The entry stays in the menu when the action is not allowed, and choosing it then tells the
      // user so.
      options.push(getArchiveOption(() => (isAllowed ? group.archive?.(item) : refuse()), isAllowed));
    }
    if (group.download) {
      const isAllowed = Acl.hasAccessByEntity('plan:download', item);
      options.push(getDownloadOption(() => group.download?.(item), isAllowed));
    }
    options.push({
      title: translate.getTranslate('favorite.remove'),
      dataAction: 'removeFromFavorite',
      icon: 'x-icon-star-outline',
      onClick: () => void this.unmark(item),
    });
    return options;
  }

  /** The row goes with the favourite's event. */
  private async unmark(item: TreeItem): Promise<void> {
    await tryAction(async () => {
      // The favourite is addressed by the path of the item it marks, not by an id of its own.
      await DomainContextProvider.controllerByType(ObjectType.FAVORITE).remove(PathUtils.getEntityPath(item));
    });
  }
}

/**
 * A group without `isMember` takes all items of its type. Projects and works share a type, so
 * there `isMember` decides.
 */
const membersOf = (group: FavoriteGroup, items: readonly TreeItem[]) =>
  items.filter((item) => item.type === group.type && (group.isMember?.(item) ?? true));
