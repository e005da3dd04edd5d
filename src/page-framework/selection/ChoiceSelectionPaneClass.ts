import { SelectionPane, type SelectionRow, type SelectionSettings } from './SelectionPane';

export interface Choice {
  id: string;
  /** A translation key or plain text. */
  title: string;
}

export class ChoiceSelectionPaneClass extends SelectionPane<Choice & SelectionRow> {
  constructor(choices: readonly Choice[], settings: Partial<SelectionSettings> = {}) {
    super({ template: 'selection/base-selection', field: 'selections', ...settings });
    this.setRows(choices.map(({ id, title }) => ({ id, title, state: 0 })));
  }

  getSelected(): string[] {
    return this.getSelectedIds();
  }
}
