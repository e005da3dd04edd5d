import Box from '@mui/material/Box';
import Button from '@mui/material/Button';
import Checkbox from '@mui/material/Checkbox';
import IconButton from '@mui/material/IconButton';
import ListItemButton from '@mui/material/ListItemButton';
import { alpha, type Theme } from '@mui/material/styles';
import { type MouseEvent, useEffect, useRef } from 'react';
import { canFollow } from '~/kernel/text/canFollow';
import { useTexts } from '~/i18n/useTexts';
import { CloseIcon, SaveIcon } from '~/components/icons/icons';
import { IconByValue } from '~/components/icons/IconByValue';
import { UserAvatar } from '~/components/icons/UserAvatar';
import { ThemeUtils } from '~/components/theme/ThemeUtils';
import { AdditionalInfo } from '../actions/AdditionalInfo';
import { getText, ValueText } from '../display/ValueText';
import type { ListRenderItem } from './ListRenderItem';
import { ViewChipField } from './ViewChipField';
import { ViewUserAvatarGroup } from './ViewUserAvatarGroup';

interface Props {
  item: ListRenderItem;
  /** How many chips fit. None means that there is no room for the users either. */
  chipCount: number;
  isFirst: boolean;
  selected: boolean;
  /** Chosen with the arrow keys or the pointer. */
  focused: boolean;
  showPopover: boolean;
  parentElement: Element | null;
  selectable: boolean;
  removable: boolean;
  disabled: boolean;
  onClick: (event: MouseEvent) => void;
  onClickCheckbox: () => void;
  onHover: (id: string) => void;
  onRemove: (id: string) => unknown;
}

const MIN_HEIGHT_PX = 48;
const SELECTED_OPACITY = 0.16;

const toList = <Item,>(value: readonly Item[] | undefined): readonly Item[] => (Array.isArray(value) ? value : []);

const ROW = { display: 'flex', alignItems: 'center', gap: 1, minHeight: MIN_HEIGHT_PX, pr: 1 };
const LINE = { borderTop: 1, borderColor: 'divider' };
const SELECTED = ({ palette }: Theme) => ({ bgcolor: alpha(palette.warning[500], SELECTED_OPACITY) });

/** One item of a list view. */
export function ListViewItem({ item, chipCount, isFirst, selected, focused, disabled, ...props }: Props) {
  const { id, title, description, icon, avatar, docUrl } = item;
  const text = useTexts();
  const row = useRef<HTMLDivElement>(null);
  useEffect(() => {
    // A row under the pointer is in view, and must not move away from it.
    if (focused) row.current?.focus({ preventScroll: row.current.matches(':hover') });
  }, [focused]);

  return (
    <Box
      id={`item-${id}`}
      data-ui-test="viewItem"
      onMouseMove={() => props.onHover(id)}
      sx={[ROW, !isFirst && LINE, selected && SELECTED]}
    >
      {props.selectable && (
        <Checkbox
          checked={selected}
          disabled={disabled}
          slotProps={{ input: { 'aria-label': getText(title) } }}
          onClick={(event) => {
            props.onClickCheckbox();
            props.onClick(event);
          }}
          sx={{ ml: 1 }}
        />
      )}
      <ListItemButton
        ref={row}
        disableRipple
        selected={focused}
        disabled={disabled}
        onClick={props.onClick}
        // Otherwise a click with Shift would mark the texts between two rows.
        onMouseDown={(event) => event.shiftKey && event.preventDefault()}
        sx={{ gap: 2, minWidth: 0, minHeight: MIN_HEIGHT_PX }}
      >
        {icon && (
          <IconByValue
            value={icon.value as string}
            sx={(theme) => ({ color: ThemeUtils.toThemeColor(theme, icon.color) })}
          />
        )}
        {avatar && <UserAvatar avatar={avatar.avatar} name={avatar.name} />}
        <Box sx={{ flex: 1, minWidth: 0, overflowWrap: 'anywhere' }}>
          <ValueText text={title} />
          {description && <ValueText text={description} variant="caption" />}
        </Box>
        {toList(item.chips)
          .slice(0, chipCount)
          .map((chip, index) => (
            <ViewChipField key={index} chip={chip} />
          ))}
        {chipCount > 0 && item.users && <ViewUserAvatarGroup users={toList(item.users)} />}
      </ListItemButton>
      {docUrl && (
        <Button
          variant="outlined"
          size="small"
          startIcon={<SaveIcon />}
          // The address may come from what somebody has typed.
          href={canFollow(docUrl) ? docUrl : undefined}
          sx={{ flex: 'none' }}
        >
          {text('common:common.download')}
        </Button>
      )}
      {props.removable && (
        <IconButton aria-label={text('common:common.delete')} disabled={disabled} onClick={() => props.onRemove(id)}>
          <CloseIcon />
        </IconButton>
      )}
      {props.showPopover && <AdditionalInfo fields={toList(item.fields)} anchorEl={props.parentElement} />}
    </Box>
  );
}
