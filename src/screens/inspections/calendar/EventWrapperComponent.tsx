import type { EventWrapperProps } from 'react-big-calendar';
import { cloneElement, type ComponentType, type CSSProperties, type ReactElement } from 'react';
import type { CalendarItem } from './CalendarItem';
import { INDENT_BETWEEN_EVENT } from './constants';

type Item = ReactElement<{ style: CSSProperties }>;

export interface WrapperProps extends Omit<EventWrapperProps<CalendarItem>, 'className'> {
  type: 'time' | 'date';
  className?: string;
  children: Item;
}

const DRAG_PREVIEW_CLASS = 'rbc-addons-dnd-drag-preview';

/**
 * Places an item of the day and week views. Its height is the length of the booking; overlapping ones stand side by
 * side.
 */
function place({ type, event, className, children }: WrapperProps): Item {
  // While the user drags an item or its edge, only the library knows the new times.
  if (type !== 'time' || className?.includes(DRAG_PREVIEW_CLASS)) return children;
  const { top, left, width, height } = children.props.style;
  return cloneElement(children, {
    style: {
      ...children.props.style,
      top: `calc(${top} + ${INDENT_BETWEEN_EVENT}px)`,
      left: `calc(${left} + ${INDENT_BETWEEN_EVENT}px)`,
      width: `calc(${width} - ${2 * INDENT_BETWEEN_EVENT}px)`,
      height: event.isEventWithoutTime || !height ? 'auto' : event.height,
      // A booking may end on another day, but is drawn only to the end of this one.
      maxHeight: `calc(100% - ${top} - ${INDENT_BETWEEN_EVENT}px)`,
    },
  });
}

/** Makes the component that draws an item in its place, inside the wrapper for drag and drop if there is one. */
export const makeEventWrapperComponent = (Extension?: ComponentType<WrapperProps>) =>
  function EventWrapperComponent(props: WrapperProps) {
    const item = place(props);
    return Extension ? <Extension {...props}>{item}</Extension> : item;
  };
