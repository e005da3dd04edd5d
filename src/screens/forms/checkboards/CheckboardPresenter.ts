import { action, computed, makeObservable, observable, observableRef, runInAction } from 'mobx';
import { followEvents, onlyIf } from '~/kernel/base/followEvents';
import type { Release } from '~/kernel/base/Release';
import { makePauses } from '~/kernel/async/makePauses';
import { LsStorage } from '~/kernel/storage/LsStorage';
import { ObjectSearch } from '~/kernel/text/ObjectSearch';
import { latestOnly } from '~/kernel/values/latestOnly';
import { showLostConnection } from '~/server/rest/failures/showLostConnection';
import { afterGaps } from '~/data/sync/afterGaps';
import type { Checkboard } from '~/entities/checkboard/Checkboard';
import type { Dictionary, DictionaryValue } from '~/entities/dictionary/Dictionary';
import type { FormInstance } from '~/entities/form-instance/FormInstance';
import { Route } from '~/page-framework/router/Route';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import { CheckboardEvents } from '~/vocabulary/events/entities/CheckboardEvents';
import { FormInstanceEvents } from '~/vocabulary/events/entities/FormInstanceEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { CheckboardCellPresenter } from './CheckboardCellPresenter';
import { CheckboardUIController } from './CheckboardUIController';
import { getStatusId } from './getStatusId';
import { type BoardLayout, layOutCells } from './layOutCells';
import { STATUS_DICTIONARY, statuses } from './statuses';

/** The rows or the columns of a board. */
export interface BoardSide {
  /** What the values are, such as "Floor". */
  name: string;
  values: readonly DictionaryValue[];
}

/** Holds a JSON truth value. */
const HINT_KEY = 'isOpenHelpMessage';
const NO_SIDE: BoardSide = { name: '', values: [] };
/** The row that a phone has shown last, by board. From another one, its user might accept the work of another floor. */
const lastRows = new LsStorage<Record<string, DictionaryValue['id']>>('checkboard-rows');
/**
 * The argument of the address for this row. When a phone has ended the app, local storage is half a minute behind, but
 * the last address opens.
 */
const ROW = 'row';

/** One board: a table in which work is accepted place by place. */
export class CheckboardPresenter {
  rowDictionary = NO_SIDE;
  columnDictionary = NO_SIDE;
  /** By row and column, in the order of the dictionaries above. */
  checkboardData: BoardLayout['cells'] = [];
  loadingCheckboard = true;
  hasFailed = false;
  /** The row that a phone shows. */
  currentRowValueIndex = 0;
  searchValue = '';
  /** Whether the hint is shown that tells how to scroll sideways. */
  isOpenHelpMessage = localStorage.getItem(HINT_KEY) !== 'false';
  /** The id of the board, which the address names. */
  private id?: string;
  private readonly formInstances = new Map<string, FormInstance>();
  /** The statuses by the ids of the cells, so that a change draws its own cell and no other. */
  private readonly statusIds = observable.map<string, unknown>([], { deep: false });
  private readonly changedIds = new Set<string>();
  private readonly readings = latestOnly();
  private reading?: Promise<void>;
  private saving?: Promise<unknown>;
  /** Asks before it closes, also when the page has been left. */
  readonly checkboardCell = new CheckboardCellPresenter((instance) => this.updateFormInstance(instance));

  constructor(
    private readonly onTitle: (title: string | undefined) => void,
    private readonly controller = new CheckboardUIController(),
  ) {
    makeObservable<this, 'take' | 'clear'>(this, {
      rowDictionary: observableRef,
      columnDictionary: observableRef,
      checkboardData: observableRef,
      loadingCheckboard: observable,
      hasFailed: observable,
      currentRowValueIndex: observable,
      searchValue: observable,
      sortedRowCells: computed,
      isOpenHelpMessage: observable,
      setCurrentRowValueIndex: action,
      onEnterSearchValue: action,
      closeHelperMessage: action,
      take: action,
      clear: action,
    });
  }

