import type { FormInstanceTypesPresenter } from './FormInstanceTypesPresenter';
import { FormTypeList } from './FormTypeList';
import { words } from './words';

export const FormInstanceTypesScreen = ({ presenter }: { presenter: FormInstanceTypesPresenter }) => (
  <FormTypeList
    list={presenter.formInstanceTypes}
    page="formInstance-instances"
    emptyText={words.text('forms.noTypes')}
  />
);
