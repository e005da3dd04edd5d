import { FormTypeList } from '../instances/FormTypeList';
import type { ChecklistTypesPresenter } from './ChecklistTypesPresenter';
import { words } from './words';

export const ChecklistTypesScreen = ({ presenter }: { presenter: ChecklistTypesPresenter }) => (
  <FormTypeList list={presenter.checklistTypes} page="checklist-instances" emptyText={words.text('noTypes')} />
);
