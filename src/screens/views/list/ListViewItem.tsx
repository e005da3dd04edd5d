import Box from '@mui/material/Box';
import Button from '@mui/material/Button';
import Checkbox from '@mui/material/Checkbox';
import IconButton from '@mui/material/IconButton';
import ListItemButton from '@mui/material/ListItemButton';
import { alpha, type Theme } from '@mui/material/styles';
import { type MouseEvent, useEffect, useRef } from 'react';
import { canFollow } from '~/kernel/text/canFollow';
import { useTexts } from '~/i18n/useTexts';
import { AvatarSize } from '~/components/icons/AvatarSize';
import { CloseIcon, SaveIcon } from '~/components/icons/icons';
import { IconByStatus } from '~/components/icons/IconByStatus';
import { UserAvatar } from '~/components/icons/UserAvatar';
import { AdditionalInfo } from '../actions/AdditionalInfo';
import { getText, ValueText } from '../display/ValueText';
import type { ListRenderItem } from './ListRenderItem';
import { ViewChipField } from './ViewChipField';
import { ViewUserAvatarGroup } from './ViewUserAvatarGroup';

interface Props {
  item: ListRenderItem;
  /** How many chips fit. None means that there is no room for the users either. */
  chipCount: number;
  /** Some row has a document. The others then leave room for its button, so that the columns stay in line. */
  hasDownloads: boolean;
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

const ROW = {
  display: 'flex',
  alignItems: 'center',
  gap: 1,
  minHeight: MIN_HEIGHT_PX,
  pr: 1,
  // Rows out of view are laid out when they are scrolled to.
  contentVisibility: 'auto',
  containIntrinsicHeight: 'auto 64px',
  breakInside: 'avoid',
  '&:hover': { bgcolor: 'action.hover' },
};
/** The whole row shows that the pointer is over it. */
const BUTTON = {
  minWidth: 0,
  minHeight: MIN_HEIGHT_PX,
  '&:not(.Mui-selected):hover': { bgcolor: 'transparent' },
};
const LINE = { borderTop: 1, borderColor: 'divider' };
/** On a phone, the texts need the room. */
const NARROW = { gap: 1, pr: 0 };
const WIDE = { gap: 2 };
/** Columns of one width keep the rows in line. */
const CHIP = { flex: 'none', width: 136 };
const USERS = { display: 'flex', flex: 'none', justifyContent: 'flex-end', width: 88 };
const LABELLED_WIDTH = 120;
const BUTTON_WIDTH = 40;
/** With fewer chips than this, a row has no room for the label of the download. */
const CHIPS_OF_LABELLED = 3;
const SELECTED = ({ palette }: Theme) => ({ '&, &:hover': { bgcolor: alpha(palette.warning[500], SELECTED_OPACITY) } });

function DownloadButton({ address, isLabelled }: { address: string; isLabelled: boolean }) {
  const title = useTexts()('common:common.download');
  // The address may come from what somebody has typed.
  const href = canFollow(address) ? address : undefined;
  if (!isLabelled) {
    return (
      <IconButton component="a" aria-label={title} href={href}>
        <SaveIcon />
      </IconButton>
    );
  }
  return (
    <Button variant="outlined" size="small" startIcon={<SaveIcon />} href={href}>
      {title}
    </Button>
  );
}

/** One item of a list view. */
export function ListViewItem({ item, chipCount, hasDownloads, isFirst, selected, focused, disabled, ...props }: Props) {
  const isWide = chipCount > 0;
  const isLabelled = chipCount >= CHIPS_OF_LABELLED;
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
        aria-current={selected || undefined}
        disabled={disabled}
        onClick={props.onClick}
        // Otherwise a click with Shift would mark the texts between two rows.
        onMouseDown={(event) => event.shiftKey && event.preventDefault()}
        sx={[BUTTON, isWide ? WIDE : NARROW, { pl: props.selectable ? 1 : 2 }]}
      >
        {icon && <IconByStatus status={{ icon: icon.value as string, color: icon.color }} />}
        {avatar && (
          <UserAvatar avatar={avatar.avatar} name={avatar.name} size={isWide ? AvatarSize.Medium : AvatarSize.Small} />
        )}
        <Box sx={{ flex: 1, minWidth: 0, overflowWrap: 'anywhere' }}>
          <ValueText text={title} />
          {description && <ValueText text={description} variant="caption" color="textSecondary" />}
        </Box>
        {item.chips?.slice(0, chipCount).map((chip, index) => (
          <Box key={index} sx={CHIP}>
            <ViewChipField chip={chip} />
          </Box>
        ))}
        {isWide && item.users && (
          <Box sx={USERS}>
            <ViewUserAvatarGroup users={item.users} />
          </Box>
        )}
      </ListItemButton>
      {(docUrl || (isWide && hasDownloads)) && (
        <Box sx={{ flex: 'none', width: isLabelled ? LABELLED_WIDTH : BUTTON_WIDTH }}>
          {docUrl && <DownloadButton address={docUrl} isLabelled={isLabelled} />}
        </Box>
      )}
      {props.removable && (
        <IconButton aria-label={text('common:common.delete')} disabled={disabled} onClick={() => props.onRemove(id)}>
          <CloseIcon />
        </IconButton>
      )}
      {props.showPopover && <AdditionalInfo fields={item.fields ?? []} anchorEl={props.parentElement} />}
    </Box>
  );
}
