import { notify } from '~/kernel/ports/notify';
import type { EscapedHtml } from '~/kernel/text/escapeHtml';
import { markWords } from '~/kernel/text/markWords';
import { pluralForm } from '~/i18n/pluralForm';
import { translate } from '~/i18n/translate';
import { Acl } from '~/access/Acl';
import { ApplicationState } from '~/access/ApplicationState';
import type { Project } from '~/entities/project/Project';
import type { Elements } from '~/page-framework/dom/dom';
import { IncompleteListClass } from '~/page-framework/lists/IncompleteListClass';
import { describePlace } from '~/page-framework/project/describePlace';
import { nameApart } from '~/page-framework/project/nameApart';
import { addressOf } from '~/page-framework/router/addressOf';
import { Route } from '~/page-framework/router/Route';
import { datesLine } from '../datesLine';

type Work = Pick<Project, 'id' | 'type' | 'ancestry' | 'name' | 'startDate' | 'endDate'> & { parentId?: string };

interface ResultRow {
  id: string;
  title: EscapedHtml;
  subTitle: string;
}

const NAME = 'search-projects';
const MOST_RESULTS = 25;

const sortKeyOf = ({ startDate, name }: Work) => `${startDate || 'z'}.z.${name}`;
const compareWorks = (a: Work, b: Work) => Number(sortKeyOf(a) > sortKeyOf(b)) - Number(sortKeyOf(a) < sortKeyOf(b));

/** The total follows "of", where Russian needs the genitive: "из 21 элемента", "из 22 элементов". */
function fillCounts(key: string, count: number, total: number): string {
  const word = (form: string) => translate.getTranslate(`${NAME}.numbers.${form}`);
  const [nom, gen, plu] = [word('nom'), word('gen'), word('plu')];
  return translate
    .getTranslate(`${NAME}.${key}`)
    .replace('%ds', String(count))
    .replace('%d', `${count} ${pluralForm(count, { nom, gen, plu })}`)
    .replace('%t', `${total} ${pluralForm(total, { nom: gen, gen: plu, plu })}`);
}

/** The search results: the first few when collapsed, up to `MOST_RESULTS` when expanded. */
export class SearchProjectsListClass extends IncompleteListClass<Work, ResultRow> {
  private items: Work[] = [];
  private totalCount = 0;
  private searchWords: readonly string[] = [];
  private readonly counter: { showedItems: string };

  constructor(
    private shownMax: number,
    override readonly onViewAllClick: () => void,
  ) {
    super({ name: NAME, max: shownMax, sortFunc: (items) => items.sort(compareWorks) });
    this.counter = Object.assign(this.scope, { showedItems: '' });
  }

  setSearchResult(items: readonly Work[], words: readonly string[] = []): void {
    this.totalCount = items.length;
    this.items = items.slice(0, MOST_RESULTS);
    this.searchWords = words;
    this.updateCounter();
    this.updateList();
  }

  override prepareContent(content: Elements): void {
    super.prepareContent(content);
    this.updateCounter();
  }

  override onShow(): void {
    super.onShow();
    this.updateCounter();
    this.updateList();
  }

  override onHide(): void {
    this.setSearchResult([]);
    super.onHide();
  }

  override setMax(max: number): void {
    this.shownMax = max;
    super.setMax(max);
    this.updateCounter();
  }

  override getItems(callback: (items: Work[]) => void): void {
    callback([...this.items]);
  }

  override createScopeItem(work: Work): ResultRow {
    const place = describePlace(work.parentId, ApplicationState.currentProjectId);
    const subTitle = [place, datesLine(work)].filter(Boolean).join(' · ');
    return { id: work.id, title: markWords(nameApart(work), this.searchWords), subTitle };
  }

  /** Always redraws: the highlighting depends on the search words. */
  override isItemsEqual(): boolean {
    return false;
  }

  override getTotalItemsTitle(rest: number): string {
    const isCut = rest + this.shownMax < this.totalCount;
    return isCut ? fillCounts('seeAllSubDetailed', rest, this.totalCount) : super.getTotalItemsTitle(rest);
  }

  override onItemClick(id: string | undefined): void {
    const work = this.items.find((item) => item.id === id);
    if (!work) return;
    if (Acl.hasAccessByEntity('project.read', work)) Route.pushState(addressOf('project-works', { pj: work.id }));
    else notify('error', 'project.access.no-read');
  }

  private updateCounter(): void {
    const text = this.describeResult();
    this.counter.showedItems = text;
    this.content?.find('.showed-items-counter').toggleClass('tq-hide', !text);
    const hasMore = this.shownMax > 0 && this.totalCount > this.shownMax;
    this.content?.find('.open-search-projects-page').toggleClass('tq-hide', !hasMore);
  }

  /** What stands below the rows. The title of an empty list shows in the expanded list only. */
  private describeResult(): string {
    const { length } = this.items;
    if (this.shownMax) return this.searchWords.length && !length ? translate.getTranslate('system.searchNoResult') : '';
    return length < this.totalCount ? fillCounts('showedItemsCounter', length, this.totalCount) : '';
  }
}
