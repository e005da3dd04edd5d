import { CommonLogger } from '~/kernel/base/CommonLogger';
import type { FilterNode, ViewValue } from './FilterDefinition';

/**
 * Asks a filter how its value reads. Without an answer the value speaks for itself: a filter that is on must stay in
 * sight, or nobody could take it off.
 */
export async function wordValue(
  { key, value, valueProcessor, processorParams }: FilterNode,
  question: 'toFilterViewValue' | 'toPopupViewValue',
): Promise<{ text: string; isDeleted: boolean }> {
  let answer: ViewValue | undefined;
  try {
    answer = await valueProcessor?.[question]?.(value ?? '', processorParams);
  } catch (failure) {
    CommonLogger.error(`cannot word the value of the filter "${key}"`, failure);
  }
  return { text: answer?.value ?? String((value as string) ?? ''), isDeleted: Boolean(answer?.options?.isDeleted) };
}
