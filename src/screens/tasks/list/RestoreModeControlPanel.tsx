import Button from '@mui/material/Button';
import Checkbox from '@mui/material/Checkbox';
import IconButton from '@mui/material/IconButton';
import { observer } from 'mobx-react-lite';
import { translate } from '~/i18n/translate';
import { getScreenType } from '~/components/root/getScreenType';
import type { TaskListViewModel } from './TaskListViewModel';
import { toTaskMenuAction } from './toTaskMenuAction';

/** The actions on all ticked tasks. */
export const RestoreModeControlPanel = observer(({ viewModel }: { viewModel: TaskListViewModel }) => {
  const { restoreModeOptions, isSelectAllArchivedTasks, onSelectAll } = viewModel;
  const { isMobileScreen } = getScreenType();
  if (!restoreModeOptions.length) return null;
  return (
    <div className="task-restore-panel">
      <Checkbox
        checked={isSelectAllArchivedTasks}
        onChange={(_, isChecked) => onSelectAll(isChecked)}
        slotProps={{ input: { 'aria-label': translate.getTranslate('controls.selectAll') } }}
      />
      {restoreModeOptions.map((option) => {
        const { title, icon, disabled } = toTaskMenuAction(option, () => {});
        const color = option.kind === 'erase' ? 'error' : 'success';
        const common = { disabled, color, onClick: () => void viewModel.onAction(option.kind) } as const;
        return isMobileScreen ? (
          <IconButton key={title} {...common} aria-label={title}>
            {icon}
          </IconButton>
        ) : (
          <Button key={title} {...common} startIcon={icon}>
            {title}
          </Button>
        );
      })}
    </div>
  );
});
