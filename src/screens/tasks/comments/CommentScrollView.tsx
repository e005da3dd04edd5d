import Box from '@mui/material/Box';
import { observable, runInAction } from 'mobx';
import { useCallback, useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { debounce } from '~/kernel/values/debounce';
import { hiddenScrollBar } from '~/components/dialogs/parts/hiddenScrollBar';
import { ListEnd } from '~/components/lists/ListEnd';
import { CommentItem, MyCommentItem } from './CommentItem';
import type { CommentRow } from './CommentRow';
import { ReadingPlace } from './ReadingPlace';
import { type Scrolling, StickyDate } from './StickyDate';

interface Props {
  comments: readonly CommentRow[];
}

/** The days stay visible for this long after the last movement. */
const SCROLL_END_MS = 300;
const PAGE_SIZE = 20;
/** Enough for a quick flick, while the next page is drawn. */
const AHEAD_PX = 2000;

function groupByDay(comments: readonly CommentRow[]): Map<string, CommentRow[]> {
  const days = new Map<string, CommentRow[]>();
  for (const comment of comments) {
    const ofDay = days.get(comment.createdDate);
    if (ofDay) ofDay.push(comment);
    else days.set(comment.createdDate, [comment]);
  }
  return days;
}

/**
 * The comments by day, opened at their end. Older ones are drawn as the user scrolls up: the list is anchored at its
 * end, so they move nothing. The end also comes into view when the area changes its height, as with the phone's
 * keyboard, and after an own comment. A comment of somebody else moves nothing, as the user may be reading.
 */
export const CommentScrollView = ({ comments }: Props) => {
  const area = useRef<HTMLDivElement>(null);
  const end = useRef<HTMLDivElement>(null);
  const [scrolling] = useState(() => observable<Scrolling>({ currentCoordinate: 0, isShown: false }));
  const stopSoon = useMemo(
    () => debounce(() => runInAction(() => (scrolling.isShown = false)), SCROLL_END_MS),
    [scrolling],
  );
  /**
   * When the oldest drawn comment was written. Not a number of comments: a new one would take away the oldest, which he
   * may be reading.
   */
  const [since, setSince] = useState(() => comments.slice(-PAGE_SIZE)[0]?.createdAt ?? 0);
  const oldest = comments.findIndex(({ createdAt }) => createdAt >= since);
  const first = Math.max(0, Math.min(oldest < 0 ? Infinity : oldest, comments.length - PAGE_SIZE));
  const showMore = () => setSince(comments[Math.max(0, first - PAGE_SIZE)]!.createdAt);
  const days = useMemo(() => groupByDay(comments.slice(first)), [comments, first]);
  const shown = useRef<readonly CommentRow[]>([]);

  const showEnd = () => {
    end.current?.scrollIntoView({ block: 'end' });
  };
  const noteScrolling = useCallback(
    (changes: Partial<Scrolling> = {}) => {
      const { clientHeight, scrollTop } = area.current!;
      // Upwards from the end, `scrollTop` is negative.
      runInAction(() => Object.assign(scrolling, { currentCoordinate: clientHeight - scrollTop, ...changes }));
    },
    [scrolling],
  );
  useLayoutEffect(() => {
    const former = shown.current;
    shown.current = comments;
    const last = comments.at(-1);
    if (comments.length <= former.length || last?.id === former.at(-1)?.id) return;
    if (!former.length || last?.itsMe) showEnd();
  }, [comments]);
  useEffect(() => {
    // The first call only tells the present height. The user may have scrolled since the comments were drawn.
    let isFirst = true;
    const observer = new ResizeObserver(() => {
      if (!isFirst) showEnd();
      isFirst = false;
      noteScrolling();
    });
    observer.observe(area.current!);
    return () => {
      observer.disconnect();
      stopSoon.stop();
    };
  }, [stopSoon, noteScrolling]);

  const onScroll = () => {
    noteScrolling({ isShown: true });
    stopSoon();
  };
  return (
    <Box
      ref={area}
      tabIndex={0}
      onScroll={onScroll}
      sx={{
        display: 'flex',
        flexDirection: 'column-reverse',
        flex: 1,
        minHeight: 0,
        ...hiddenScrollBar,
        overflowAnchor: 'none',
      }}
    >
      <ReadingPlace area={area}>
        {first > 0 && <ListEnd key={first} onReach={showMore} isStalled={false} isAtTop aheadPx={AHEAD_PX} />}
        {[...days].map(([day, ofDay]) => (
          <div key={day}>
            <StickyDate date={day} scrolling={scrolling} />
            <Box component="ul" sx={{ display: 'flex', flexDirection: 'column', gap: 2, m: 0, py: 2, pl: 0 }}>
              {ofDay.map((comment) => {
                const Item = comment.itsMe ? MyCommentItem : CommentItem;
                return <Item key={comment.id} comment={comment} />;
              })}
            </Box>
          </div>
        ))}
        <div ref={end} />
      </ReadingPlace>
    </Box>
  );
};
