import Box from '@mui/material/Box';
import Typography from '@mui/material/Typography';
import type { ObjectFieldTemplateProps } from '@rjsf/utils';
import { useId } from 'react';
import { OutlinedCard } from '~/components/lists/items/OutlinedCard';

/** A field may draw nothing, and then needs no room. */
const FIELDS = { display: 'grid', gridTemplateColumns: 'minmax(0, 1fr)', gap: 3, '& > :empty': { display: 'none' } };

/** The fields of a form, or of a framed group in it. */
export function ObjectFieldTemplate({ fieldPathId, title, description, schema, properties }: ObjectFieldTemplateProps) {
  const titleId = useId();
  const fields = <Box sx={FIELDS}>{properties.map(({ content }) => content)}</Box>;
  if (!fieldPathId.path.length) return fields;
  if (!properties.length) return null;
  return (
    <OutlinedCard role="group" aria-labelledby={titleId}>
      {(schema.title || description) && (
        <Box sx={{ mb: 2 }}>
          <Typography id={titleId} variant="subtitle1" component="h3">
            {title}
          </Typography>
          {description && (
            <Typography variant="body2" color="textSecondary">
              {description}
            </Typography>
          )}
        </Box>
      )}
      {fields}
    </OutlinedCard>
  );
}
