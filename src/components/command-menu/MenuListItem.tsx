import Box from '@mui/material/Box';
import List from '@mui/material/List';
import ListItem from '@mui/material/ListItem';
import ListItemButton from '@mui/material/ListItemButton';
import Tooltip from '@mui/material/Tooltip';
import Typography from '@mui/material/Typography';
import { useTexts } from '~/i18n/useTexts';
import type { ScreenFlags } from '../dialogs/parts/ScreenFlags';
import { DISABLE_OPACITY } from '../theme/DISABLE_OPACITY';
import { translucentSurface } from '../theme/translucentSurface';
import type { CommandMenuOption } from './CommandMenuOption';
import { MarkedTitle } from './MarkedTitle';

interface Props extends Pick<ScreenFlags, 'isMobileScreen' | 'isTabletScreen'> {
  /** By the translation key of their group's title. */
  menuOptions: Readonly<Record<string, readonly CommandMenuOption[]>> | null;
  /** Called with the option's id to open its second level, or without an id after an option's `onClick` has run. */
  onClickOption?: (id?: string) => void;
  hasSearchValue?: boolean;
  isHideGroupName?: boolean;
}

const WIDE = { pt: 2.5, '&:first-of-type': { pt: 3 } };
const NARROW = { pt: 1, '&:first-of-type': { pt: 1.5 }, '&:last-of-type': { pb: 1 } };

export function MenuListItem({
  menuOptions,
  onClickOption,
  hasSearchValue,
  isHideGroupName,
  isMobileScreen,
  isTabletScreen,
}: Props) {
  const t = useTexts();
  const isNarrow = isMobileScreen || isTabletScreen;
  const inset = isMobileScreen ? 2.5 : 3;

  function choose({ id, disabled, data, onClick }: CommandMenuOption): void {
    if (disabled) return;
    if (data && onClickOption) return onClickOption(id);
    if (!onClick) return;
    onClick();
    onClickOption?.();
  }

  const drawOption = (option: CommandMenuOption) => (
    <ListItem key={option.id} disablePadding>
      <Tooltip
        placement="bottom"
        describeChild
        title={option.tooltipTitle}
        slotProps={{ tooltip: { sx: { maxWidth: 200, ...translucentSurface() } } }}
      >
        {/* Not `disabled`, so that hover and focus still show the tooltip that says why it is off. */}
        <ListItemButton
          aria-disabled={option.disabled}
          disableRipple={option.disabled}
          data-ui-test={option.uiTestId}
          onClick={() => choose(option)}
          sx={{
            gap: inset,
            height: 56,
            minWidth: 0,
            px: inset,
            '& > svg': { color: 'text.secondary' },
            ...(option.disabled && { cursor: 'default', '& > *': { opacity: DISABLE_OPACITY } }),
          }}
        >
          {option.icon}
          <MarkedTitle title={option.title} hasSearchValue={hasSearchValue} />
        </ListItemButton>
      </Tooltip>
    </ListItem>
  );

  return Object.entries(menuOptions ?? {}).map(([titleKey, options]) => (
    <Box
      key={titleKey}
      component="section"
      sx={[isNarrow ? NARROW : WIDE, Boolean(isHideGroupName) && { '&&': { pt: 0 } }]}
    >
      {!isHideGroupName && titleKey && (
        <Typography variant="caption" component="div" color="textSecondary" sx={{ pl: isNarrow ? 2 : 3 }}>
          {t(titleKey)}
        </Typography>
      )}
      <List sx={{ pt: isHideGroupName ? 0 : 1, pb: 0 }}>{options.map(drawOption)}</List>
    </Box>
  ));
}
