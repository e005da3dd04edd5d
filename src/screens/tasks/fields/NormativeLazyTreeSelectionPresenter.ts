import { Helper } from '~/kernel/Helper';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { BeginGroupSpecification, EndGroupSpecification } from '~/data/core/specification/queryTokens';
import type { ReadOptions } from '~/data/core/ReadOptions';
import { Sort } from '~/data/core/specification/Sort';
import { SpecificationBuilder } from '~/data/core/specification/SpecificationBuilder';
import type { Normative } from '~/entities/normative/Normative';
import type { NormativeGroup } from '~/entities/normative-group/NormativeGroup';
import { NormativeUtils } from '~/entities/normative-group/NormativeUtils';
import type { LazySelectionParams } from '~/components/selection/LazySelectionPresenter';
import { LazyTreeSelectionPresenter } from '~/components/selection/LazyTreeSelectionPresenter';
import { SelectionName } from '~/components/selection/SelectionName';
import type { TreeRecord } from '~/components/selection/ViewRecord';
import { NormativeEvents } from '~/vocabulary/events/entities/NormativeEvents';
import { NormativeGroupEvents } from '~/vocabulary/events/entities/NormativeGroupEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { words } from './words';

type Entry = Normative | NormativeGroup;

export interface NormativeRow extends TreeRecord {
  description?: string;
}

const normatives = () => DomainContextProvider.queryByType(ObjectType.NORMATIVE);
const groups = () => DomainContextProvider.queryByType(ObjectType.NORMATIVE_GROUP);
const isGroup = (entry: Entry): entry is NormativeGroup => entry.type === ObjectType.NORMATIVE_GROUP;

/** Walks the regulatory documents down to their clauses, one of which can be chosen. */
export class NormativeLazyTreeSelectionPresenter extends LazyTreeSelectionPresenter<Entry, NormativeRow> {
  constructor(params: LazySelectionParams<Entry, NormativeRow>) {
    super({
      name: SelectionName.NORMATIVE_TREE,
      defaultTitle: words.text('select-normative.title'),
      withSearch: true,
      updateEvents: [...Object.values(NormativeGroupEvents), ...Object.values(NormativeEvents)],
      ...params,
    });
  }

  override getCurrentAncestry(): string {
    const { currentFolder } = this;
    return NormativeUtils.createNormativeAncestry(
      currentFolder && { id: currentFolder.id, ancestry: currentFolder.ancestry ?? undefined },
    );
  }

  /** A level lists its groups, and its clauses only where it has no groups. */
  async requestItems(): Promise<Entry[]> {
    const level = this.getAncestrySpecification(this.getCurrentAncestry());
    const options = (field: string): ReadOptions => ({ ...this.getRequestOptions(), sort: Sort.asc(field) });
    const [ofGroups, ofNormatives] = [options('title'), options('maskedTitle')];
    const found = await groups().getWhere(level, ofGroups);
    return found.length ? found : normatives().getWhere(level, ofNormatives);
  }

  override requestSearchItems(): Promise<Entry[]> {
    const found = new SpecificationBuilder().addSpecification(this.getSearchAncestrySpecification());
    this.addEmptyAndSpecification(found);
    if (Helper.isNative) found.addSpecification(BeginGroupSpecification());
    found.field('maskedTitle').contains(this.searchValue);
    this.addEmptyOrSpecification(found);
    found.field('maskedDescription').contains(this.searchValue);
    if (Helper.isNative) found.addSpecification(EndGroupSpecification());
    return normatives().findWhere(found.asSpecification(), {
      ...this.getRequestOptions(),
      sort: Sort.asc('maskedTitle'),
    });
  }

  getFolderById(id: string): Promise<NormativeGroup | undefined> {
    return groups().getById(id);
  }

  override toViewDto(entries: readonly Entry[]): NormativeRow[] {
    return entries.map((entry) => {
      const { id, type, ancestry, parentId } = entry;
      const text = isGroup(entry)
        ? { name: entry.title ?? '' }
        : {
            name: entry.maskedTitle || entry.paragraph || '',
            description: entry.maskedDescription || entry.description,
          };
      return { id, type, ancestry, parentId, isFolder: isGroup(entry), isSelected: this.isItemSelected(id), ...text };
    });
  }
}
