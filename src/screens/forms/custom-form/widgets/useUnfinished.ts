import type { WidgetProps } from '@rjsf/utils';
import { useEffect } from 'react';
import type { FormContext } from '../FormContext';

/**
 * A field keeps its value while what is typed is no value yet, and the form must not be submitted then. Call the returned function at each
 * edit, with what is wrong with the text. Another value of the field replaces the text.
 */
export function useUnfinished({ id, value, registry }: WidgetProps): (fault?: string) => void {
  const { unfinished } = registry.formContext as FormContext;
  // The row of a list may be removed with half a date in it.
  useEffect(() => () => void unfinished.delete(id), [unfinished, id, value]);
  return (fault) => {
    if (fault) unfinished.set(id, fault);
    else unfinished.delete(id);
  };
}
