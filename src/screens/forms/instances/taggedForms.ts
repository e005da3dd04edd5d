import { type PagedList, pagedList } from '~/components/lists/pagedList';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Form } from '~/entities/form/Form';
import { FormEvents } from '~/vocabulary/events/entities/FormEvents';
import { TagEvents } from '~/vocabulary/events/entities/TagEvents';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import { ObjectType } from '~/vocabulary/ObjectType';

async function requestForms(tagTitle: string): Promise<Form[]> {
  const [tag] = await DomainContextProvider.queryByType(ObjectType.TAG).getWhereTags({ title: tagTitle });
  // Without the condition the server would return every form.
  return tag ? DomainContextProvider.queryByType(ObjectType.FORM).getWhereForms({ tags: tag.id }) : [];
}

/** The forms with the tag of that title: it tells what a form is used for. */
export const taggedForms = (tagTitle: string): PagedList<Form> =>
  pagedList({
    read: async ({ offset }) => (offset ? [] : requestForms(tagTitle)),
    // A browser is not told what it has missed.
    events: [...Object.values(FormEvents), ...Object.values(TagEvents), WebsocketEvents.onSocketOpen],
  });
