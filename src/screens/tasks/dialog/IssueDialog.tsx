import CircularProgress from '@mui/material/CircularProgress';
import { observer } from 'mobx-react-lite';
import type { ReactElement } from 'react';
import { Helper } from '~/kernel/Helper';
import { useOnline } from '~/server/session/useOnline';
import type { ActionItem } from '~/components/dialogs/parts/ActionItem';
import type { DialogTab } from '~/components/dialogs/parts/DialogTab';
import { DialogWithTabs } from '~/components/dialogs/DialogWithTabs';
import { ArchiveIcon, ErrorIcon, FileIcon, StarIcon, StarOutlineIcon } from '~/components/icons/icons';
import { getScreenType } from '~/components/root/getScreenType';
import { useCloseOnBack } from '~/components/root/useCloseOnBack';
import { WARNING_COLOR_HUES } from '~/components/theme/colors/WARNING_COLOR_HUES';
import { CommentsTab } from '../comments/CommentsTab';
import { DocumentsTab } from '../documents/DocumentsTab';
import { FilesTab } from '../files/FilesTab';
import { HistoryTab } from '../history/HistoryTab';
import type { TaskTabProps } from '../TaskTabProps';
import { IssueActions } from './IssueActions';
import type { IssueDialogViewModel } from './IssueDialogViewModel';
import { IssueMainTab } from './IssueMainTab';
import { TaskDocument } from './TaskDocument';
import { words } from './words';

type TabId = 'main' | 'files' | 'documents' | 'history' | 'comments';

interface Props {
  viewModel: IssueDialogViewModel;
}

function listActions(viewModel: IssueDialogViewModel, isOnline: boolean): ActionItem[] {
  // Below the dialog there is little room for a label.
  const isShort = Helper.isNative || getScreenType().isMobileScreen;
  const { taskFields, rights, favorite, task } = viewModel;
  const isMakingDocument = Boolean(task && TaskDocument.isRunning(task.id));
  const selectedColor = WARNING_COLOR_HUES[500];
  return [
    {
      tooltipTitle: words.text('issueDialog.actions.important'),
      icon: <ErrorIcon />,
      selected: taskFields.important,
      selectedColor,
      useTooltip: true,
      disabled: !rights.canEditTask,
      onClick: () => void IssueActions.onClickImportant(viewModel),
    },
    {
      tooltipTitle: words.text('issueDialog.actions.favorites'),
      icon: favorite.isFavorite ? <StarIcon /> : <StarOutlineIcon />,
      selected: favorite.isFavorite,
      selectedColor,
      useTooltip: true,
      disabled: !isOnline,
      onClick: () => void IssueActions.onClickFavorites(viewModel),
    },
    {
      tooltipTitle: words.text(isShort ? 'issueDialog.actions.mobile.document' : 'issueDialog.actions.document'),
      icon: isMakingDocument ? <CircularProgress size={24} color="inherit" /> : <FileIcon />,
      useTooltip: true,
      disabled: !isOnline || !rights.canGenerateDocument || isMakingDocument,
      onClick: () => TaskDocument.onClickDocument(viewModel.getEditedTask()),
    },
    {
      tooltipTitle: words.text(Helper.isNative ? 'issueDialog.actions.mobile.archive' : 'issueDialog.actions.archive'),
      icon: <ArchiveIcon />,
      useTooltip: true,
      disabled: !rights.canDeleteTask,
      onClick: () => void IssueActions.onClickRemove(viewModel),
    },
  ];
}

export const IssueDialog = observer(({ viewModel }: Props) => {
  const screen = getScreenType();
  const actions = listActions(viewModel, useOnline());
  const onClose = () => void viewModel.onCloseDialog();
  // A step back leaves the dialog's own page.
  useCloseOnBack(viewModel.isOpen && !viewModel.isOnOwnPage, onClose);
  const { files, documents, history, comments, task } = viewModel;
  const makeTab = (id: TabId, draw: (frame: TaskTabProps) => ReactElement): DialogTab => {
    const label = words.text(`issueDialog.tab.${id}.title`);
    return { id, label, renderElement: draw({ title: label, actions, onClose, ...screen }) };
  };
  const tabs = [
    makeTab('main', (frame) => <IssueMainTab viewModel={viewModel} {...frame} />),
    makeTab('files', (frame) => <FilesTab presenter={files} {...frame} />),
    makeTab('documents', (frame) => <DocumentsTab hasTask={!!task} presenter={documents} {...frame} />),
    makeTab('history', (frame) => <HistoryTab presenter={history} {...frame} />),
    makeTab('comments', (frame) => <CommentsTab presenter={comments} {...frame} />),
  ];

  return (
    <DialogWithTabs
      key={viewModel.openingNumber}
      {...screen}
      open={viewModel.isOpen}
      label={task ? `${task.code} ${task.title ?? ''}` : undefined}
      onClose={onClose}
      tabs={tabs}
      currentTabIndex={viewModel.currentTabIndex}
      fullScreen={!screen.isDesktopScreen}
      fullHeight
      // While a photo is looked at, the list of files stays where the user has scrolled it. Under any other page, an
      // open menu or calendar would stay, too.
      dialogProps={{ keepMounted: files.isCovered, onLeave: null }}
      // Other dialogs and the pickers open over this one and need the focus.
      disableEnforceFocus
    />
  );
});
