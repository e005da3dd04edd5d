import { useMemo } from 'react';
import { Calendar, type CalendarProps } from 'react-big-calendar';
import withDragAndDrop from 'react-big-calendar/lib/addons/dragAndDrop';
import 'react-big-calendar/lib/addons/dragAndDrop/styles.css';
import 'react-big-calendar/lib/css/react-big-calendar.css';
import type { CalendarItem } from './CalendarItem';
import { makeEventWrapperComponent } from './EventWrapperComponent';

/**
 * The calendar with items in their place. The extension would join two wrappers to a new component at every render, and
 * all items would be mounted again. Here it finds none, and its own is joined once.
 */
export function PlainCalendarComponent({ components, ...props }: CalendarProps<CalendarItem>) {
  const extension = components?.eventWrapper as Parameters<typeof makeEventWrapperComponent>[0];
  const eventWrapper = useMemo(() => makeEventWrapperComponent(extension), [extension]);
  return <Calendar<CalendarItem> {...props} components={{ ...components, eventWrapper } as typeof components} />;
}

// The bundler leaves the CommonJS module's `default` unopened, against its type.
const extend = (withDragAndDrop as unknown as { default: typeof withDragAndDrop }).default;

export const DragAndDropCalendarComponent = extend<CalendarItem>(PlainCalendarComponent);
