import DialogTitle from '@mui/material/DialogTitle';
import type { TypographyProps } from '@mui/material/Typography';
import { Fragment, type ReactNode } from 'react';
import { translate } from '~/i18n/translate';
import { BackButton } from './BackButton';
import { CloseButton } from './CloseButton';
import { DialogHeading, HeadingBar } from './DialogHeading';

interface Props {
  title?: ReactNode;
  titleVariant?: TypographyProps['variant'];
  noWrap?: boolean;
  onBackClick?: () => void;
  canBackClick?: boolean;
  hideBackButton?: boolean;
  customButtons?: readonly ReactNode[];
  onClose?: () => void;
  className?: string;
}

/** The header of a windowed dialog with actions. */
export const DialogTitleBar = ({
  title,
  titleVariant = 'h6',
  noWrap = true,
  onBackClick,
  canBackClick = true,
  hideBackButton = false,
  customButtons = [],
  onClose,
  className = '',
}: Props) => (
  <DialogTitle
    component={HeadingBar}
    className={`flex-container ${className}`}
    sx={{
      display: 'flex',
      gap: 1,
      alignItems: 'center',
      // A title that wraps makes the header higher.
      ...(!noWrap && { height: 'auto', minHeight: 72 }),
    }}
  >
    {onBackClick && !hideBackButton && <BackButton aria-label="back" disabled={!canBackClick} onClick={onBackClick} />}
    <DialogHeading
      variant={titleVariant}
      noWrap={noWrap}
      sx={{ flex: 1, minWidth: 0, overflowWrap: 'anywhere', ...(!onClose && !onBackClick && { mt: 2 }) }}
    >
      {title}
    </DialogHeading>
    {customButtons.map((button, place) => (
      <Fragment key={place}>{button}</Fragment>
    ))}
    {onClose && (
      <CloseButton aria-label="close" hint={translate.getTranslate('editor.topMenu.close')} onClick={onClose} />
    )}
  </DialogTitle>
);
