import { observer } from 'mobx-react-lite';
import { Helper } from '~/kernel/Helper';
import { useOnline } from '~/server/session/useOnline';
import type { ActionItem } from '~/components/dialogs/ActionItem';
import type { DialogTab } from '~/components/dialogs/DialogTab';
import { DialogWithTabs } from '~/components/dialogs/DialogWithTabs';
import { ArchiveIcon, ErrorIcon, StarIcon } from '~/components/icons/icons';
import { getScreenType } from '~/components/root/getScreenType';
import { WARNING_COLOR_HUES } from '~/components/theme/WARNING_COLOR_HUES';
import { IssueActions } from './IssueActions';
import type { IssueDialogViewModel } from './IssueDialogViewModel';
import { IssueMainTab } from './IssueMainTab';
import { words } from './words';

interface Props {
  viewModel: IssueDialogViewModel;
}

function listActions(viewModel: IssueDialogViewModel, isOnline: boolean): ActionItem[] {
  const { taskFields, rights, favorite } = viewModel;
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
      icon: <StarIcon />,
      selected: favorite.isFavorite,
      selectedColor,
      useTooltip: true,
      disabled: !isOnline,
      onClick: () => void IssueActions.onClickFavorites(viewModel),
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
  const tab = (id: 'main' | 'files' | 'documents' | 'history' | 'comments') => {
    const label = words.text(`issueDialog.tab.${id}.title`);
    return { id, label, props: { title: label, actions, onClose, ...screen } };
  };
  const main = tab('main');
  const tabs: DialogTab[] = [{ ...main, renderElement: <IssueMainTab viewModel={viewModel} {...main.props} /> }];

  return (
    <DialogWithTabs
      key={viewModel.openingNumber}
      {...screen}
      open={viewModel.isOpen}
      onClose={onClose}
      tabs={tabs}
      currentTabIndex={viewModel.currentTabIndex}
      fullScreen={!screen.isDesktopScreen}
      // Other dialogs and the pickers open over this one and need the focus.
      disableEnforceFocus
    />
  );
});