  /** Shows the board that the address names, until released. */
  open(): Release {
    const releases = [
      followEvents(
        [
          onlyIf(FormInstanceEvents.onUpdated, ({ id }) => {
            // A board that is being read may have been sent before this change.
            const isShown = this.loadingCheckboard || this.formInstances.has(id);
            if (isShown) this.changedIds.add(id);
            return isShown;
          }),
        ],
        () => this.readChangedCells(),
      ),
      followEvents([onlyIf(CheckboardEvents.onUpdated, ({ id }) => id === this.id)], () => this.requestCheckboard()),
      followEvents(
        [
          afterGaps,
          onlyIf(OnlineCheckEvents.online, () => this.hasFailed),
          onlyIf(CheckboardEvents.onRemove, (ids) => Boolean(this.id && this.id in ids)),
        ],
        () => this.reload(),
      ),
    ];
    this.begin();
    return () => {
      for (const release of releases) release();
      this.clear();
    };
  }

  /** The address may change while the page stays. */
  followAddress(): void {
    if (RouteCommander.getKey('checkboard-id') === this.id) return;
    this.clear();
    this.begin();
  }

  /** Reads the board, its headings and its cells. What is shown stays until then. */
  reload = (): Promise<void> => {
    runInAction(() => {
      this.hasFailed = false;
      this.loadingCheckboard = !this.checkboardData.length;
    });
    return (this.reading = this.read());
  };

  /** The status that a cell shows. */
  getStatus(id: string): DictionaryValue | undefined {
    return statuses.find(this.statusIds.get(id));
  }

  /**
   * Corrects the shown status of each cell for which the form's hook "onChange" returns another than the stored one.
   * For thousands of cells the hooks take as long as the drawing, so the screen calls this when it has drawn them.
   */
  async runHooks(cells: readonly (string | undefined)[]): Promise<void> {
    const pause = makePauses();
    for (const id of cells) {
      const instance = id && this.formInstances.get(id);
      if (instance) this.setFormInstance(instance);
      await pause();
    }
  }

  /** Opens the dialog of a cell. */
  handleClickElementInColumn = (row: number, column: number): void => {
    const { rowDictionary, columnDictionary } = this;
    const id = this.checkboardData[row]?.[column];
    if (!id) return;
    void this.checkboardCell.open(id, {
      rowDictionaryName: rowDictionary.name,
      rowDictionaryValue: rowDictionary.values[row],
      columnDictionaryName: columnDictionary.name,
      columnDictionaryValue: columnDictionary.values[column],
    });
  };

  setCurrentRowValueIndex = (index: number): void => {
    this.currentRowValueIndex = index;
    const row = this.rowDictionary.values[index];
    if (!this.id || !row) return;
    lastRows.save({ ...lastRows.read(), [this.id]: row.id });
    const others = Route.getSubKeys().filter((argument) => !argument.startsWith(`${ROW}=`));
    Route.replaceArgs([...others, `${ROW}=${encodeURIComponent(row.id)}`].join('/'));
  };

  get sortedRowCells(): readonly DictionaryValue[] {
    const matches = ObjectSearch.createFieldDataChecker(this.searchValue);
    return this.rowDictionary.values.filter(({ name }) => matches(name));
  }

  /** The field shows this text. If it were changed here, a phone's keyboard would repeat the typed word. */
  onEnterSearchValue = (text: string): void => {
    this.searchValue = text;
  };

  closeHelperMessage = (): void => {
    localStorage.setItem(HINT_KEY, 'false');
    this.isOpenHelpMessage = false;
  };

  async updateFormInstance(instance: FormInstance): Promise<FormInstance> {
    const saving = this.controller.updateFormInstance(instance);
    this.saving = Promise.allSettled([this.saving, saving]);
    const stored = await saving;
    this.setFormInstance(stored);
    return stored;
  }

  private begin(): void {
    this.id = RouteCommander.getKey('checkboard-id');
    // The header still has the title of the board before.
    this.onTitle('checkboard.title');
    void this.reload();
  }

