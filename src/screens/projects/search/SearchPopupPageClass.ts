import { notify } from '~/kernel/ports/notify';
import { LsStorage } from '~/kernel/storage/LsStorage';
import { debounce } from '~/kernel/values/debounce';
import { latestOnly } from '~/kernel/values/latestOnly';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { logFailure } from '~/server/rest/failures/logFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { SpecificationBuilder } from '~/data/core/specification/SpecificationBuilder';
import { SpecificationUtils } from '~/data/core/specification/SpecificationUtils';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import { ApplicationState } from '~/access/ApplicationState';
import type { Project } from '~/entities/project/Project';
import type { Elements } from '~/page-framework/dom/dom';
import { onTap } from '~/page-framework/dom/onTap';
import { BasePopupPageClass } from '~/page-framework/pages/BasePopupPageClass';
import { findKnownProject } from '~/page-framework/project/findKnownProject';
import { ObjectType } from '~/vocabulary/ObjectType';
import { SearchProjectsListClass } from './SearchProjectsListClass';

const COLLAPSED_ROWS = 3;
const PAUSE_MS = 300;
/** The field can take the focus only once the popup is in the document. */
const FOCUS_AFTER_MS = 10;

/** Finds the works at any depth below the current project whose names contain all the words. */
async function findWorks(words: readonly string[]): Promise<Project[]> {
  if (!words.length) return [];
  const conditions = new SpecificationBuilder();
  for (const word of words) conditions.field('name').regExp(word);
  await awaitStartContexts();
  const query = DomainContextProvider.queryByType(ObjectType.PROJECT);
  const project = findKnownProject() ?? (await query.getById(ApplicationState.currentProjectId));
  const works = await query.getByParentPath(PathUtils.getEntityPath(project));
  return SpecificationUtils.getSatisfiedItems(conditions.asSpecification(), works);
}

/** Finds works of the current project by name, while the user types. */
export class SearchPopupPageClass extends BasePopupPageClass {
  private readonly list = new SearchProjectsListClass(COLLAPSED_ROWS, () => this.setExpanded(true));
  /** The search text, stored so that it survives a browser reload with the popup open. */
  private readonly storedValue = new LsStorage<string>('search-value');
  private readonly searches = latestOnly();
  private readonly searchSoon = debounce((value: string) => void this.search(value), PAUSE_MS);
  private searchedValue = '';
  private field?: Elements;

  constructor() {
    super({
      id: 'search',
      viewId: 'search/index',
      weight: 114,
      parentPageId: 'project-works',
      closeByClick: true,
      overflow: true,
    });
  }

  override prepareDomContent(content: Elements): void {
    const field = (this.field = content.find('.search-field'));
    this.list.prepareContent(content.find('.search-result-container'));
    onTap(content, 'back-action', () => this.setExpanded(false));
    onTap(content, 'btn-close', () => this.closePopup());
    field.on('input', () => {
      const value = String(field.val());
      if (value === this.searchedValue) this.searchSoon.stop();
      else this.searchSoon(value);
    });

    const stored = this.storedValue.read();
    if (!stored) return;
    field.val(stored);
    void this.search(stored);
  }

  override onShow(): void {
    this.list.onShow();
    this.setExpanded(false);
    setTimeout(() => this.field?.[0]?.focus(), FOCUS_AFTER_MS);
  }

  override onHide(): void {
    this.list.onHide();
    this.searchSoon.stop();
    this.searches.drop();
    this.showBusy(false);
    this.field?.val('');
    this.searchedValue = '';
    this.storedValue.clear();
  }

  private async search(value: string): Promise<void> {
    const isNewest = this.searches.next();
    const words = value.toLocaleLowerCase().split(/\s+/).filter(Boolean);
    this.searchedValue = value;
    this.storedValue.save(value.trim());
    this.showBusy(true);
    try {
      const works = await findWorks(words);
      if (isNewest()) this.list.setSearchResult(works, words);
    } catch (failure) {
      logFailure('the search failed', failure);
      if (isNewest()) notify('error', 'search-projects.errorGetList');
    }
    if (isNewest()) this.showBusy(false);
    this.fitCover();
  }

  private showBusy(isBusy: boolean): void {
    this.content?.attr('aria-busy', String(isBusy));
  }

  private setExpanded(isExpanded: boolean): void {
    this.content?.find('.back-action').toggleClass('modal-header-btn-disabled', !isExpanded);
    this.list.setMax(isExpanded ? 0 : COLLAPSED_ROWS);
    this.fitCover();
  }

  private fitCover(): void {
    this.getPopupInstance()?.overflow()?.recalcFixedHeight();
  }
}
