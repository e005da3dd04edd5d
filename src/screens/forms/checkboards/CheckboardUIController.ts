import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Checkboard } from '~/entities/checkboard/Checkboard';
import type { Dictionary } from '~/entities/dictionary/Dictionary';
import type { FormInstance } from '~/entities/form-instance/FormInstance';
import { ObjectType } from '~/vocabulary/ObjectType';

/** What a board reads and writes. Its cells follow the hooks of their form. */
export class CheckboardUIController {
  getCheckboardById(id: string): Promise<Checkboard | undefined> {
    return DomainContextProvider.queryByType(ObjectType.CHECKBOARD).getById(id);
  }

  /** Returns the dictionaries together with their values. */
  getDictionariesByIds(names: readonly string[]): Promise<Dictionary[]> {
    return DomainContextProvider.queryByType(ObjectType.DICTIONARY).getDictionariesByIds(names, true);
  }

  getFormInstanceByParentId(parentId: string): Promise<FormInstance[]> {
    return DomainContextProvider.queryByType(ObjectType.FORM_INSTANCE).getWhereFormInstanceList(
      { parentId },
      undefined,
      true,
    );
  }

  getFormInstancesByIds(ids: readonly string[]): Promise<FormInstance[]> {
    return DomainContextProvider.queryByType(ObjectType.FORM_INSTANCE).getFormInstancesByIds(ids, undefined, true);
  }

  updateFormInstance(instance: FormInstance): Promise<FormInstance> {
    return DomainContextProvider.controllerByType(ObjectType.FORM_INSTANCE).updateFormInstance(instance, true);
  }
}
