import { PerSession } from '~/components/root/PerSession';
import { renderRoot } from '~/components/root/renderRoot';
import { ProjectList } from './ProjectList';
import type { ProjectListViewModel } from './ProjectListViewModel';
import './works-list.css';

export const drawProjectList = (element: HTMLElement, viewModel: ProjectListViewModel): void =>
  void renderRoot(
    element,
    <PerSession>
      <ProjectList viewModel={viewModel} />
    </PerSession>,
  );
