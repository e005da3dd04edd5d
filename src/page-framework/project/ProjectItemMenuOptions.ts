import { translate } from '~/i18n/translate';
import type { ContextMenuAction } from '../widgets/ContextMenuClass';

const option =
  (titleKey: string, dataAction: string, icon: string) =>
  (onClick: () => unknown, isAllowed = true): ContextMenuAction => ({
    title: translate.getTranslate(titleKey),
    dataAction,
    icon,
    isDimmed: !isAllowed,
    onClick,
  });

export const ProjectItemMenuOptions = {
  getArchiveOption: option('project.archive', 'archive', 'x-icon-archive_icon'),
  getRestoreOption: option('restore.title', 'restore', 'x-icon-unarchive_icon'),
  getEraseOption: option('erase.title', 'remove', 'x-icon-delete'),
  getDownloadOption: option('project.psd.download', 'download', 'x-icon-file-download'),
  getRenameOption: option('project.psd.edit.rename', 'rename', 'x-icon-edit'),
  getMoveOption: option('move.title', 'move', 'x-icon-forward'),
};
