import { notify } from '~/kernel/ports/notify';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import { showFailure } from '~/server/rest/failures/showFailure';
import { translate } from '~/i18n/translate';
import { ApplicationState } from '~/access/ApplicationState';
import { PlanStatus } from '~/entities/plan/PlanStatus';
import type { Elements } from '~/page-framework/dom/dom';
import { onTap } from '~/page-framework/dom/onTap';
import type { ScopeWatcher } from '~/page-framework/dom/ScopeWatcher';
import { watchScope } from '~/page-framework/dom/watchScope';
import { SearchBlockClass } from '~/page-framework/lists/search/SearchBlockClass';
import { ObjectType } from '~/vocabulary/ObjectType';
import { toDocumentRow } from '../documentation/toDocumentRow';
import { DocumentImports, type ImportState } from './DocumentImports';
import { FolderBrowser } from './FolderBrowser';
import type { OutsideEntry } from './OutsideFolder';
import type { OutsideSystem } from './OutsideSystem';

const IMPORT_LOOKS: Readonly<Record<ImportState, { status: string; text: string }>> = {
  running: { status: PlanStatus.CREATE, text: 'addDocument' },
  done: { status: PlanStatus.NORMAL, text: 'documentWasAdded' },
  failed: { status: PlanStatus.ERROR, text: 'errorAddDocument' },
};

/** The extension comes from outside, and the row makes a class name of it. */
const toExtension = (text?: string | null) => (text ?? '').replace(/[^\p{L}\p{N}]/gu, '');

const toRow = (id: string, name: string, type: ObjectType) => {
  const status = type === ObjectType.PLAN ? PlanStatus.NORMAL : '';
  const item = { id, type, name, escapedName: escapeHtml(name), status };
  const off = { canSelect: false, canDownload: false, canRemove: false, hidden: false, isSelected: false };
  return { ...toDocumentRow(item), ...off, cacheStatus: '' };
};

type Row = ReturnType<typeof toRow>;

/** The documents of one outside system at a time, in the rows of a project's documents. */
export class OutsideDocumentsClass {
  private readonly scope = { items: [] as Row[], loading: false, hasFailed: false, canSearch: false, isEmpty: false };
  private readonly browser = new FolderBrowser(() => this.draw());
  private readonly imports = new DocumentImports(() => this.draw());
  private readonly search = new SearchBlockClass();
  private system?: OutsideSystem;
  private watcher?: ScopeWatcher;

  prepareContent(content: Elements): void {
    this.watcher?.destroy();
    this.watcher = watchScope(content, this.scope);
    // Only Lotsia has a search.
    content.find('.search-field').attr('placeholder', translate.getTranslate('lotsia.search.placeholder'));
    this.search.initContent(content.find('.search-block'), {
      onDone: (text) => this.run(text ? this.browser.search(text) : this.browser.endSearch()),
      onClear: () => this.run(this.browser.endSearch()),
    });
    onTap(content, 'psd-item', (row) => this.take(row.index()));
    onTap(content, 'do-load-again', () => this.run(this.browser.reload()));
  }

  open(system: OutsideSystem): void {
    this.system = system;
    this.search.cleanSearch();
    this.run(this.browser.start(system.top()));
  }

  close(): void {
    this.search.cleanSearch();
    this.imports.forgetEnded();
    this.browser.close();
  }

  private get hasWayBack(): boolean {
    return this.browser.folder?.wayBack !== undefined;
  }

  private take(index: number): void {
    const { browser } = this;
    if (this.hasWayBack && !index) return this.run(browser.back());
    const entry = browser.entries[index - Number(this.hasWayBack)];
    if (entry?.open) this.run(browser.open(entry.open));
    else if (entry) this.run(this.add(entry));
  }

  private async add(entry: OutsideEntry): Promise<void> {
    // Read now: the list may have been shown over another project before.
    const parentId = ApplicationState.getCurrentParentId();
    const key = this.keyOf(entry);
    if (this.imports.get(key) === 'running') return;
    if (!parentId) return notify('error', 'project.access.no-create');
    await this.imports.run(key, () => entry.addTo!(parentId));
  }

  private keyOf({ id }: OutsideEntry): string {
    return `${this.system!.id} ${id}`;
  }

  private run(action: Promise<void>): void {
    action.catch((failure: unknown) => showFailure(failure));
  }

  private draw(): void {
    const { entries, folder, isLoading, hasFailed } = this.browser;
    const rows = entries.map((entry) => this.toEntryRow(entry));
    if (this.hasWayBack) {
      const up = toRow('', `../${folder!.wayBack}`, ObjectType.PROJECT);
      rows.unshift({ ...up, rightBtn: 'root' });
    }
    Object.assign(this.scope, {
      items: rows,
      loading: isLoading,
      hasFailed,
      canSearch: Boolean(folder?.search),
      isEmpty: Boolean(folder) && !isLoading && !rows.length,
    });
  }

  private toEntryRow(entry: OutsideEntry): Row {
    const { id, name, extension } = entry;
    if (entry.open) return toRow(id, name, ObjectType.FOLDER);
    const row = { ...toRow(id, name, ObjectType.PLAN), ext: toExtension(extension) };
    const state = this.imports.get(this.keyOf(entry));
    if (!state) return row;
    const { status, text } = IMPORT_LOOKS[state];
    return { ...row, status, statusMessage: `${this.system!.id}.${text}` };
  }
}
