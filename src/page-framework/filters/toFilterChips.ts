import type { ChipSource } from './FilterChipsBlockClass';
import type { FilterNode } from './FilterDefinition';
import { wordValue } from './wordValue';

export function toFilterChips(nodes: Readonly<Record<string, FilterNode>>): Promise<ChipSource[]> {
  return Promise.all(
    Object.values(nodes).map(async (node) => ({
      key: node.key,
      name: node.title,
      description: (await wordValue(node, 'toFilterViewValue')).text,
    })),
  );
}
