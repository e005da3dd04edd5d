import Box from '@mui/material/Box';
import CircularProgress from '@mui/material/CircularProgress';
import Typography from '@mui/material/Typography';
import { observer } from 'mobx-react-lite';
import { useCallback, useEffect, useRef, useState } from 'react';
import { DateUtils } from '~/kernel/dates/DateUtils';
import { useTexts } from '~/i18n/useTexts';
import type { Post } from '~/entities/feed/Post';
import { FileThumbnail } from '~/components/files/FileThumbnail';
import { useObjectUrls } from '~/components/files/useObjectUrls';
import { Loader } from '~/components/icons/Loader';
import { InfinityList } from '~/components/lists/InfinityList';
import { LoadFailure } from '~/components/lists/LoadFailure';
import { EmptyListOfPosts } from './EmptyListOfPosts';
import { PostItem, TextOnItsWay } from './PostItem';
import { FILE_HEIGHT, FILE_WIDTH } from './postSizes';
import { PostsFooter } from './PostsFooter';
import { PostsPresenter } from './PostsPresenter';
import { UploadingPostWithFile } from './UploadingPostWithFile';

interface Props {
  presenter: PostsPresenter;
}

const SCROLLED = {
  display: 'flex',
  /** Keeps its distance from the newest post, so that older ones are added above without a jump. */
  flexDirection: 'column-reverse',
  flex: 1,
  gap: 1,
  minHeight: 0,
  p: 2,
  overflowY: 'auto',
  overflowX: 'hidden',
} as const;
const CENTRED = { display: 'flex', flexDirection: 'column', flex: 1, justifyContent: 'center', minHeight: 0 } as const;

const dayOf = (post?: Post) => post && DateUtils.getDateMonthAndYear(post.createdDate);

/** The files that are still on their way, the first one at the bottom. */
const FilesOnTheirWay = observer(({ presenter }: Props) => {
  const { formFileList, uploadingFiles } = presenter;
  const toUrl = useObjectUrls([...formFileList, ...uploadingFiles.map(({ file }) => file)]);
  return (
    <>
      {uploadingFiles.map((item) => (
        <UploadingPostWithFile
          key={item.id}
          item={item}
          url={toUrl(item.file)}
          removeUploadingFile={(id) => presenter.removeUploadingFile(id)}
        />
      ))}
      {formFileList.map((file, index) => (
        <Box key={index} sx={{ flex: 'none', alignSelf: 'flex-end', width: FILE_WIDTH, height: FILE_HEIGHT }}>
          <FileThumbnail disabled fileName={file.name} url={toUrl(file)} size={file.size} />
        </Box>
      ))}
    </>
  );
});

const PostList = observer(({ presenter }: Props) => {
  const t = useTexts();
  const place = useRef<HTMLDivElement>(null);
  const { posts, scrollBottom, isLoadingNewPost, hasMore, textsOnTheirWay } = presenter;
  const newestFirst = posts.toReversed();
  const getDocument = useCallback((id: string) => presenter.getDocument(id), [presenter]);
  useEffect(() => {
    if (!scrollBottom) return;
    place.current?.scrollTo({ top: 0, behavior: 'smooth' });
    presenter.setScrollBottom(false);
  }, [presenter, scrollBottom]);
  return (
    <Box ref={place} id="scroll" tabIndex={0} sx={SCROLLED}>
      <FilesOnTheirWay presenter={presenter} />
      {textsOnTheirWay.toReversed().map(({ id, text }) => (
        <TextOnItsWay key={id} text={text} />
      ))}
      <InfinityList
        items={newestFirst}
        // The list shows whatever the presenter holds, also what has been sent meanwhile.
        itemsOnPage={Infinity}
        hasMore={presenter.hasMorePosts}
        onShowMore={() => presenter.requestPostsRequestDataList()}
        InfiniteScrollProps={{ inverse: true, scrollableTarget: 'scroll', loader: <></>, role: 'list' }}
        renderItem={(post, index) => (
          <PostItem
            key={post.id}
            comment={post}
            isMessageOfOneDay={dayOf(post) === dayOf(newestFirst[index + 1])}
            getDocument={getDocument}
          />
        )}
      />
      {isLoadingNewPost && hasMore && (
        <Box sx={{ display: 'flex', flex: 'none', gap: 1, alignItems: 'center', justifyContent: 'center' }}>
          <CircularProgress size={20} aria-hidden />
          <Typography variant="body2" role="status">
            {t('feed.loader')}
          </Typography>
        </Box>
      )}
    </Box>
  );
});

const Body = observer(({ presenter }: Props) => {
  const t = useTexts();
  const { isLoadingFeed, isOnline, hasFailed, posts, uploadingFiles, textsOnTheirWay } = presenter;
  if (isLoadingFeed) {
    return (
      <Box sx={CENTRED}>
        <Loader isVisible />
      </Box>
    );
  }
  if (!isOnline) return <EmptyListOfPosts text={t('feed.offlineText')} />;
  if (posts.length || uploadingFiles.length || textsOnTheirWay.length) return <PostList presenter={presenter} />;
  if (!hasFailed) return <EmptyListOfPosts text={t('feed.emptyFeed')} />;
  return (
    <Box sx={CENTRED}>
      <LoadFailure onRetry={() => presenter.init()} />
    </Box>
  );
});

/** The posts of a feed, with a place to write below them. */
export function Posts({ feedId, className }: { feedId?: string; className?: string }) {
  const [presenter] = useState(() => new PostsPresenter(feedId));
  useEffect(() => presenter.open(), [presenter]);
  return (
    <Box className={className} sx={{ display: 'flex', flex: 1, flexDirection: 'column', minHeight: 0 }}>
      <Body presenter={presenter} />
      <PostsFooter presenter={presenter} />
    </Box>
  );
}
