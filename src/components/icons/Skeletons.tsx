import Skeleton from '@mui/material/Skeleton';
import { CORNER_RADIUS } from '../theme/sizes/CORNER_RADIUS';

export const Skeletons = ({ quantity = 10, className }: { quantity?: number; className?: string }) =>
  Array.from({ length: quantity }, (_, row) => (
    <Skeleton
      key={row}
      className={className}
      variant="rectangular"
      height={68}
      sx={{ mt: 2, borderRadius: CORNER_RADIUS.MEDIUM }}
    />
  ));
