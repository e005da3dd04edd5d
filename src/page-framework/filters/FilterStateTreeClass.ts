import { FlatTreeClass } from '~/kernel/collections/FlatTreeClass';
import type { FilterDefinition, FilterNode, FilterState } from './FilterDefinition';
import { FilterTreeConst } from './FilterTreeConst';

const { STATE, DEFAULT_VALUE } = FilterTreeConst;

/** Which filters are on, and with which values. A group is on while a filter below it is. */
export class FilterStateTreeClass {
  private readonly tree = new FlatTreeClass<FilterNode>();

  setFilters(definitions: readonly FilterDefinition[] = []): void {
    this.tree.setTree(
      definitions.map(({ children = [], valueOptions = {}, uiTestId = '', ...definition }) => ({
        ...definition,
        id: definition.key,
        children: [...children],
        valueOptions,
        uiTestId,
        state: STATE.DISABLED,
        value: DEFAULT_VALUE,
      })),
    );
  }

  getItem(key: string): FilterNode | undefined {
    return this.tree.get(key);
  }

  getParent(key: string): FilterNode | undefined {
    return this.getItem(key) && this.tree.getParent(key);
  }

  getChildren(key = ''): FilterNode[] {
    return this.tree.getChildren(key);
  }

  /** Also true for the direct children of the root group. */
  isRoot(key: string): boolean {
    return !this.getParent(key)?.id;
  }

  getItems(): FilterNode[] {
    const nodes: FilterNode[] = [];
    this.walkInItems((node) => nodes.push(node));
    return nodes;
  }

  walkInItems(visit: (node: FilterNode) => unknown): void {
    this.tree.walkInItems((node) => visit(node));
  }

  setValue(key: string, value: unknown): void {
    const node = this.getItem(key);
    if (node) node.value = value;
  }

  setState(key: string, state: number): void {
    const node = this.getItem(key);
    if (!node) return;
    node.state = state;
    this.updateParentsState();
  }

  disableAllChildren(key: string): void {
    if (!this.getItem(key)) return;
    for (const node of this.tree.getAllChildren(key)) node.state = STATE.DISABLED;
    this.updateParentsState();
  }

  clear(): void {
    this.walkInItems((node) => Object.assign(node, { state: STATE.DISABLED, value: DEFAULT_VALUE }));
  }

  /** Expects values in their stored form, and converts them with `toInternalValue`. */
  setStatesAndValues(stored: Readonly<Record<string, FilterState>>): void {
    this.walkInItems((node) => {
      if (!Object.hasOwn(stored, node.key)) return;
      const { state, value } = stored[node.key]!;
      node.state = state;
      node.value = node.valueProcessor ? node.valueProcessor.toInternalValue(value) : value;
    });
    this.updateParentsState();
  }

  updateParentsState(): void {
    this.walkInItems((node) => {
      const below = this.tree.getAllChildren(node.key);
      if (!below.length) return;
      // The state of an inner group may not be updated yet, so only filters count.
      const isOn = below.some(({ children, state }) => !children.length && state === STATE.ENABLED);
      node.state = isOn ? STATE.ENABLED : STATE.DISABLED;
    });
  }

  copyState(other: FilterStateTreeClass): void {
    this.tree.setTree(other.getItems().map((node) => ({ ...node })));
  }
}
