import Box from '@mui/material/Box';
import Button from '@mui/material/Button';
import { observer } from 'mobx-react-lite';
import type { ElementType, ReactNode } from 'react';
import { translate } from '~/i18n/translate';
import { Loader } from '../icons/Loader';
import { ListEnd } from './ListEnd';
import type { Styled } from './Styled';
import { type Paging, useShownItems } from './useShownItems';

export interface InfiniteScrollSettings {
  /** The list grows upward, its first item at the bottom. */
  inverse?: boolean;
  loader?: ReactNode;
  /** Accepted but not needed: the list detects its end in any scroll container. */
  scrollableTarget?: string | HTMLElement | null;
  useWindow?: boolean;
  getScrollParent?: () => HTMLElement | null | undefined;
  /** All other settings are passed to `element`, such as the spacing of a grid. */
  [ofElement: string]: unknown;
}

export interface InfinityListProps<Item> extends Paging, Styled {
  items: readonly Item[];
  renderItem: (item: Item, index: number) => ReactNode;
  emptyList?: ReactNode;
  /** Clips content that overflows the list. */
  useNewScroller?: boolean;
  InfiniteScrollProps?: InfiniteScrollSettings;
  /** The component that wraps the items. */
  element?: ElementType;
}

const FOOT = { display: 'grid', placeItems: 'center', height: 72 };
/** A printed list has the rows that the user has scrolled to, and must not look complete. */
const PRINTED_FOOT = { ...FOOT, display: 'none', displayPrint: 'grid' };
const UPWARD = { display: 'flex', flexDirection: 'column-reverse' } as const;

/** Draws its items page by page, and asks for more when the user comes near its end. */
export const InfinityList = observer(
  <Item,>({
    items,
    renderItem,
    emptyList = null,
    useNewScroller = false,
    InfiniteScrollProps = {},
    element: Element = 'div',
    className,
    style,
    ...paging
  }: InfinityListProps<Item>) => {
    const { drawn, isLoading, isMoreExpected, isStalled, showMore } = useShownItems(items.length, paging);
    if (!items.length) return emptyList;

    const {
      inverse,
      loader,
      scrollableTarget: _id,
      useWindow: _window,
      getScrollParent: _parent,
      ...ofElement
    } = InfiniteScrollProps;
    const canAsk = isMoreExpected && !isLoading;
    return (
      <div
        className={className}
        style={{
          position: 'relative',
          overflow: useNewScroller ? 'clip' : undefined,
          ...(inverse && { ...UPWARD, flex: 'none' }),
          ...style,
        }}
      >
        <Element style={inverse ? UPWARD : undefined} {...ofElement}>
          {items.slice(0, drawn).map((item, index) => renderItem(item, index))}
        </Element>
        {isLoading &&
          (loader ?? (
            <Box sx={FOOT}>
              <Loader isVisible />
            </Box>
          ))}
        {/* Without this button, a list that is too short to scroll could never retry. */}
        {canAsk && isStalled && (
          <Box sx={FOOT}>
            <Button color="primary" onClick={showMore}>
              {translate.getTranslate('controls.showMore')}
            </Button>
          </Box>
        )}
        {canAsk && !isStalled && <Box sx={PRINTED_FOOT}>{translate.getTranslate('controls.showMore')}</Box>}
        {canAsk && <ListEnd key={drawn} onReach={showMore} isStalled={isStalled} isAtTop={inverse} />}
      </div>
    );
  },
);
