import Box from '@mui/material/Box';
import Paper from '@mui/material/Paper';
import Popper from '@mui/material/Popper';
import Typography from '@mui/material/Typography';
import { useTexts } from '~/i18n/useTexts';
import { Z_INDEX_CONST } from '~/components/theme/Z_INDEX_CONST';
import { clampLines } from '~/components/theme/clampLines';

export interface AdditionalField {
  title?: string;
  value?: string | null;
  /** Shown in place of an empty value. */
  placeholder?: string;
}

interface Props {
  fields: readonly AdditionalField[];
  anchorEl: Element | null;
}

const WIDTH = 500;
const TITLE_WIDTH = 160;

const MODIFIERS = [
  // Moves the sheet down by its own height, into the top right corner of the anchor.
  { name: 'offset', options: { offset: ({ popper }: { popper: { height: number } }) => [0, -popper.height] } },
  { name: 'flip', enabled: false },
  // A long list is scrolled, and its top may be out of sight.
  { name: 'preventOverflow', options: { altAxis: true, tether: false, padding: 8 } },
];

/** All fields of the item that has the focus. */
export function AdditionalInfo({ fields, anchorEl }: Props) {
  const title = useTexts()('common:common.additionalInfo');
  return (
    <Popper
      open
      anchorEl={anchorEl}
      placement="top-end"
      modifiers={MODIFIERS}
      role="region"
      aria-label={title}
      sx={{ zIndex: Z_INDEX_CONST.POPUP_BACKDROP }}
    >
      <Paper elevation={8} sx={{ width: WIDTH, maxWidth: 'calc(100vw - 16px)', overflow: 'hidden' }}>
        <Typography variant="subtitle2" component="h2" noWrap sx={{ p: 2 }}>
          {title}
        </Typography>
        <Box component="dl" sx={{ m: 0 }}>
          {fields.map(({ title: name, value, placeholder }, index) => (
            <Box
              // The server may send two fields of one name.
              key={index}
              sx={{ display: 'flex', gap: 2, px: 2, py: 1, bgcolor: index % 2 ? undefined : 'grey.100' }}
            >
              <Typography
                component="dt"
                color="textSecondary"
                sx={{ flex: 'none', alignSelf: 'start', width: TITLE_WIDTH, ...clampLines(3) }}
              >
                {name}
              </Typography>
              <Typography
                component="dd"
                color={value ? 'textPrimary' : 'textSecondary'}
                sx={{ flex: 1, alignSelf: 'start', minWidth: 0, m: 0, ...clampLines(3) }}
              >
                {value || placeholder}
              </Typography>
            </Box>
          ))}
        </Box>
      </Paper>
    </Popper>
  );
}
