import Box from '@mui/material/Box';
import FormHelperText from '@mui/material/FormHelperText';
import type { ArrayFieldTemplateProps } from '@rjsf/utils';
import { useEffect, useRef } from 'react';
import { useTexts } from '~/i18n/useTexts';
import { ButtonWithLabel } from '~/components/lists/items/ButtonWithLabel';
import { getHelperText } from '../widgets/widgetLook';
import { useRowKeys } from './useRowKeys';

/** A list whose rows the user adds and removes. */
export function ArrayFieldTemplate(props: ArrayFieldTemplateProps) {
  const t = useTexts();
  const { title, items, canAdd, disabled, readonly, required, rawErrors, schema, onAddClick } = props;
  const helperText = getHelperText({ schema, rawErrors });
  const elements = useRowKeys(items);
  const rows = useRef<HTMLDivElement>(null);
  const isAdding = useRef(false);
  useEffect(() => {
    if (isAdding.current)
      // The first field may be locked: the number of the row, which a script gives.
      rows.current?.lastElementChild?.querySelector<HTMLElement>(':is(input, textarea, button):enabled')?.focus();
    isAdding.current = false;
  }, [items.length]);

  function add(): void {
    isAdding.current = true;
    onAddClick();
  }

  return (
    <div role="group" aria-label={title}>
      <ButtonWithLabel
        label={title}
        required={required}
        buttonTitle={t('common.add')}
        showButton={canAdd}
        disabled={disabled || readonly}
        onClick={add}
      />
      {items.length > 0 && (
        <Box ref={rows} sx={{ display: 'grid', gap: 1, mt: 1 }}>
          {elements}
        </Box>
      )}
      {helperText && <FormHelperText error={Boolean(rawErrors?.length)}>{helperText}</FormHelperText>}
    </div>
  );
}
