import Skeleton from '@mui/material/Skeleton';
import Stack from '@mui/material/Stack';
import { observer } from 'mobx-react-lite';
import { ApplicationState } from '~/access/ApplicationState';
import { DialogContentLayout } from '~/components/dialogs/parts/DialogContentLayout';
import { CORNER_RADIUS } from '~/components/theme/sizes/CORNER_RADIUS';
import { CategorySelectField } from '../fields/CategorySelectField';
import { NormativeSelectField } from '../fields/NormativeSelectField';
import { PlanSelectField } from '../fields/PlanSelectField';
import { AssignUserSelectField, TaskMailingListField, TaskOwnerField } from '../fields/TaskUserField';
import type { TaskTabProps } from '../TaskTabProps';
import { IssueActions } from './IssueActions';
import { IssueDatesBlock } from './IssueDatesBlock';
import type { IssueDialogViewModel } from './IssueDialogViewModel';
import { IssuePlanActions } from './IssuePlanActions';
import { IssueTextFields } from './IssueTextFields';
import { TaskStateRadioButtons } from './TaskStateRadioButtons';

interface Props {
  viewModel: IssueDialogViewModel;
}

const SKELETON_ROWS = 10;
const ROW_HEIGHT = 68;

const IssueUsersBlock = observer(({ viewModel }: Props) => {
  const { taskFields, rights, users, updateTaskField, changeList } = viewModel;
  const shared = { users, projectId: taskFields.projectId };
  return (
    <>
      <TaskOwnerField
        {...shared}
        selectedUsers={taskFields.owner ? [taskFields.owner] : []}
        disabled={!rights.canAssignAuthor}
        onChange={(change) => void updateTaskField('owner', change([])[0])}
      />
      <AssignUserSelectField
        {...shared}
        selectedUsers={taskFields.assignUser}
        disabled={!rights.canAssignUser}
        onChange={(change) => void changeList('assignUsers', change)}
      />
      <TaskMailingListField
        {...shared}
        selectedUsers={taskFields.mailingList}
        disabled={!rights.canEditTask}
        onChange={(change) => void changeList('mailingList', change)}
      />
    </>
  );
});

const IssueMainTabFields = observer(({ viewModel }: Props) => {
  const { taskFields, rights } = viewModel;
  const disabled = !rights.canEditTask;
  return (
    <Stack spacing={3}>
      <TaskStateRadioButtons viewModel={viewModel} />
      <PlanSelectField
        plan={taskFields.plan}
        projectId={taskFields.projectId}
        disabled={!rights.canBindTask}
        canClickItem={!ApplicationState.isRestoreMode}
        onChange={(ids) => void IssuePlanActions.onApplyPlan(viewModel, ids)}
        onDelete={() => void IssuePlanActions.onRemovePlan(viewModel)}
        onClickItem={(plan) => IssuePlanActions.onOpenPlanEditor(viewModel, plan)}
      />
      <NormativeSelectField
        normative={taskFields.normativeTitle}
        disabled={disabled}
        onChange={(ids) => void IssueActions.onApplyNormative(viewModel, ids)}
        onDelete={() => void IssueActions.onRemoveNormative(viewModel)}
      />
      <IssueTextFields viewModel={viewModel} />
      <CategorySelectField
        categories={taskFields.categories}
        disabled={disabled}
        onChange={(change) => void viewModel.changeList('categoryIds', change)}
      />
      <IssueUsersBlock viewModel={viewModel} />
      <IssueDatesBlock viewModel={viewModel} />
    </Stack>
  );
});

const IssueSkeletons = () => (
  <Stack spacing={3}>
    {Array.from({ length: SKELETON_ROWS }, (_, row) => (
      <Skeleton key={row} variant="rounded" height={ROW_HEIGHT} sx={{ borderRadius: CORNER_RADIUS.MEDIUM }} />
    ))}
  </Stack>
);

export const IssueMainTab = observer(({ viewModel, ...tab }: Props & TaskTabProps) => (
  <DialogContentLayout
    {...tab}
    isLoading={viewModel.isLoading}
    skeletonContent={<IssueSkeletons />}
    content={<IssueMainTabFields viewModel={viewModel} />}
  />
));
