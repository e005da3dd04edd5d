import CheckCircle from '@mui/icons-material/CheckCircle';
import Box from '@mui/material/Box';
import List from '@mui/material/List';
import Skeleton from '@mui/material/Skeleton';
import Typography from '@mui/material/Typography';
import { observer } from 'mobx-react-lite';
import { translate } from '~/i18n/translate';
import { nameApart } from '~/page-framework/project/nameApart';
import { ContextDialog } from '~/components/dialogs/ContextDialog';
import type { DialogAction } from '~/components/dialogs/parts/DialogAction';
import { DialogWithActions } from '~/components/dialogs/DialogWithActions';
import { TwoActionsListItem } from '~/components/lists/items/TwoActionsListItem';
import { getScreenType } from '~/components/root/getScreenType';
import type { ProjectsMoveViewModel } from './ProjectsMoveViewModel';
import { words } from './words';

interface Props {
  viewModel: ProjectsMoveViewModel;
}

/** In landscape on a phone the list shrinks, so that the title and the button still fit. */
const LIST_HEIGHT = 'min(278px, 100dvh - 180px)';
/** The same icons as in the lists under the dialog. */
const PROJECT_ICON = <i className="def-icon x-icon-location-city" />;
const ENTER_ICON = <i className="x-icon-chevron-right-big" />;

const Targets = observer(({ viewModel }: Props) => {
  const { projectsList, targetId } = viewModel;
  if (!projectsList) {
    return [0, 1, 2].map((row) => <Skeleton key={row} sx={{ mx: 2, my: 2, height: 32 }} />);
  }
  if (!projectsList.length) {
    return (
      <Typography color="textSecondary" variant="body2" align="center" sx={{ p: 4 }}>
        {translate.getTranslate('empty.works')}
      </Typography>
    );
  }
  return (
    <List disablePadding component="div">
      {projectsList.map((project) => (
        <TwoActionsListItem
          key={project.id}
          item={project}
          title={nameApart(project, projectsList)}
          icon={project.id === targetId ? <CheckCircle color="primary" /> : PROJECT_ICON}
          selected={project.id === targetId}
          onClick={() => viewModel.handleSetTargetId(project)}
          secondIcon={ENTER_ICON}
          secondLabel={`${words.text('project.works.open')}: ${project.name}`}
          onSecondActionClick={() => viewModel.handleClickInto(project)}
        />
      ))}
    </List>
  );
});

export const ProjectsMoveDialog = observer(({ viewModel, anchorEl }: Props & { anchorEl: HTMLElement | null }) => {
  const move: DialogAction = {
    title: translate.getTranslate('move.title'),
    buttonVariant: 'contained',
    color: 'secondary',
    fullWidth: true,
    disabled: !viewModel.isMoveEnabled,
    onClick: () => void viewModel.onMoveButtonClick(),
  };
  const frame = {
    actions: [move],
    canBackClick: viewModel.isBackEnabled,
    onBackClick: () => void viewModel.onBackClick(),
    onClose: viewModel.onCloseDialog,
  };
  if (getScreenType().isMobileScreen) {
    return (
      <DialogWithActions
        {...frame}
        isOpen
        fullScreen
        modalTitle={viewModel.currentTitle}
        hideBackOnWindowed={!viewModel.isBackEnabled}
        dialogContentProps={{ dividers: true, sx: { p: 0 } }}
      >
        <Targets viewModel={viewModel} />
      </DialogWithActions>
    );
  }
  return (
    <ContextDialog {...frame} anchorEl={anchorEl} title={viewModel.currentTitle}>
      <Box sx={{ height: LIST_HEIGHT, overflowY: 'auto' }}>
        <Targets viewModel={viewModel} />
      </Box>
    </ContextDialog>
  );
});
