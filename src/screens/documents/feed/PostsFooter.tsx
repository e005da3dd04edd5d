import Box from '@mui/material/Box';
import IconButton from '@mui/material/IconButton';
import { observer } from 'mobx-react-lite';
import { useRef } from 'react';
import { AppConfig } from '~/kernel/config/AppConfig';
import { useTexts } from '~/i18n/useTexts';
import { AttachIcon, SendIcon } from '~/components/icons/icons';
import { FileUploadPage } from './FileUploadPage';
import type { PostsPresenter } from './PostsPresenter';
import { ResizableTextarea } from './ResizableTextarea';
import { words } from './words';

const MAX_SIZE_MB = 50;
const MAX_ROWS = 7;
const DIMMED = 0.4;

/** Where the user writes. A component of its own: a keystroke must not draw the posts again. */
export const PostsFooter = observer(({ presenter }: { presenter: PostsPresenter }) => {
  const t = useTexts();
  const fileInput = useRef<HTMLInputElement>(null);
  const { canWrite, isOnline, isDisabledSendBtn, inputText } = presenter;
  return (
    <Box
      className="message-box"
      sx={{
        display: 'flex',
        flex: 'none',
        gap: 1,
        alignItems: 'flex-end',
        boxSizing: 'border-box',
        minHeight: 56,
        maxHeight: 180,
        px: 2,
        py: 1,
        borderTop: 1,
        borderColor: 'divider',
        bgcolor: 'background.paper',
        opacity: canWrite ? 1 : DIMMED,
      }}
    >
      <IconButton
        aria-label={words.text('feed.attach')}
        disabled={!canWrite}
        onClick={() => fileInput.current?.click()}
      >
        <AttachIcon />
      </IconButton>
      <FileUploadPage
        fileRef={fileInput}
        fileMaxSize={AppConfig.maxAttachmentSize || MAX_SIZE_MB}
        onAddFiles={(files) => presenter.onAddFiles(files)}
      />
      <Box sx={{ display: 'flex', flex: 1, alignItems: 'center', minHeight: 40 }}>
        <ResizableTextarea
          value={inputText}
          defaultValue={t(isOnline ? 'feed.textarea.default' : 'feed.textarea.offlineText')}
          disabled={!canWrite}
          minRows={1}
          maxRows={MAX_ROWS}
          onChange={(text) => presenter.addComment(text)}
        />
      </Box>
      <IconButton
        color="warning"
        aria-label={words.text('feed.send')}
        disabled={!canWrite || isDisabledSendBtn}
        onClick={() => void presenter.sendComment()}
        sx={{ '&.Mui-disabled': { color: 'common.black' } }}
      >
        <SendIcon />
      </IconButton>
    </Box>
  );
});
