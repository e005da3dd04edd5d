import { ChoiceSelectionPaneClass } from './ChoiceSelectionPaneClass';

const FORMATS = ['img', 'docs'].map((id) => ({ id, title: `attachments.filter.format-${id}` }));

/** Photos, documents or both. */
export class FormatSelectionPaneClass extends ChoiceSelectionPaneClass {
  constructor() {
    super(FORMATS, { template: 'selection/format-selection', field: 'formats', isMultiple: true });
  }
}
