import Box from '@mui/material/Box';
import Skeleton from '@mui/material/Skeleton';
import Typography from '@mui/material/Typography';
import { AbbreviateNumber } from './AbbreviateNumber';

export interface LightsCounterItem {
  color: string;
  count?: number;
}

interface Props {
  items?: readonly LightsCounterItem[];
  variant?: 'small' | 'normal' | 'large';
  isLoading?: boolean;
  className?: string;
}

const POINT = 10;
const RINGS = {
  normal: { size: 32, border: 4, padding: 0.5, margin: 8, typography: 'body2' },
  large: { size: 46, border: 5, padding: 0.75, margin: 12, typography: 'h6' },
} as const;

function Light({
  item,
  variant,
  isLoading,
}: {
  item: LightsCounterItem;
  variant: 'small' | 'normal' | 'large';
  isLoading: boolean;
}) {
  const { color, count } = item;
  if (variant === 'small') {
    const point = { width: POINT, height: POINT, backgroundColor: color };
    if (isLoading) return <Skeleton variant="circular" style={point} sx={{ mr: 2 }} />;
    return (
      <>
        <Box className="mini-counter-point" style={point} sx={{ borderRadius: '50%' }} />
        <Typography className="mini-counter-text" variant="caption" sx={{ ml: 0.5, mr: 2 }}>
          {count}
        </Typography>
      </>
    );
  }
  const { size, border, padding, margin, typography } = RINGS[variant];
  const ring = {
    minWidth: size,
    height: size,
    marginInline: margin,
    border: `${border}px solid ${color}`,
    borderRadius: size / 2,
  };
  if (isLoading) return <Skeleton variant="circular" style={{ ...ring, backgroundColor: 'transparent' }} />;
  return (
    <Box
      className="counter-point"
      style={ring}
      sx={{ display: 'flex', alignItems: 'center', justifyContent: 'center', px: padding }}
    >
      <Box component="span" className="counter-text" sx={{ typography, lineHeight: 1 }}>
        {AbbreviateNumber(count)}
      </Box>
    </Box>
  );
}

/** Counts of tasks, each in the colour of its state. */
export const LightsCounter = ({ items = [], variant = 'normal', isLoading = false, className }: Props) => (
  <Box
    className={className}
    sx={{
      display: 'flex',
      alignItems: 'center',
      // The colours say what is counted.
      '@media (forced-colors: active)': { color: 'CanvasText', forcedColorAdjust: 'none' },
    }}
  >
    {items.map((item, place) => (
      <Light key={place} item={item} variant={variant} isLoading={isLoading} />
    ))}
  </Box>
);
