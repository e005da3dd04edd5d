import type { RegistryWidgetsType } from '@rjsf/utils';
import { ButtonSwitcherWidget } from './widgets/ButtonSwitcherWidget';
import { CheckboxesWidget } from './widgets/CheckboxesWidget';
import { CheckboxWidget } from './widgets/CheckboxWidget';
import { DateTimeWidget, DateWidget } from './widgets/DateWidget';
import { RadioWidget } from './widgets/RadioWidget';
import { SelectWidget } from './widgets/SelectWidget';
import { TextareaWidget } from './widgets/TextareaWidget';
import { TextWidget } from './widgets/TextWidget';

/** What draws each simple value, by the name of the widget. The last is the renderer's name for its check box. */
export const getCustomWidgets = () =>
  ({
    checkboxes: CheckboxesWidget,
    radio: RadioWidget,
    datetime: DateTimeWidget,
    date: DateWidget,
    email: TextWidget,
    select: SelectWidget,
    textarea: TextareaWidget,
    text: TextWidget,
    buttonSwitcher: ButtonSwitcherWidget,
    CheckboxWidget,
  }) satisfies RegistryWidgetsType;

export type WidgetName = keyof ReturnType<typeof getCustomWidgets>;
