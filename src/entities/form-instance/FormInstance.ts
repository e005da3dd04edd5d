import { scriptedClass } from '~/data/hooks/scriptedClass';
import { deepCopy } from '~/kernel/values/objects/deepCopy';
import { ObjectType } from '~/vocabulary/ObjectType';
import { checkFields } from './checkFields';
import { StoredFormInstance } from './StoredFormInstance';

type Loaded = 'data' | 'createdDate' | 'owner' | 'reviewers' | 'isArchived' | 'relationsData';

/** The plain form: what is stored, and what hooks get and return. These fields always have a value. */
export type FormInstanceDto = Omit<StoredFormInstance, 'type' | Loaded> & Required<Pick<StoredFormInstance, Loaded>>;

/** One filled-in copy of a form. Without hooks it lets everything pass. */
export class FormInstance extends scriptedClass<FormInstanceDto, Omit<FormInstanceDto, 'id' | 'relationsData'>>({
  formId: 'formId',
  parentId: 'parentId',
  title: 'title',
  data: 'data',
  metadata: 'metadata',
  createdDate: 'createdDate',
  updatedDate: 'updatedDate',
  owner: 'owner',
  reviewers: 'reviewers',
  isArchived: 'isArchived',
}) {
  get type(): typeof ObjectType.FORM_INSTANCE {
    return ObjectType.FORM_INSTANCE;
  }

  /** The relations are no part of the form, so no hook is asked. */
  get relationsData(): FormInstanceDto['relationsData'] {
    return this.content.relationsData;
  }

  set relationsData(relations: FormInstanceDto['relationsData']) {
    this.content.relationsData = relations;
  }

  fromDTO(plain: Partial<FormInstanceDto>): void {
    const { parentId, title, metadata, updatedDate } = plain;
    const former = this.content as FormInstanceDto | undefined;
    this.content = deepCopy({
      id: this.id,
      // Hooks may leave `formId` out of what they return. Without it, the instance would belong to no form and be lost.
      formId: plain.formId ?? former?.formId,
      parentId: parentId ?? undefined,
      title: title ?? undefined,
      data: plain.data ?? {},
      metadata: metadata ?? undefined,
      createdDate: plain.createdDate ?? Date.now(),
      updatedDate: updatedDate ?? undefined,
      owner: plain.owner ?? this.user.id ?? '',
      reviewers: plain.reviewers ?? [],
      isArchived: plain.isArchived ?? false,
      relationsData: plain.relationsData ?? {},
    } satisfies Record<keyof FormInstanceDto, unknown>);
  }

  protected override checkResult(plain: Readonly<Record<string, unknown>>): void {
    checkFields(StoredFormInstance.fields, plain);
  }
}
