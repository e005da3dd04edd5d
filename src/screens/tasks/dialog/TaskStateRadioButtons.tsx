import { observer } from 'mobx-react-lite';
import { translate } from '~/i18n/translate';
import { RadioOrButtonGroup } from '~/components/RadioOrButtonGroup';
import { TaskState } from '~/vocabulary/TaskState';
import type { IssueDialogViewModel } from './IssueDialogViewModel';
import type { TaskRights } from './TaskRights';

const STATES: readonly [TaskState, keyof TaskRights][] = [
  [TaskState.OPENED, 'canChangeOpened'],
  [TaskState.COMPLETED, 'canChangeCompleted'],
  [TaskState.VERIFIED, 'canChangedVerified'],
];

export const TaskStateRadioButtons = observer(({ viewModel }: { viewModel: IssueDialogViewModel }) => {
  const { state } = viewModel.taskFields;
  return (
    <RadioOrButtonGroup
      id="task-state-radio-buttons"
      variant="button"
      inline
      label={translate.getTranslate('edit-task.state.title')}
      value={state}
      enumOptions={STATES.map(([value, right]) => ({
        value,
        label: translate.getTranslate(`edit-task.state.${value}`),
        color: `states.${value}`,
        disabled: !viewModel.rights[right],
      }))}
      onChange={(chosen) => {
        if (chosen !== state) void viewModel.updateTaskState(chosen as TaskState);
      }}
    />
  );
});
