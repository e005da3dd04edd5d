import Box from '@mui/material/Box';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useRef } from 'react';
import { useTexts } from '~/i18n/useTexts';
import { Skeletons } from '../icons/Skeletons';
import { EmptyList } from './EmptyList';
import { moveThroughRows } from './moveThroughRows';
import { OutlinedCard } from './items/OutlinedCard';
import { SearchField, type SearchModel } from './search/SearchField';
import type { Styled } from './Styled';

export interface SelectionListProps extends Styled {
  searchViewModel?: SearchModel;
  autofocus?: boolean;
  isWideScreen?: boolean;
  /** Has no effect here: the rows render their own checkboxes. */
  isMultiSelect?: boolean;
  isLoading?: boolean;
  isEmptyList?: boolean;
  /** In place of "nothing found". */
  emptyList?: ReactNode;
  children?: ReactNode;
}

/** The body of a selection dialog: a search field above the rows, or above the loading or empty state. */
export const SelectionList = observer(
  ({
    searchViewModel,
    autofocus,
    isWideScreen,
    isLoading,
    isEmptyList,
    emptyList,
    children,
    className,
    style,
  }: SelectionListProps) => {
    const text = useTexts();
    const rows = useRef<HTMLDivElement>(null);

    function drawBody() {
      if (isLoading)
        return (
          <div>
            <Skeletons />
          </div>
        );
      if (isEmptyList) {
        return (
          <Box role="status" sx={{ display: 'grid', flex: 1, py: 2 }}>
            {emptyList ?? <EmptyList title={text('common.nothingFound')} />}
          </Box>
        );
      }
      return (
        <OutlinedCard ref={rows} sx={{ mt: searchViewModel && (isWideScreen ? 2 : 1), p: 0, overflow: 'clip' }}>
          {children}
        </OutlinedCard>
      );
    }

    return (
      <Box
        className={className}
        style={style}
        aria-busy={isLoading}
        onKeyDown={(event) => moveThroughRows(event, rows.current)}
        sx={{
          display: 'flex',
          flex: 'none',
          flexDirection: 'column',
          minHeight: 'calc(100% - 16px)',
          mt: isWideScreen ? 2 : 0,
          pb: 2,
        }}
      >
        {searchViewModel && <SearchField model={searchViewModel} autofocus={autofocus} />}
        {drawBody()}
      </Box>
    );
  },
);
