import TextField from '@mui/material/TextField';
import type { RJSFSchema, WidgetProps } from '@rjsf/utils';
import type { KeyboardEvent } from 'react';
import { KeyboardUtils } from '~/kernel/dom/KeyboardUtils';
import { Helper } from '~/kernel/Helper';
import { toOneLine } from '~/kernel/text/toOneLine';
import { toShownText } from '~/kernel/text/toShownText';
import { matchesPattern } from '../matchesPattern';
import { words } from '../words';
import { useTypedNumber } from './useTypedNumber';
import { useUnfinished } from './useUnfinished';
import { remarkOf } from './widgetLook';

function getInputMode({ type, minimum = -1 }: RJSFSchema, widget: unknown): 'decimal' | 'email' | undefined {
  // The decimal keyboard of an iPhone has no minus.
  if (type === 'number') return Helper.isIOS && minimum < 0 ? undefined : 'decimal';
  return widget === 'email' ? 'email' : undefined;
}

/** A line of text, or a number. */
export function TextWidget(props: WidgetProps) {
  const { id, label, hideLabel, schema, uiSchema, value, options } = props;
  const isNumber = schema.type === 'number';
  const number = useTypedNumber(isNumber ? value : undefined);
  const setFault = useUnfinished(props);

  function change(field: HTMLInputElement | HTMLTextAreaElement): void {
    const typed = isNumber ? number.type(field) : field.value || undefined;
    const isWhole = !Number.isNaN(typed);
    setFault(isWhole ? undefined : words.text('enterNumber'));
    if (isWhole) props.onChange(typed ?? options.emptyValue);
  }

  /** A phone adds a blank to a suggested word or address. Nobody sees it, but the field's pattern may refuse it. */
  function dropUnseenBlank(): void {
    const text = typeof value === 'string' ? value.trim() : '';
    if (text && text !== value && schema.pattern && !matchesPattern(value, schema.pattern)) props.onChange(text);
  }

  /** People close the keyboard of a phone with this key. */
  function onKeyDown(event: KeyboardEvent<HTMLElement>): void {
    if (Helper.isNative || Helper.isMobile) KeyboardUtils.handleEnter(event, { current: event.currentTarget });
  }

  return (
    <TextField
      id={id}
      fullWidth
      label={hideLabel ? undefined : label}
      placeholder={schema.description}
      value={isNumber ? number.text : toOneLine(toShownText(value) ?? '')}
      required={props.required}
      disabled={props.disabled}
      autoFocus={props.autofocus}
      {...remarkOf({ schema, rawErrors: props.rawErrors })}
      onChange={({ target }) => change(target)}
      onBlur={() => {
        number.leave();
        dropUnseenBlank();
        props.onBlur(id, value);
      }}
      onFocus={() => props.onFocus(id, value)}
      slotProps={{
        htmlInput: {
          'aria-label': hideLabel ? label : undefined,
          inputMode: getInputMode(schema, uiSchema?.['ui:widget']),
          onKeyDown,
        },
      }}
    />
  );
}
