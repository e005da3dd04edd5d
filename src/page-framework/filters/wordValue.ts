import { CommonLogger } from '~/kernel/base/CommonLogger';
import type { FilterNode, ViewValue } from './FilterDefinition';

/**
 * Returns the text to display for a filter's value. Falls back to the raw value if the processor fails or returns
 * nothing: an enabled filter must stay visible, or the user could not remove it.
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
