import ButtonBase from '@mui/material/ButtonBase';
import { type ReactNode, useRef, useState } from 'react';
import { notify } from '~/kernel/ports/notify';
import { useTexts } from '~/i18n/useTexts';
import { CameraIcon, UploadIcon } from '../icons/icons';
import { ActionMenuList } from '../menus/ActionMenuList';
import { AdaptiveMenu } from '../menus/AdaptiveMenu';
import { type FileLimits, takeAccepted, toRefusalText } from './takeAccepted';
import { SelectFileInput } from './SelectFileInput';

interface Props extends FileLimits {
  onSelectFile: (files: File[]) => unknown;
  /** With it, the user first chooses between the camera and the files. */
  onTakePhotoClick?: () => unknown;
  disabled?: boolean;
  /** What the user sees and taps. */
  addButton: ReactNode;
  takePhotoText?: string;
  selectFileText?: string;
  /** They count towards `maxFilesAmount`. */
  addedFilesAmount?: number;
}

/** Adds files on a phone, whose own picker knows no limits: refuses too many files as a whole, others one by one. */
export function AddAttachment({
  onSelectFile,
  onTakePhotoClick,
  disabled,
  addButton,
  takePhotoText = '',
  selectFileText = '',
  addedFilesAmount = 0,
  ...limits
}: Props) {
  const t = useTexts();
  const input = useRef<HTMLInputElement>(null);
  const [isOpen, setIsOpen] = useState(false);
  const close = () => setIsOpen(false);
  const pick = () => input.current?.click();

  function onPicked(files: File[]): void {
    const { maxFilesAmount = Infinity } = limits;
    if (files.length + addedFilesAmount > maxFilesAmount) {
      return notify('error', toRefusalText('too-many-files', limits));
    }
    const taken = takeAccepted(files, limits);
    if (taken.length) onSelectFile(taken);
  }

  const actions = [
    { title: takePhotoText, icon: <CameraIcon />, onClick: onTakePhotoClick },
    { title: selectFileText, icon: <UploadIcon />, onClick: pick },
    { title: t('common:common.cancel') },
  ];
  return (
    <>
      <SelectFileInput ref={input} multiple disabled={disabled} onSelectFile={onPicked} />
      <ButtonBase
        component="div"
        disabled={disabled}
        onClick={onTakePhotoClick ? () => setIsOpen(true) : pick}
        sx={{ display: 'block', width: '100%', textAlign: 'inherit' }}
      >
        {addButton}
      </ButtonBase>
      <AdaptiveMenu variant="drawer" isOpen={isOpen} onClose={close} label={t('common:attachment.addAttachment')}>
        <ActionMenuList actions={actions} onClickActionMenuItem={close} />
      </AdaptiveMenu>
    </>
  );
}
