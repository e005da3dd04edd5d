import { action, makeObservable, observableRef } from 'mobx';
import { SortUtils } from '~/kernel/text/SortUtils';
import { logFailure } from '~/server/rest/failures/logFailure';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Sort } from '~/data/core/specification/Sort';
import type { DictionaryValue } from '~/entities/dictionary/Dictionary';
import type { DictionaryValuesParams } from '~/entities/dictionary/DictionaryReadStrategy';
import type { LazySelectionParams } from '~/components/selection/LazySelectionPresenter';
import { LazyTreeSelectionPresenter } from '~/components/selection/LazyTreeSelectionPresenter';
import { SelectionName } from '~/components/selection/SelectionName';
import type { TreeRecord } from '~/components/selection/ViewRecord';
import { ObjectType } from '~/vocabulary/ObjectType';

export type ValueId = DictionaryValue['id'];

/** A value of a dictionary as a selection takes it. */
interface TextValue extends DictionaryValue {
  id: string;
  /** The id as the dictionary has it. */
  valueId: ValueId;
}

/** It also has the value's own fields. */
export type DictionaryRow = TextValue & TreeRecord;

export interface DictionarySelectionParams extends Omit<LazySelectionParams<TextValue, DictionaryRow>, 'sort'> {
  dictionaryType: string;
  isTree?: boolean;
  sortList: readonly Sort[];
  getSelectedValues: (type: string, ids: readonly ValueId[]) => Promise<readonly DictionaryValue[]>;
}

const toTextValue = (value: DictionaryValue): TextValue => ({ ...value, id: String(value.id), valueId: value.id });
const getQuery = () => DomainContextProvider.queryByType(ObjectType.DICTIONARY);

/** Pages through the values of a dictionary, and knows those that a field has chosen. */
export class DictionarySelectionPresenter extends LazyTreeSelectionPresenter<TextValue, DictionaryRow> {
  /** Null for a value that the dictionary no longer has. One that has not been read, or could not be, is missing. */
  private known: ReadonlyMap<string, DictionaryRow | null> = new Map();
  private readonly source: DictionarySelectionParams;

  constructor(params: DictionarySelectionParams) {
    super({ name: SelectionName.DICTIONARY, withSearch: true, ...params });
    this.source = params;
    makeObservable<this, 'known' | 'remember'>(this, { known: observableRef, remember: action });
  }

  /** Reads the rows of the chosen values that are not known yet. */
  async requestSelectedItems(ids: readonly ValueId[]): Promise<void> {
    const missing = ids.filter((id) => !this.known.has(String(id)));
    if (!missing.length) return;
    const { dictionaryType, getSelectedValues } = this.source;
    try {
      const rows = this.toViewDto((await getSelectedValues(dictionaryType, missing)).map(toTextValue));
      this.remember(rows.map((row) => [row.id, row]));
      // A phone's copy may be older than a value that a colleague has chosen.
      if (!OnlineCheck.isAnswering()) return;
      const gone = missing.map(String).filter((id) => !this.known.has(id));
      this.remember(gone.map((id) => [id, null]));
    } catch (failure) {
      logFailure('the chosen values of a dictionary could not be read', failure);
    }
  }

  getRows(ids: readonly ValueId[]): DictionaryRow[] {
    const rows = ids.flatMap((id) => this.known.get(String(id)) ?? []);
    const { sortList } = this.source;
    return SortUtils.getSortedItems(rows, sortList.length ? SortUtils.toSortOrders(sortList) : undefined);
  }

  /** Turns a selection into the ids as the dictionary has them. What could not be read stays as it was in `former`. */
  toValueIds(chosen: readonly string[], former: readonly ValueId[]): ValueId[] {
    return chosen.flatMap((id) => {
      const row = this.known.get(id);
      return row === null ? [] : (row?.valueId ?? former.find((other) => String(other) === id) ?? []);
    });
  }

  override onSelectItem(row: DictionaryRow): void {
    this.remember([[row.id, row]]);
    super.onSelectItem(row);
  }

  requestItems(): Promise<readonly TextValue[]> {
    const { isTree } = this.source;
    return this.readValues(isTree ? { parentId: this.currentFolder?.valueId ?? null } : {});
  }

  /** At the top, the search finds values at any depth. */
  override requestSearchItems(): Promise<readonly TextValue[]> {
    return this.readValues({ parentId: this.currentFolder?.valueId, search: this.searchValue });
  }

  async getFolderById(id: string): Promise<TextValue | undefined> {
    const parentId = this.currentFolder?.parent_id ?? id;
    const folder = await getQuery().getDictionaryValueById(this.source.dictionaryType, parentId);
    return folder && toTextValue(folder);
  }

  override toViewDto(values: readonly TextValue[]): DictionaryRow[] {
    return values.map((value) => ({
      ...value,
      isFolder: value.isFolder === true,
      parentId: value.parent_id ? String(value.parent_id) : null,
      isSelected: this.isItemSelected(value.id),
    }));
  }

  private async readValues(params: DictionaryValuesParams): Promise<TextValue[]> {
    const { dictionaryType, sortList: sort } = this.source;
    const { limit, offset } = this;
    const values = await getQuery().getDictionaryValuesByType(dictionaryType, {
      ...params,
      sort,
      pagination: { limit, offset },
    });
    return values.map(toTextValue);
  }

  private remember(rows: readonly (readonly [string, DictionaryRow | null])[]): void {
    this.known = new Map([...this.known, ...rows]);
  }
}
