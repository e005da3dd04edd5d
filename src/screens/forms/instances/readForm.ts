import { ClientException } from '~/kernel/base/ClientException';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Form } from '~/entities/form/Form';
import { ObjectType } from '~/vocabulary/ObjectType';

/** Throws if the form is gone: without its form, an instance would be shown empty. */
export async function readForm(id: string | undefined): Promise<Form> {
  const form = await DomainContextProvider.queryByType(ObjectType.FORM).getById(id);
  if (!form) throw new ClientException('');
  return form;
}
