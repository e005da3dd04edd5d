import Box from '@mui/material/Box';
import Typography from '@mui/material/Typography';
import { memo } from 'react';
import { translate } from '~/i18n/translate';
import { CaptionBadge } from '~/components/icons/CaptionBadge';
import { UserAvatar } from '~/components/icons/UserAvatar';
import { CardWithContextMenu } from '~/components/lists/CardWithContextMenu';
import { ActionMenuList } from '~/components/menus/ActionMenuList';
import { toMenuActions } from '../rows/toMenuActions';
import type { CommentRow } from './CommentRow';
import { CommentTextBubble } from './CommentTextBubble';
import { words } from './words';

interface Props {
  comment: CommentRow;
}

const COLUMN = { display: 'flex', flexDirection: 'column', flex: 1, gap: 0.5, minWidth: 0 };

const Details = ({ comment: { isArchived, isWaiting, createdTime } }: Props) => (
  <Box sx={{ display: 'flex', alignItems: 'center', gap: 1 }}>
    {isArchived && <CaptionBadge label={translate.getTranslate('project.archiveNoun')} />}
    <Typography variant="caption" color="textSecondary">
      {isWaiting ? words.text('issueDialog.tab.comments.waiting') : createdTime}
    </Typography>
  </Box>
);

const Menu = ({ comment }: Props) => <ActionMenuList actions={toMenuActions(comment.actions)} item={comment} />;

/** What somebody else has written. */
export const CommentItem = memo(({ comment }: Props) => {
  const { text, owner } = comment;
  return (
    <Box component="li" sx={{ display: 'flex', gap: 1 }}>
      <UserAvatar avatar={owner.avatar} name={owner.name} isArchivedUser={owner.isArchived} />
      <Box sx={COLUMN}>
        <CardWithContextMenu menuItems={<Menu comment={comment} />}>
          <CommentTextBubble text={text} title={owner.name} subtitle={owner.organization} />
        </CardWithContextMenu>
        <Details comment={comment} />
      </Box>
    </Box>
  );
});

export const MyCommentItem = memo(({ comment }: Props) => (
  <Box component="li" sx={{ ...COLUMN, flex: 'none', alignItems: 'flex-end' }}>
    <CardWithContextMenu disabled={comment.isWaiting} menuItems={<Menu comment={comment} />}>
      <CommentTextBubble itsMe text={comment.text} />
    </CardWithContextMenu>
    <Details comment={comment} />
  </Box>
));
