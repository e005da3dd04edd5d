import type { WidgetProps } from '@rjsf/utils';
import { useEffect, useRef } from 'react';
import type { FormContext } from '../FormContext';

/**
 * A field keeps its value while what is typed is no value yet, and the form must not be submitted then. Call the
 * returned function at each edit, with what is wrong with the text. Another value of the field replaces the text.
 */
export function useUnfinished({ id, value, registry }: WidgetProps): (fault?: string) => void {
  const { unfinished } = registry.formContext as FormContext;
  const latest = useRef<{ fault?: string; value?: unknown }>({});
  useEffect(() => {
    // A row of a list gets another id when one before it is removed.
    const { fault } = latest.current;
    if (fault && latest.current.value === value) unfinished.set(id, fault);
    // It may also be removed itself, with half a date in it.
    return () => void unfinished.delete(id);
  }, [unfinished, id, value]);
  return (fault) => {
    latest.current = { fault, value };
    if (fault) unfinished.set(id, fault);
    else unfinished.delete(id);
  };
}
