import Typography from '@mui/material/Typography';
import type { ForgeObject } from '~/vocabulary/events/plans/ForgeEvents';

/** The names of the picked objects, a line each. */
export const PickedObjects = ({ objects }: { objects: readonly ForgeObject[] }) =>
  objects.map(({ name }, index) => (
    <Typography key={index} variant="caption" component="div" color="textSecondary" sx={{ gridColumn: 2 }}>
      {`${index + 1}. ${name}`}
    </Typography>
  ));
