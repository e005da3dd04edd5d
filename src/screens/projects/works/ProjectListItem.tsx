import { compareStructural } from 'mobx';
import { observer } from 'mobx-react-lite';
import { memo, type MouseEvent, useRef } from 'react';
import { useLongPress } from 'use-long-press';
import { translate } from '~/i18n/translate';
import { CheckboxOnIcon } from '~/components/icons/icons';
import { PopoverMenu } from '~/components/menus/PopoverMenu';
import { getScreenType } from '~/components/root/getScreenType';
import { HoverableCheckbox } from './HoverableCheckbox';
import type { ProjectListViewModel } from './ProjectListViewModel';
import { toMenuAction } from './toMenuAction';
import { WorkCounters } from './WorkCounters';
import type { WorkRow } from './WorkRow';

interface Props {
  item: WorkRow;
  viewModel: ProjectListViewModel;
  restoreMode: boolean;
  selectMode: boolean;
}

const LONG_PRESS = { threshold: 500, cancelOnMovement: 10 };
/** The same icons as in the older rows. */
const PROJECT_ICON = <i className="x-icon-location-city" />;
const ARCHIVED_ICON = <i className="x-icon-deleted" />;

type MenuProps = Pick<WorkRow, 'id' | 'actions' | 'canSelect' | 'isRemoved'> & Pick<Props, 'viewModel'>;

const Menu = observer(({ viewModel, ...item }: MenuProps) => {
  const { isMobileScreen } = getScreenType();
  const select = {
    title: translate.getTranslate('selected-list.select'),
    icon: <CheckboxOnIcon />,
    disabled: !item.canSelect,
    onClick: () => viewModel.onSelectCheckBox(item.id, true),
  };
  const actions = item.actions.map((each) =>
    toMenuAction(each, (kind, anchor) => viewModel.onAction(kind, anchor, item.id)),
  );
  return (
    <PopoverMenu
      options={isMobileScreen ? [select, ...actions] : actions}
      variant={isMobileScreen ? 'drawer' : 'popper'}
      disabled={item.isRemoved}
    />
  );
});

const RowMenu = memo(Menu, compareStructural);

const Row = observer(({ item, viewModel, restoreMode, selectMode }: Props) => {
  // The counters and the menu get only their own fields, so that a new name does not draw them again.
  const { id, name, opened, completed, verified, isExtraInfoLoaded, actions, canSelect, isRemoved } = item;
  const { isMobileScreen } = getScreenType();
  // The browser sends a click after a long press, which would deselect the row again.
  const isHeld = useRef(false);
  const press = useLongPress(
    () => {
      isHeld.current = true;
      viewModel.onItemLongTap(id);
    },
    { ...LONG_PRESS, onStart: () => (isHeld.current = false) },
  )();
  const onClick = ({ detail: clicks }: MouseEvent) => {
    if (!isHeld.current || !clicks) viewModel.onItemClick(id);
  };
  const documents = translate.getTranslate('project.works.hasDocuments');
  const marks = { 'is-selected': item.isSelected, 'is-archived': item.isArchived, 'is-removed': item.isRemoved };

  return (
    <div
      role="listitem"
      className={['work-row', ...Object.keys(marks).filter((mark) => marks[mark as 'is-removed'])].join(' ')}
      data-ui-test="workRow"
    >
      <HoverableCheckbox
        icon={!selectMode && (item.isArchived ? ARCHIVED_ICON : PROJECT_ICON)}
        label={name}
        checked={item.isSelected}
        disabled={!item.canSelect}
        onChange={(checked) => viewModel.onSelectCheckBox(id, checked)}
      />
      <div className="work-body no-selection-deep" {...press} onClick={onClick}>
        <button type="button" className="work-name">
          <span className="work-name-lines">
            <span>{name}</span>
          </span>
        </button>
        {!restoreMode && !isMobileScreen && item.hasDocuments && (
          <button
            type="button"
            className="work-documents x-icon-archive"
            title={documents}
            aria-label={documents}
            disabled={selectMode}
            onClick={(event) => {
              event.stopPropagation();
              viewModel.onDocumentsIconClick(id);
            }}
          />
        )}
        {!restoreMode && <WorkCounters {...{ opened, completed, verified, isExtraInfoLoaded }} />}
      </div>
      <div className="work-menu">
        {(!restoreMode || item.isArchived) && <RowMenu {...{ id, actions, canSelect, isRemoved, viewModel }} />}
      </div>
    </div>
  );
});

/** Every reload makes new row objects; only rows whose values have changed are drawn again. */
export const ProjectListItem = memo(Row, compareStructural);
