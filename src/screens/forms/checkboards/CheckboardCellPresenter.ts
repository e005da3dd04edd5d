import type { DictionaryValue } from '~/entities/dictionary/Dictionary';
import type { FormInstance } from '~/entities/form-instance/FormInstance';
import { FormInstanceDialogPresenter } from '../instances/FormInstanceDialogPresenter';
import { FormSession } from '../session/FormSession';
import { words } from './words';

/** Where a cell stands on its board, in words. */
export interface CellHeadings {
  rowDictionaryName: string;
  rowDictionaryValue?: DictionaryValue;
  columnDictionaryName: string;
  columnDictionaryValue?: DictionaryValue;
}

/** The dialog of a cell. */
export class CheckboardCellPresenter extends FormInstanceDialogPresenter {
  headings: CellHeadings = { rowDictionaryName: '', columnDictionaryName: '' };

  constructor(private readonly updateFormInstance: (instance: FormInstance) => Promise<FormInstance>) {
    super();
  }

  open(id: string, headings: CellHeadings): Promise<void> {
    this.headings = headings;
    return this.showModal({ id });
  }

  protected override makeSession(): FormSession<FormInstance> {
    return new FormSession<FormInstance>({ keepsRemovals: true });
  }

  protected override store(instance: FormInstance): Promise<FormInstance> {
    return this.updateFormInstance(instance);
  }

  protected override async loadDialog() {
    const { drawCellDialog } = await import('./drawCellDialog');
    return () => drawCellDialog(this);
  }

  protected override getTexts() {
    return { ...super.getTexts(), updateError: words.text('checkboard.updateError') };
  }
}
