import { SearchSelectionPane } from './SearchSelectionPane';

export class ProjectSelectionPaneClass extends SearchSelectionPane {
  constructor() {
    super('panes/selection/project-selection', 'attachments.filter.searchPl');
  }
}
