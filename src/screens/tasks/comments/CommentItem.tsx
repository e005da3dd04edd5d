import Box from '@mui/material/Box';
import Typography from '@mui/material/Typography';
import isEqual from 'fast-deep-equal';
import { memo, type ReactElement } from 'react';
import { translate } from '~/i18n/translate';
import { CaptionBadge } from '~/components/icons/CaptionBadge';
import { UserAvatar } from '~/components/icons/UserAvatar';
import { CardWithContextMenu } from '~/components/lists/items/CardWithContextMenu';
import { ActionMenuList } from '~/components/menus/ActionMenuList';
import { PopoverMenu } from '~/components/menus/PopoverMenu';
import { toMenuActions } from '../rows/toMenuActions';
import type { CommentRow } from './CommentRow';
import { CommentTextBubble } from './CommentTextBubble';
import { words } from './words';

interface Props {
  comment: CommentRow;
}

const COLUMN = { display: 'flex', flexDirection: 'column', flex: 1, gap: 0.5, minWidth: 0 };
const MORE = {
  '@media (hover: none)': { display: 'none' },
  'li:not(:hover) > div &:not(:focus-within)': { opacity: 0 },
};

const Details = ({ comment: { isArchived, isWaiting, createdTime } }: Props) => (
  <Box sx={{ display: 'flex', alignItems: 'center', gap: 1 }}>
    {isArchived && <CaptionBadge label={translate.getTranslate('project.archiveNoun')} />}
    <Typography variant="caption" color="textSecondary">
      {isWaiting ? words.text('issueDialog.tab.comments.waiting') : createdTime}
    </Typography>
  </Box>
);

/**
 * The text, with its actions in a context menu and for the keyboard also behind a button. The button shows under a
 * mouse; on a touch screen a long press is enough.
 */
const Message = ({ comment, children }: Props & { children: ReactElement }) => {
  const { itsMe, actions } = comment;
  const options = toMenuActions(actions);
  return (
    <Box sx={{ display: 'flex', flexDirection: itsMe ? 'row-reverse' : 'row', alignItems: 'center', width: 1 }}>
      <CardWithContextMenu disabled={!actions.length} menuItems={<ActionMenuList actions={options} item={comment} />}>
        {children}
      </CardWithContextMenu>
      {actions.length > 0 && (
        <Box sx={MORE}>
          <PopoverMenu options={options} item={comment} variant="popover" />
        </Box>
      )}
    </Box>
  );
};

/** The rows are made anew with each change of the list. Their actions do the same work for the same row. */
const isSame = ({ comment: { actions: before, ...former } }: Props, { comment: { actions, ...comment } }: Props) =>
  before.length === actions.length && isEqual(former, comment);

/** What somebody else has written. */
export const CommentItem = memo(({ comment }: Props) => {
  const { text, owner } = comment;
  return (
    <Box component="li" sx={{ display: 'flex', gap: 1 }}>
      <UserAvatar avatar={owner.avatar} name={owner.name} isArchivedUser={owner.isArchived} isNameBeside />
      <Box sx={COLUMN}>
        <Message comment={comment}>
          <CommentTextBubble text={text} title={owner.name} subtitle={owner.organization} />
        </Message>
        <Details comment={comment} />
      </Box>
    </Box>
  );
}, isSame);

export const MyCommentItem = memo(
  ({ comment }: Props) => (
    <Box component="li" sx={{ ...COLUMN, flex: 'none', alignItems: 'flex-end' }}>
      <Message comment={comment}>
        <CommentTextBubble itsMe text={comment.text} />
      </Message>
      <Details comment={comment} />
    </Box>
  ),
  isSame,
);
