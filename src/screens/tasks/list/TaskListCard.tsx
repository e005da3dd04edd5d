import { compareStructural } from 'mobx';
import { memo, useRef, useState } from 'react';
import { TimeProcessor } from '~/kernel/dates/TimeProcessor';
import { translate } from '~/i18n/translate';
import { ActionMenuList } from '~/components/menus/ActionMenuList';
import { AdaptiveMenu } from '~/components/menus/AdaptiveMenu';
import { getScreenType } from '~/components/root/getScreenType';
import type { TaskListItem } from './makeTaskListItem';
import type { TaskActionKind } from './TaskActions';
import { toTaskMenuAction } from './toTaskMenuAction';

export interface TaskCardHandlers {
  onClick: (id: string) => unknown;
  onSelectCheckbox: (id: string, isSelected: boolean) => unknown;
  onAction: (kind: TaskActionKind, id: string) => unknown;
}

export interface TaskCardProps extends TaskCardHandlers {
  task: TaskListItem;
  isRestoreMode: boolean;
}

const text = translate.getTranslate;
const classesOf = (marks: Readonly<Record<string, boolean>>) =>
  Object.keys(marks)
    .filter((name) => marks[name])
    .join(' ');

/** A list has hundreds of cards, so its menus are made when they are first opened, and the button is a plain one. */
function Menu({ id, actions, onAction }: Pick<TaskListItem, 'id' | 'actions'> & Pick<TaskCardProps, 'onAction'>) {
  const buttonRef = useRef<HTMLButtonElement>(null);
  const [anchor, setAnchor] = useState<HTMLElement | null>(null);
  const close = () => setAnchor(null);
  const label = text('controls.menu');
  return (
    <>
      <button
        ref={buttonRef}
        type="button"
        className="x-icon-ellipsis"
        aria-label={label}
        aria-haspopup="menu"
        aria-expanded={Boolean(anchor)}
        onClick={() => setAnchor(anchor ? null : buttonRef.current)}
      />
      {anchor && (
        <AdaptiveMenu
          variant={getScreenType().isMobileScreen ? 'drawer' : 'popper'}
          isOpen
          onClose={close}
          label={label}
          anchorEl={anchor}
          popperPlacement="bottom-end"
        >
          <ActionMenuList
            actions={actions.map((action) => toTaskMenuAction(action, (kind) => onAction(kind, id)))}
            onClickActionMenuItem={close}
          />
        </AdaptiveMenu>
      )}
    </>
  );
}

const CardMenu = memo(Menu, compareStructural);

const Mark = ({ icon, title }: { icon: string; title?: string }) =>
  title ? <i className={icon} role="img" aria-label={title} title={title} /> : <i className={icon} />;

function Card({ task, isRestoreMode, onClick, onSelectCheckbox, onAction }: TaskCardProps) {
  const { id, title, isArchived, actions } = task;
  return (
    <div
      id={`item-${id}`}
      role="listitem"
      className={`task-card is-${task.state} ${classesOf({ 'is-archived': isArchived, 'is-selected': task.isSelected })}`}
      data-ui-test="taskCard"
      onClick={() => onClick(id)}
    >
      {isRestoreMode && (
        <span className="task-checkbox" onClick={(event) => event.stopPropagation()}>
          {isArchived && actions.length > 0 && (
            <input
              type="checkbox"
              aria-label={title || task.code}
              checked={task.isSelected}
              onChange={({ target }) => onSelectCheckbox(id, target.checked)}
            />
          )}
        </span>
      )}
      <span className="task-ring" role="img" aria-label={text(`project.remarks.types.${task.state}`)} />
      <div className="task-body">
        <button type="button" className="task-title">
          <span className="task-code">{task.code}</span>{' '}
          {task.important && (
            <Mark icon="task-important x-icon-notice-fill" title={text('project.remarks.important')} />
          )}
          <span className="task-name">{title}</span>
        </button>
        {(task.place || task.assignUserName || task.assignUserOrgName) && (
          <div className="task-people">
            {task.place && (
              <span className="task-place">
                {task.place.map((name, level) => (
                  <span key={level} className="name-end">
                    {name}
                  </span>
                ))}
              </span>
            )}
            <span className={classesOf({ 'is-deleted': task.isAssignUserDeleted })}>{task.assignUserName}</span>
            <span className={`task-organization ${classesOf({ 'is-deleted': task.isAssignUserOrgDeleted })}`}>
              {task.assignUserOrgName}
            </span>
          </div>
        )}
        <div className="task-marks">
          <span className={`task-dates is-${task.dueState}`}>{task.dates}</span>
          <span className="task-icons">
            {task.hasComment && <Mark icon="x-icon-chat" title={text('project.remarks.hasComment')} />}
            {task.hasImage && <Mark icon="x-icon-photo-size-normal" title={text('project.remarks.hasImage')} />}
            {task.isMspTaskChild && <Mark icon="x-icon-ms" />}
            {task.hasPrecept && <Mark icon="x-icon-assignment" title={text('project.remarks.hasPrecept')} />}
            {task.isSheetTask && <Mark icon="x-icon-pin_draw" title={text('project.remarks.isSheetTask')} />}
          </span>
        </div>
        {isArchived && (
          <div className="task-archived">
            {task.archivedBy && `${text('archive.archivedBy')} ${task.archivedBy} `}
            {text('archive.archivedDate')} {TimeProcessor.format(task.archivedDate, 'dd.mm.yyyy')}
          </div>
        )}
      </div>
      <div className="task-menu" onClick={(event) => event.stopPropagation()}>
        {actions.length > 0 && (!isRestoreMode || isArchived) && <CardMenu {...{ id, actions, onAction }} />}
      </div>
    </div>
  );
}

/** Every reload makes new row objects; only cards whose values have changed are drawn again. */
export const TaskListCard = memo(Card, compareStructural);
