import IconButton from '@mui/material/IconButton';
import OutlinedInput from '@mui/material/OutlinedInput';
import { observer } from 'mobx-react-lite';
import type { KeyboardEvent } from 'react';
import { TextUtils } from '~/kernel/text/TextUtils';
import type { Draft } from '~/components/drafts/Draft';
import { SendIcon } from '~/components/icons/icons';
import { words } from './words';

interface Props {
  draft: Draft;
  /** Returns false if the text could not be kept. */
  onCreate: (text: string) => Promise<boolean>;
  disabled: boolean;
}

const MAX_LENGTH = 2000;
const MAX_ROWS = 3;

/** Enter sends, Shift and Enter begins a new line. */
export const CommentMessageForm = observer(({ draft, onCreate, disabled }: Props) => {
  const { text } = draft;

  async function send(): Promise<void> {
    if (!text) return;
    draft.change('');
    const isKept = await onCreate(TextUtils.createMultilineText(text));
    // By now, the form may show the draft of another task.
    if (!isKept) draft.takeBack(text);
  }

  function onKeyDown(event: KeyboardEvent): void {
    // An Enter that ends the composition of a character belongs to the input method.
    if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return;
    event.preventDefault();
    void send();
  }

  return (
    <OutlinedInput
      className="message-box"
      fullWidth
      multiline
      maxRows={MAX_ROWS}
      value={text}
      disabled={disabled}
      placeholder={words.text('issueDialog.tab.comments.input.placeholder')}
      onChange={({ target }) => draft.change(target.value)}
      onKeyDown={onKeyDown}
      slotProps={{
        input: { maxLength: MAX_LENGTH, 'aria-label': words.text('issueDialog.tab.comments.input.placeholder') },
      }}
      endAdornment={
        <IconButton
          color="primary"
          disabled={disabled || !text}
          aria-label={words.text('issueDialog.tab.comments.send')}
          onClick={() => void send()}
          sx={{ alignSelf: 'flex-end' }}
        >
          <SendIcon />
        </IconButton>
      }
      sx={{ flex: 'none', py: 1 }}
    />
  );
});
