import Box from '@mui/material/Box';
import Typography from '@mui/material/Typography';
import { memo, type ReactNode } from 'react';
import { DateUtils } from '~/kernel/dates/DateUtils';
import type { Document } from '~/entities/document/Document';
import type { Post } from '~/entities/feed/Post';
import { PostType } from '~/entities/feed/PostType';
import { UserAvatar } from '~/components/icons/UserAvatar';
import { CORNER_RADIUS } from '~/components/theme/sizes/CORNER_RADIUS';
import { PostFile } from './PostFile';
import { DATE_HEIGHT, DATE_WIDTH, MESSAGE_WIDTH } from './postSizes';
import { SystemMessage } from './SystemMessage';
import { TextType } from './TextType';

interface Props {
  comment: Post;
  /** The post before it has the same day. */
  isMessageOfOneDay: boolean;
  getDocument: (id: string) => Promise<Document | undefined>;
}

const CARD = {
  boxSizing: 'border-box',
  maxWidth: MESSAGE_WIDTH,
  minWidth: 0,
  p: 2,
  border: 1,
  borderColor: 'divider',
  borderRadius: CORNER_RADIUS.SMALL,
  bgcolor: 'background.paper',
} as const;
const OWN = { border: 0, bgcolor: 'warning.500', color: 'common.white' };
const BARE = { p: 0, border: 0, bgcolor: 'transparent' };

const isFile = ({ typeOfPost }: Post) => typeOfPost === PostType.File || typeOfPost === PostType.Image;

const DayLabel = ({ day }: { day: string }) => (
  <Typography
    variant="caption"
    component="div"
    align="center"
    sx={{
      width: 'max-content',
      minWidth: DATE_WIDTH,
      mx: 'auto',
      mb: 2,
      px: 1,
      border: 1,
      borderColor: 'divider',
      borderRadius: CORNER_RADIUS.SMALL,
      lineHeight: `${DATE_HEIGHT}px`,
    }}
  >
    {day}
  </Typography>
);

const Card = ({ post, children }: { post: Post; children?: ReactNode }) => (
  <Box sx={{ ...CARD, ...(isFile(post) ? BARE : post.isMyMessage && OWN) }}>{children}</Box>
);

const Time = ({ post: { createdDate } }: { post: Post }) => (
  <Typography variant="caption" color="textSecondary">
    {DateUtils.getHoursAndMinutes(createdDate)}
  </Typography>
);

function Message({ comment, getDocument }: Omit<Props, 'isMessageOfOneDay'>) {
  const { body, typeOfPost, user, isMyMessage } = comment;
  const content = isFile(comment) ? (
    <PostFile id={body?.attachments?.[0]} getDocument={getDocument} />
  ) : (
    <TextType body={body} type={typeOfPost} />
  );
  if (isMyMessage) {
    return (
      <Box sx={{ display: 'flex', flexDirection: 'column', gap: 0.5, alignItems: 'flex-end', ml: 4 }}>
        <Card post={comment}>{content}</Card>
        <Time post={comment} />
      </Box>
    );
  }
  return (
    <Box sx={{ display: 'flex', gap: 1, mr: 4 }}>
      <UserAvatar avatar={user?.avatar} name={user?.name} isNameBeside />
      <Box sx={{ display: 'flex', flexDirection: 'column', gap: 0.5, alignItems: 'flex-start', minWidth: 0 }}>
        <Card post={comment}>
          <Typography variant="subtitle2">{user?.name}</Typography>
          <Typography variant="caption" component="div" color="textSecondary" sx={{ mb: 0.5 }}>
            {user?.organization}
          </Typography>
          {content}
        </Card>
        <Time post={comment} />
      </Box>
    </Box>
  );
}

export const PostItem = memo(({ comment, isMessageOfOneDay, getDocument }: Props) => (
  <Box component="li" sx={{ pb: 2, listStyle: 'none' }}>
    {!isMessageOfOneDay && <DayLabel day={DateUtils.getDateMonthAndYear(comment.createdDate)} />}
    {comment.isSystem ? <SystemMessage body={comment.body} /> : <Message comment={comment} getDocument={getDocument} />}
  </Box>
));

/** A text that the server has not confirmed yet. */
export const TextOnItsWay = ({ text }: { text: string }) => (
  <Box aria-busy sx={{ ...CARD, ...OWN, flex: 'none', alignSelf: 'flex-end', ml: 4, mb: 2, opacity: 0.6 }}>
    <TextType body={{ message: text.trim() }} />
  </Box>
);
