import List from '@mui/material/List';
import ListItemButton from '@mui/material/ListItemButton';
import Typography from '@mui/material/Typography';
import { useTexts } from '~/i18n/useTexts';
import { ArrowDownIcon } from '~/components/icons/icons';
import { SORT_FIELD, SORT_FIELD_DATA, type SortParams } from '../list/SORT_FIELD';

interface Props {
  sortParams: SortParams;
  onChange: (sortParams: SortParams) => void;
}

/** The fields to sort by. A second press on the same one turns the order round. */
export function SortComponent({ sortParams: { field: current, isReverse }, onChange }: Props) {
  const text = useTexts();
  return (
    <>
      <Typography variant="caption" component="div" color="textSecondary" sx={{ p: 2, pb: 1 }}>
        {text('common:common.sort')}
      </Typography>
      <List disablePadding sx={{ mb: 1 }}>
        {Object.values(SORT_FIELD).map((field) => {
          const isCurrent = field === current;
          return (
            <li key={field}>
              <ListItemButton
                aria-current={isCurrent}
                data-ui-test={SORT_FIELD_DATA[field].uiTestId}
                onClick={() => onChange({ field, isReverse: isCurrent && !isReverse })}
                sx={{ justifyContent: 'space-between', minHeight: 48, typography: 'body1' }}
              >
                {text(SORT_FIELD_DATA[field].title)}
                {isCurrent && (
                  <ArrowDownIcon
                    fontSize="small"
                    color="action"
                    sx={{ transform: isReverse ? 'rotate(180deg)' : undefined, transition: 'transform 0.2s' }}
                  />
                )}
              </ListItemButton>
            </li>
          );
        })}
      </List>
    </>
  );
}
