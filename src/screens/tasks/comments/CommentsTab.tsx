/*
 * Lays out the comments of a task above the form for a new one. The presenter supplies the rows,
 * the draft and the right to add, and `observer` draws the tab again when one of those read here
 * changes. A sent text goes back to the presenter, whose answer tells the form whether it was
 * kept.
 */
import Box from '@mui/material/Box';
import { observer } from 'mobx-react-lite';
import { DialogContentLayout } from '~/components/dialogs/parts/DialogContentLayout';
import { EmptyList } from '~/components/lists/EmptyList';
import { RowsState } from '../rows/RowsState';
import type { TaskTabProps } from '../TaskTabProps';
import { CommentMessageForm } from './CommentMessageForm';
import { CommentScrollView } from './CommentScrollView';
import type { TaskCommentFlatSelectionPresenter } from './TaskCommentFlatSelectionPresenter';
import { words } from './words';

interface Props extends TaskTabProps {
  presenter: TaskCommentFlatSelectionPresenter;
}

const Nothing = () => (
  <EmptyList
    title={words.text('issueDialog.tab.comments.emptyList.title')}
    message={words.text('issueDialog.tab.comments.emptyList.message')}
  />
);

/** A talk about the task. */
export const CommentsTab = observer(({ presenter, ...frame }: Props) => {
  // `items` is the loaded list, while `comments` also has those just written. After a failed load
  // with no items and one written comment, both the failure and that comment are drawn; with one
  // loaded item, only the comments are.
  const { comments, items, hasFailed, canAddComment } = presenter;
  return (
    <DialogContentLayout
      {...frame}
      isFixedContentHeight
      content={
        <Box sx={{ display: 'flex', flexDirection: 'column', gap: 2, height: '100%' }}>
          {/* A failure is not told over comments that are shown: that would scroll the user away from those that he reads. */}
          {(!comments.length || (hasFailed && !items.length)) && (
            <Box sx={{ display: 'grid', flex: 1, alignItems: 'center', minHeight: 0, overflow: 'hidden' }}>
              <RowsState presenter={presenter} emptyList={<Nothing />} />
            </Box>
          )}
          {/* After a failure, what the user has just written. */}
          {comments.length > 0 && <CommentScrollView comments={comments} />}
          <CommentMessageForm
            draft={presenter.draft}
            disabled={!canAddComment}
            onCreate={(text) => presenter.createComment(text)}
          />
        </Box>
      }
    />
  );
});
