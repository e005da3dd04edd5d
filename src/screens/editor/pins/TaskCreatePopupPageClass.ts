import { AppConfig } from '~/kernel/config/AppConfig';
import { ColoredText } from '~/kernel/text/ColoredText';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import { NaturalSort } from '~/kernel/text/NaturalSort';
import { latestOnly } from '~/kernel/values/latestOnly';
import { showFailure } from '~/server/rest/failures/showFailure';
import { MorphWord } from '~/i18n/MorphWord';
import { translate } from '~/i18n/translate';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Query } from '~/data/core/specification/Query';
import { SpecificationBuilder } from '~/data/core/specification/SpecificationBuilder';
import { NormativeUtils } from '~/entities/normative-group/NormativeUtils';
import { NormativeGroup } from '~/entities/normative-group/NormativeGroup';
import type { Normative } from '~/entities/normative/Normative';
import type { Elements } from '~/page-framework/dom/dom';
import { onTap } from '~/page-framework/dom/onTap';
import type { ScopeWatcher } from '~/page-framework/dom/ScopeWatcher';
import { watchScope } from '~/page-framework/dom/watchScope';
import { SearchBlockClass } from '~/page-framework/lists/search/SearchBlockClass';
import { BasePopupPageClass } from '~/page-framework/pages/BasePopupPageClass';
import { Route } from '~/page-framework/router/Route';
import { ObjectType } from '~/vocabulary/ObjectType';

/** Called once for each showing: with false when the popup closes without a choice. */
export type OnTemplateChosen = (isChosen: boolean, values?: { title: string; description?: string }) => void;

type Entry = Normative | NormativeGroup;

const ID = 'task-create-popup';
const PAGE = 50;
const LONGEST_DESCRIPTION = 240;

const cut = (text: string, length: number) => (text.length > length ? `${text.slice(0, length)}...` : text);

function toRow(entry: Entry, words: readonly string[]) {
  const isFolder = entry instanceof NormativeGroup;
  const title = isFolder
    ? `${entry.documentNumber ?? ''} ${entry.title ?? ''}`.trim()
    : entry.maskedTitle || entry.paragraph || '';
  const description = isFolder ? '' : entry.maskedDescription || entry.description || '';
  const shownLength = AppConfig.maxNormativeTextLength || LONGEST_DESCRIPTION;
  return {
    id: entry.id,
    type: isFolder ? 'folder' : 'doc',
    docNumber: isFolder ? entry.documentNumber || title : '',
    title,
    description,
    viewTitle: words.reduce(ColoredText, escapeHtml(title)),
    viewDesc: words.reduce(ColoredText, escapeHtml(cut(description, shownLength))),
  };
}

type Row = ReturnType<typeof toRow>;

/** Lets the user begin a task with a typical finding out of the directory of norms, or with an empty one. */
export class TaskCreatePopupPageClass extends BasePopupPageClass {
  private readonly scope = {
    title: '',
    useBack: false,
    items: [] as Row[],
    isEmpty: false,
    hasFailed: false,
    showSeeMore: false,
    loading: false,
    loadingText: '',
  };
  private readonly search = new SearchBlockClass();
  private readonly reads = latestOnly();
  /** The groups that are open, from the outermost on. */
  private opened: Row[] = [];
  private offset = 0;
  private onChosen?: OnTemplateChosen;
  private chosen?: Parameters<OnTemplateChosen>[1];
  /** The step back that closes the popup is on its way. */
  private isLeaving = false;
  private watcher?: ScopeWatcher;

  constructor() {
    super({
      id: ID,
      key: ID,
      viewId: `editor/${ID}`,
      weight: 70,
      parentPageId: ['editor', 'edit-task', 'project-remarks'],
      overflow: true,
      closeByClick: true,
    });
  }

  /** Returns false, and keeps the first callback, if the popup is open already. */
  showCreateTaskPopup(onChosen: OnTemplateChosen, { showManualCreate = true } = {}): boolean {
    if (this.shown) return false;
    this.onChosen = onChosen;
    this.showPopup();
    this.content?.find('.manual-create-container').toggleClass('tq-hide', !showManualCreate);
    return true;
  }

  /** The address alone cannot open it: nobody would get the answer. */
  override hasAccess(): boolean {
    return Boolean(this.onChosen);
  }

  override prepareDomContent(content: Elements): void {
    this.watcher?.destroy();
    this.watcher = watchScope(content, this.scope);
    this.search.initContent(content.find('.search-block'), {
      onStart: () => this.showBusy('system.searching'),
      onDone: (text) => (text ? void this.find(text) : this.openLevel()),
      onClear: () => this.openLevel(),
    });
    onTap(content, 'btn-close', () => this.leave());
    onTap(content, 'manual-create', () => this.choose({ title: '' }));
    onTap(content, 'back-action', () => {
      this.opened.pop();
      this.openLevel();
    });
    onTap(content, 'do-show-more', () => void this.readPage());
    onTap(content, 'template-row', (row) => this.take(row.index()));
  }

