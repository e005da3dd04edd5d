/*
 * Shows one task by an HTML template that React does not manage: the component renders an empty
 * `div`, and a layout effect draws the template into it and watches `scope`. That object lives as
 * long as the component, and renders copy new values into it, so the row is drawn again only for
 * another template. Keys and taps are handled on the `div`, which they reach by bubbling.
 */
import { compareStructural } from 'mobx';
import { type KeyboardEvent, memo, useLayoutEffect, useRef, useState } from 'react';
import { drawTemplate } from '~/page-framework/dom/drawTemplate';
import { watchScope } from '~/page-framework/dom/watchScope';
import { toTemplateRow } from './makeTaskRow';
import type { TaskCardProps } from './TaskListCard';

interface Props extends TaskCardProps {
  /** The name of the template. */
  template: string;
}

const toRow = ({ task, isRestoreMode }: Pick<TaskCardProps, 'task' | 'isRestoreMode'>) => ({
  ...toTemplateRow(task),
  isSelected: task.isSelected,
  canSelect: isRestoreMode && task.isArchived && task.actions.length > 0,
});

/** A task in the list of an organisation that has rows of its own. */
function Row({ template, onClick, onSelectCheckbox, ...shown }: Props) {
  const place = useRef<HTMLDivElement>(null);
  const [scope] = useState(() => toRow(shown));
  const { id } = shown.task;

  useLayoutEffect(() => {
    const row = drawTemplate(template, { '{{btn-next-class}}': 'tq-btn' }).appendTo(place.current!);
    const watcher = watchScope(row, scope);
    return () => {
      watcher.destroy();
      row.remove();
    };
  }, [template, scope]);
  // Has no dependency list, because it must run after each render; otherwise the scope would keep
  // its first values.
  useLayoutEffect(() => void Object.assign(scope, toRow(shown)));

  const onKeyDown = ({ key, target }: KeyboardEvent) => {
    // Enter pressed on a control inside the row does not open the task.
    if (key === 'Enter' && (target as Element).matches('.def-item')) onClick(id);
  };
  const onTap = (target: Element) => {
    if (!target.closest('.def-checkbox')) onClick(id);
    // A tap on the label also clicks its check box.
    else if (target instanceof HTMLInputElement) onSelectCheckbox(id, target.checked);
  };
  return (
    <div
      ref={place}
      id={`item-${id}`}
      role="listitem"
      data-ui-test="taskCard"
      onKeyDown={onKeyDown}
      onClick={({ target }) => onTap(target as Element)}
    />
  );
}

export const TemplateTaskRow = memo(Row, compareStructural);