  private async read(): Promise<void> {
    const isNewest = this.readings.next();
    try {
      const checkboard = await this.requestCheckboard();
      const { rowReferenceName = '', columnReferenceName = '' } = checkboard ?? {};
      const [dictionaries, instances] = checkboard
        ? await Promise.all([
            this.controller.getDictionariesByIds([STATUS_DICTIONARY, rowReferenceName, columnReferenceName]),
            this.afterSaves(() => this.controller.getFormInstanceByParentId(checkboard.id)),
          ])
        : [[], []];
      if (!isNewest()) return;
      const find = (type: string) => dictionaries.find(({ dictionaryType }) => dictionaryType === type);
      statuses.take(find(STATUS_DICTIONARY)?.values);
      this.take(instances, find(rowReferenceName), find(columnReferenceName));
    } catch (failure) {
      if (!isNewest()) return;
      runInAction(() => {
        this.loadingCheckboard = false;
        this.hasFailed = true;
      });
      showLostConnection('a checkboard could not be read', failure);
    }
  }

  /** Without an id there is nothing to ask for. */
  private async requestCheckboard(): Promise<Checkboard | undefined> {
    const { id } = this;
    const checkboard = id ? await this.controller.getCheckboardById(id) : undefined;
    if (checkboard && id === this.id) this.onTitle(checkboard.title);
    return checkboard;
  }

  private take(instances: readonly FormInstance[], rows?: Dictionary, columns?: Dictionary): void {
    // Not `instance.metadata`, which would run the hooks of every form before anything is drawn.
    const items = instances.map(({ id, base }) => ({ id, metadata: base.metadata }));
    const layout = layOutCells(items, rows?.values ?? [], columns?.values ?? []);
    const shownRow = this.rowDictionary.values[this.currentRowValueIndex]?.id;
    const linkedRow = layout.rows.find(({ id }) => encodeURIComponent(id) === RouteCommander.getKey(ROW))?.id;
    const shownId = shownRow ?? linkedRow ?? lastRows.read()?.[this.id ?? ''];
    const shownIndex = layout.rows.findIndex(({ id }) => id === shownId);
    this.formInstances.clear();
    for (const instance of instances) this.formInstances.set(instance.id, instance);
    this.statusIds.replace(instances.map(({ id, base }) => [id, getStatusId(base)] as const));
    this.rowDictionary = { name: rows?.name ?? '', values: layout.rows };
    this.columnDictionary = { name: columns?.name ?? '', values: layout.columns };
    this.checkboardData = layout.cells;
    const lastIndex = Math.max(0, layout.rows.length - 1);
    this.currentRowValueIndex = shownIndex < 0 ? Math.min(this.currentRowValueIndex, lastIndex) : shownIndex;
    this.loadingCheckboard = this.hasFailed = false;
  }

  private async readChangedCells(): Promise<void> {
    await this.reading;
    const ids = [...this.changedIds].filter((id) => this.formInstances.has(id));
    this.changedIds.clear();
    try {
      const instances = await this.afterSaves(() => this.controller.getFormInstancesByIds(ids));
      for (const instance of instances) this.setFormInstance(instance);
    } catch (failure) {
      // The next change of any cell reads these too.
      for (const id of ids) this.changedIds.add(id);
      throw failure;
    }
  }

  /** What is read beside a save may lack it, and would show the user his former values. */
  private async afterSaves<Answer>(read: () => Promise<Answer>): Promise<Answer> {
    for (;;) {
      await this.saving;
      const { saving } = this;
      const answer = await read();
      if (saving === this.saving) return answer;
    }
  }

  private setFormInstance(instance: FormInstance): void {
    // The user may have gone on to another board.
    if (!this.formInstances.has(instance.id)) return;
    this.formInstances.set(instance.id, instance);
    runInAction(() => this.statusIds.set(instance.id, getStatusId(instance)));
  }

  private clear(): void {
    this.readings.drop();
    this.changedIds.clear();
    this.formInstances.clear();
    this.statusIds.clear();
    this.id = undefined;
    this.rowDictionary = this.columnDictionary = NO_SIDE;
    this.checkboardData = [];
    this.currentRowValueIndex = 0;
    this.searchValue = '';
    this.loadingCheckboard = true;
    this.hasFailed = this.isOpenHelpMessage = false;
  }
}