  override onShow(): void {
    this.opened = [];
    this.openLevel();
  }

  override onOveflowClick(): false {
    this.leave();
    return false;
  }

  override onHide(): void {
    this.reads.drop();
    const { onChosen, chosen } = this;
    this.onChosen = this.chosen = undefined;
    this.isLeaving = false;
    if (chosen) onChosen?.(true, chosen);
    else onChosen?.(false);
  }

  private choose(values: { title: string; description?: string }): void {
    if (this.isLeaving) return;
    this.chosen = values;
    this.leave();
  }

  /**
   * Leaves no entry in the history: nobody could open the popup from there, and the user's steps back would show
   * nothing.
   */
  private leave(): void {
    if (this.isLeaving) return;
    this.isLeaving = true;
    Route.back();
  }

  private take(index: number): void {
    const row = this.scope.items[index];
    if (row?.type === 'folder') {
      this.opened.push(row);
      this.openLevel();
    } else if (row) {
      const description = row.description.trim();
      this.choose({ title: row.title, ...(description && { description }) });
    }
  }

  private openLevel(): void {
    const group = this.opened.at(-1);
    this.search.cleanSearch();
    this.scope.title = group?.docNumber || translate.getTranslate('dict.title');
    this.scope.useBack = Boolean(group);
    this.scope.items = [];
    this.offset = 0;
    void this.readPage();
  }

  private async readPage(): Promise<void> {
    await this.show('dict.loads.getting', undefined, async () => {
      const path = await this.getPath();
      const page = <Item extends Entry>(query: Query<Item>) =>
        query.getSelectionByAncestry(path).limit(PAGE).offset(this.offset).getItems();
      const groups = await page(DomainContextProvider.queryByType(ObjectType.NORMATIVE_GROUP));
      const hasOnlyGroups = groups.length > 0 || path === '/';
      return hasOnlyGroups ? groups : page(DomainContextProvider.queryByType(ObjectType.NORMATIVE));
    });
  }

  /** Lists the first hits at any depth below the open group. */
  private async find(text: string): Promise<void> {
    const words = MorphWord(text)
      .toLowerCase()
      .split(' ')
      .filter((word) => word.trim());
    this.offset = 0;
    await this.show('system.searching', words, async () => {
      const conditions = new SpecificationBuilder().field('ancestry').startWith(await this.getPath());
      const query = DomainContextProvider.queryByType(ObjectType.NORMATIVE);
      return query.findWhere(conditions.field('maskedTitle').contains(text).asSpecification(), {
        pagination: { limit: PAGE, offset: 0 },
      });
    });
  }

  private async getPath(): Promise<string> {
    const id = this.opened.at(-1)?.id;
    const group = id ? await DomainContextProvider.queryByType(ObjectType.NORMATIVE_GROUP).getById(id) : undefined;
    return NormativeUtils.createNormativeAncestry(group);
  }

  /**
   * Appends what `read` finds. A page is sorted on its own, because the server sends them in its order. A search, which
   * has `words`, has only one page.
   */
  private async show(
    textKey: string,
    words: readonly string[] | undefined,
    read: () => Promise<readonly Entry[]>,
  ): Promise<void> {
    const isNewest = this.reads.next();
    this.showBusy(textKey);
    try {
      const found = await read();
      if (!isNewest()) return;
      const rows = found.map((entry) => toRow(entry, words ?? []));
      NaturalSort(rows, ({ type, title }) => `${type === 'folder' ? 'a' : ''}${type}${title}`);
      this.scope.items = this.offset ? [...this.scope.items, ...rows] : rows;
      this.offset += PAGE;
      this.scope.showSeeMore = !words && rows.length === PAGE;
    } catch (failure) {
      if (!isNewest()) return;
      if (!this.offset) this.scope.items = [];
      this.scope.hasFailed = !this.scope.items.length;
      this.scope.showSeeMore = this.scope.items.length > 0;
      showFailure(failure);
    }
    this.scope.loading = false;
    this.scope.isEmpty = !this.scope.items.length && !this.scope.hasFailed;
  }

  private showBusy(textKey: string): void {
    Object.assign(this.scope, {
      loading: true,
      loadingText: translate.getTranslate(textKey),
      showSeeMore: false,
      hasFailed: false,
      isEmpty: false,
    });
  }
}
