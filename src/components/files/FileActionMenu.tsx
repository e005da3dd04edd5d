import Box from '@mui/material/Box';
import IconButton from '@mui/material/IconButton';
import Typography from '@mui/material/Typography';
import { useTexts } from '~/i18n/useTexts';
import { DeleteIcon, SaveIcon } from '../icons/icons';

interface Props {
  isShow: boolean;
  url: string;
  /** In megabytes, as text. */
  fileSize?: string;
  /** Without it, deleting is not offered. */
  onDelete?: () => void;
}

/** The bar over the top of a tile, which slides in under the mouse. */
export function FileActionMenu({ isShow, url, fileSize, onDelete }: Props) {
  const t = useTexts();
  return (
    <Box
      onClick={(event) => event.stopPropagation()}
      sx={{
        position: 'absolute',
        top: 0,
        right: 0,
        left: 0,
        display: 'flex',
        alignItems: 'center',
        justifyContent: 'flex-end',
        px: 1,
        bgcolor: 'common.white',
        color: 'text.primary',
        transition: (theme) => theme.transitions.create(['transform', 'opacity']),
        transform: isShow ? 'none' : 'translateY(-100%)',
        opacity: isShow ? 1 : 0,
      }}
    >
      {Number(fileSize) > 0 && (
        <Typography variant="caption" noWrap sx={{ flex: 1 }}>
          {`${fileSize} ${t('common:common.fileSize.mb')}`}
        </Typography>
      )}
      <IconButton
        component="a"
        href={url}
        target="_blank"
        download
        aria-label={t('common:common.download')}
        data-ui-test="downloadFile"
      >
        <SaveIcon fontSize="small" />
      </IconButton>
      {onDelete && (
        <IconButton aria-label={t('common:common.delete')} onClick={onDelete}>
          <DeleteIcon fontSize="small" />
        </IconButton>
      )}
    </Box>
  );
}
