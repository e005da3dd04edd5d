import { observer } from 'mobx-react-lite';
import { RestoreModeControlPanel } from './RestoreModeControlPanel';
import type { TaskListViewModel } from './TaskListViewModel';
import { TaskListSection } from './TaskListSection';

export const TaskListScreen = observer(({ viewModel }: { viewModel: TaskListViewModel }) => (
  <>
    {viewModel.isRestoreMode && <RestoreModeControlPanel viewModel={viewModel} />}
    {viewModel.selectionsToShow.map((section) => (
      <TaskListSection
        key={section.name}
        section={section}
        isRestoreMode={viewModel.isRestoreMode}
        onClick={viewModel.onSelectItem}
      />
    ))}
  </>
));
