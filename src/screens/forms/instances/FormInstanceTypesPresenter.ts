import { pagedList } from '~/components/view-models/pagedList';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Form } from '~/entities/form/Form';
import { FormEvents } from '~/vocabulary/events/FormEvents';
import { TagEvents } from '~/vocabulary/events/TagEvents';
import { ObjectType } from '~/vocabulary/ObjectType';

const FORM_TAG = 'customForm';

/** The forms that the user can fill in: those with the tag "customForm". */
export class FormInstanceTypesPresenter {
  readonly formInstanceTypes = pagedList<Form>({
    read: async ({ offset }) => (offset ? [] : this.requestFormInstanceTypes()),
    events: [...Object.values(FormEvents), ...Object.values(TagEvents)],
  });

  private async requestFormInstanceTypes(): Promise<Form[]> {
    const [tag] = await DomainContextProvider.queryByType(ObjectType.TAG).getWhereTags({ title: FORM_TAG });
    // Without the condition the server would return every form.
    return tag ? DomainContextProvider.queryByType(ObjectType.FORM).getWhereForms({ tags: tag.id }) : [];
  }
}
