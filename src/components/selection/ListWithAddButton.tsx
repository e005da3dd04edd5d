import Box from '@mui/material/Box';
import ButtonBase from '@mui/material/ButtonBase';
import FormHelperText from '@mui/material/FormHelperText';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { useTexts } from '~/i18n/useTexts';
import { DeleteIcon } from '../icons/icons';
import { ButtonWithLabel } from '../lists/items/ButtonWithLabel';
import { IconButton } from '../lists/items/IconButton';
import { OutlinedCard } from '../lists/items/OutlinedCard';
import { useKeptFocus } from './useKeptFocus';
import type { ViewRecord } from './ViewRecord';

export interface ListWithAddButtonProps<Item> {
  items: readonly Item[];
  label?: string;
  required?: boolean;
  buttonTitle?: string;
  multiple?: boolean;
  disabled?: boolean;
  onAdd?: () => void;
  onDelete?: (id: string) => void;
  /** Hides the delete buttons. */
  replaceValueOnly?: boolean;
  renderItem?: (item: Item) => ReactNode;
  onClickItem?: (item: Item) => void;
  canClickItem?: boolean;
  helperText?: ReactNode;
  error?: boolean;
  className?: string;
}

const ROW = { display: 'flex', alignItems: 'center', pr: 1, '& + &': { borderTop: 1, borderColor: 'divider' } };
const CONTENT = {
  display: 'flex',
  flex: 1,
  alignItems: 'center',
  justifyContent: 'flex-start',
  minWidth: 0,
  minHeight: 72,
  px: 2,
  py: 1,
  '&.Mui-focusVisible': { outlineOffset: -2 },
};

/** The body of a selection field: the chosen items, under a button that adds to them. */
export const ListWithAddButton = observer(
  <Item extends ViewRecord>({
    items,
    label,
    required,
    buttonTitle,
    multiple = false,
    disabled = false,
    onAdd,
    onDelete,
    replaceValueOnly = false,
    renderItem,
    onClickItem,
    canClickItem = !disabled,
    helperText,
    error,
    className,
  }: ListWithAddButtonProps<Item>) => {
    const text = useTexts();
    const keepFocus = useKeptFocus();

    const drawContent = (item: Item) =>
      onClickItem && canClickItem ? (
        <ButtonBase component="div" disableRipple onClick={() => onClickItem(item)} sx={CONTENT}>
          {renderItem?.(item)}
        </ButtonBase>
      ) : (
        <Box sx={CONTENT}>{renderItem?.(item)}</Box>
      );

    return (
      <div role="group" aria-label={label} className={className} onClickCapture={keepFocus}>
        <ButtonWithLabel
          label={label}
          required={required}
          buttonTitle={buttonTitle ?? text('common:common.add')}
          showButton={multiple || !items.length}
          disabled={disabled}
          onClick={onAdd}
        />
        {items.length > 0 && (
          <OutlinedCard role="list" sx={{ mt: multiple ? 1 : 0, p: 0 }}>
            {items.map((item) => (
              <Box key={item.id} role="listitem" sx={ROW}>
                {drawContent(item)}
                {!replaceValueOnly && (
                  <IconButton
                    aria-label={[text('common:common.delete'), item.name].filter(Boolean).join(': ')}
                    disabled={disabled}
                    onClick={() => onDelete?.(item.id)}
                  >
                    <DeleteIcon />
                  </IconButton>
                )}
              </Box>
            ))}
          </OutlinedCard>
        )}
        {helperText && <FormHelperText error={error}>{helperText}</FormHelperText>}
      </div>
    );
  },
);
