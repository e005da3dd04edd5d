import MenuItem from '@mui/material/MenuItem';
import TextField from '@mui/material/TextField';
import type { WidgetProps } from '@rjsf/utils';
import { useTexts } from '~/i18n/useTexts';
import { DropDownIcon } from '~/components/icons/icons';
import { useListOfField } from '~/components/root/useListOfField';
import { DISABLE_OPACITY } from '~/components/theme/DISABLE_OPACITY';
import { remarkOf } from './widgetLook';

const MENU = {
  anchorOrigin: { vertical: 'bottom', horizontal: 'left' },
  transformOrigin: { vertical: 'top', horizontal: 'left' },
} as const;

/** One value of a list that opens below the field, or several. */
export function SelectWidget({ id, label, hideLabel, schema, value, options, multiple, ...props }: WidgetProps) {
  const t = useTexts();
  const list = useListOfField();
  const { enumOptions = [], enumDisabled = [], emptyValue } = options;
  // A list must get a list, whatever the form had stored before it became one.
  const shown = multiple ? [value ?? []].flat() : (value ?? '');
  const labelOf = (chosen: unknown) => {
    const option = enumOptions.find(({ value: each }) => each === chosen);
    if (option) return option.label;
    // Among several values, one whose option was removed from the form no longer counts, and can't be taken back.
    if (multiple) return '';
    // An empty field would hide what is stored, and why the form can't be saved.
    return typeof chosen === 'string' || typeof chosen === 'number' ? String(chosen) : '';
  };
  const drawChosen = (chosen: unknown) => {
    const texts = [chosen].flat().map(labelOf).filter(Boolean).join(', ');
    // Keeps the height of the empty field.
    return texts || <span className="placeholder">{schema.description ?? '\u200B'}</span>;
  };
  return (
    <TextField
      id={id}
      select
      fullWidth
      label={hideLabel ? undefined : label}
      value={shown}
      required={props.required}
      disabled={props.disabled}
      autoFocus={props.autofocus}
      {...remarkOf({ schema, rawErrors: props.rawErrors })}
      onChange={({ target }) => props.onChange((target.value as unknown) === '' ? emptyValue : target.value)}
      onBlur={() => props.onBlur(id, value)}
      onFocus={() => props.onFocus(id, value)}
      slotProps={{
        select: {
          ...list,
          multiple,
          displayEmpty: true,
          IconComponent: DropDownIcon,
          renderValue: drawChosen,
          MenuProps: MENU,
        },
      }}
      sx={{ '& .placeholder': { color: 'text.secondary', opacity: props.disabled ? DISABLE_OPACITY : undefined } }}
    >
      {!multiple && !props.required && shown !== '' && <MenuItem value="">{t('common.reset')}</MenuItem>}
      {enumOptions.map((option) => (
        <MenuItem
          key={String(option.value)}
          value={option.value}
          disabled={enumDisabled.includes(option.value)}
          sx={{ '& + &': { borderTop: 1, borderColor: 'divider' } }}
        >
          {option.label}
        </MenuItem>
      ))}
    </TextField>
  );
}
