import { SELECTION_STATUS } from '~/vocabulary/SELECTION_STATUS';
import { BasePaneClass, type PaneOptions } from '../dom/BasePaneClass';
import type { Elements } from '../dom/dom';
import { GroupSelectableListClass } from '../lists/GroupSelectableListClass';
import type { ListItem } from '../lists/ItemStrategy';
import type { SelectableListOptions, SelectableListScope, SelectableRow } from '../lists/SelectableListClass';

export interface GroupScope<View> extends SelectableListScope<View> {
  type: string;
  pos: number;
}

interface GroupedScope<View> {
  items: GroupScope<View>[];
}

export interface GroupedListOptions<Data, View>
  extends Omit<SelectableListOptions<Data, View>, 'scopeDefaults'>, PaneOptions<GroupedScope<View>> {
  /** The keys of `views` are the types of the groups, in their order. */
  listParams?: { views?: Readonly<Record<string, unknown>> };
}

type Group<Data extends ListItem, View extends SelectableRow> = GroupSelectableListClass<Data, View, GroupScope<View>>;

/** Several lists, one below the other, with one selection. The template must give each the class `group-<type>`. */
export class GroupedSelectableListClass<
  Data extends ListItem = SelectableRow,
  View extends SelectableRow = SelectableRow,
> extends BasePaneClass<GroupedScope<View>> {
  private readonly groups = new Map<string, Group<Data, View>>();

  override defineScope(): GroupedScope<View> {
    return { items: [] };
  }

  override init({ scopeDefaults, listParams, ...listOptions }: GroupedListOptions<Data, View> = {}): void {
    super.init({ scopeDefaults });
    for (const type of Object.keys(listParams?.views ?? {})) {
      const scope = { type, isHidden: false, pos: 0 };
      const group = new GroupSelectableListClass<Data, View, GroupScope<View>>({ scope });
      group.init(listOptions);
      this.scope.items.push(group.getScope());
      this.groups.set(type, group);
    }
  }

  override prepareContent(content?: Elements): void {
    super.prepareContent(content);
    this.walkInViews((group, type) => group.prepareContent(content?.find(`.${CSS.escape(`group-${type}`)}`)));
  }

  getView(type: string): Group<Data, View> | undefined {
    return this.groups.get(type);
  }

  walkInViews(visit: (group: Group<Data, View>, type: string) => void): void {
    this.groups.forEach((group, type) => visit(group, type));
  }

  walkInVisibleViews(visit: (group: Group<Data, View>, type: string) => void): void {
    this.walkInViews((group, type) => {
      if (group.isVisible()) visit(group, type);
    });
  }

  setItems = (type: string, items: Data[]): void => this.getView(type)?.setItems(items);
  setVisibility = (type: string, isVisible: boolean): void => this.getView(type)?.setVisibility(isVisible);
  show = (type: string): void => this.setVisibility(type, true);
  hide = (type: string): void => this.setVisibility(type, false);

  selectAll = (): void => this.selectByRule(true);
  selectNone = (): void => this.selectByRule(false);
  selectByRule = (rule: boolean | ((row: View) => boolean)): void =>
    this.walkInViews((group) => group.selectByRule(rule));
  cleanSaved = (): void => this.walkInViews((group) => group.cleanSaved());
  showCheckboxes = (): void => this.walkInViews((group) => group.showCheckboxes());
  hideCheckboxes = (): void => this.walkInViews((group) => group.hideCheckboxes());
  walkInScopeItems = (visit: (row: View) => void): void => this.walkInViews((group) => group.walkInScopeItems(visit));
  loadSelection = (): void => this.walkInVisibleViews((group) => group.loadSelection());

  getScopeItems = (): View[] => this.scope.items.flatMap(({ items }) => items);
  getData = (): Data[] => this.visible().flatMap((group) => group.getData());
  getSelectedItems = (): View[] => this.visible().flatMap((group) => group.getSelectedItems());
  isEmptySelectableList = (): boolean => this.visible().every((group) => group.isEmptySelectableList());
  count = (): number => [...this.groups.values()].reduce((sum, group) => sum + group.count(), 0);
  countAll = (): number => this.count();
  countVisible = (): number => this.getData().length;

  getSelectionStatus(): SELECTION_STATUS {
    const selectable = this.visible().filter((group) => !group.isEmptySelectableList());
    const [first = SELECTION_STATUS.NONE, ...others] = selectable.map((group) => group.getSelectionStatus());
    return others.every((status) => status === first) ? first : SELECTION_STATUS.PARTIAL;
  }

  private visible(): Group<Data, View>[] {
    return [...this.groups.values()].filter((group) => group.isVisible());
  }
}
