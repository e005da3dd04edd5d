import { deepCopy } from '~/kernel/values/objects/deepCopy';
import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import { scriptedClass } from '~/data/hooks/scriptedClass';
import { ObjectType } from '~/vocabulary/ObjectType';
import { checkFields } from '../form-instance/checkFields';
import type { FormInstanceDto } from '../form-instance/FormInstance';
import { StoredFormInstance } from '../form-instance/StoredFormInstance';
import { InspectionRequest } from './InspectionRequest';

type Loaded = 'createdDate' | 'reviewers' | 'relationsData';

/** The plain request. These fields always have a value. */
export type InspectionRequestDto = Omit<InspectionRequest, 'type' | Loaded> & Required<Pick<InspectionRequest, Loaded>>;

/** What is stored, and what hooks get and return. */
export interface InspectionRequestAggregateDto {
  inspectionRequest: InspectionRequestDto;
  formInstance: FormInstanceDto;
}

const REQUEST_FIELDS = [
  ...(['startTime', 'endTime', 'status', 'title', 'description', 'calendarEventId', 'updatedDate'] as const),
  ...(['relationsData', 'assignedTo', 'reviewers', 'formInstanceId', 'typeId'] as const),
];

type RequestField = (typeof REQUEST_FIELDS)[number];
type Fields = Pick<InspectionRequestDto, RequestField> & Pick<FormInstanceDto, 'data' | 'formId'>;

/** The fields of both as one record. */
export type InspectionRequestFields = Fields & Pick<InspectionRequestDto, 'owner' | 'createdDate'>;

const FIELDS: readonly (keyof InspectionRequestFields)[] = [
  ...REQUEST_FIELDS,
  'data',
  'formId',
  'owner',
  'createdDate',
];

const pathsOfRequest = Object.fromEntries(REQUEST_FIELDS.map((name) => [name, `inspectionRequest.${name}`])) as Record<
  RequestField,
  string
>;

/** A request with its filled form, under the hooks of that form. Each write to a field asks them, and may throw. */
export class InspectionRequestAggregate extends scriptedClass<InspectionRequestAggregateDto, Fields>({
  ...pathsOfRequest,
  data: 'formInstance.data',
  formId: 'formInstance.formId',
}) {
  get type(): typeof ObjectType.INSPECTION_REQUEST {
    return ObjectType.INSPECTION_REQUEST;
  }

  get numberplate(): string | undefined {
    return this.content.inspectionRequest.numberplate;
  }

  get owner(): string | undefined {
    return this.content.inspectionRequest.owner;
  }

  set owner(id: string | undefined) {
    this.setValueByField('inspectionRequest.owner', id);
    this.setValueByField('formInstance.owner', id);
  }

  get createdDate(): number {
    return this.content.inspectionRequest.createdDate;
  }

  set createdDate(time: number) {
    this.setValueByField('inspectionRequest.createdDate', time);
    this.setValueByField('formInstance.createdDate', time);
  }

  /** A copy of all fields that can be written, to find what a user has changed and to assign it to another version. */
  getFields(): InspectionRequestFields {
    return deepCopy(Object.fromEntries(FIELDS.map((name) => [name, this[name]])) as unknown as InspectionRequestFields);
  }

  /** What a hook leaves out stays, and no hook changes which request and which filled form these are. */
  fromDTO({ inspectionRequest, formInstance }: Partial<InspectionRequestAggregateDto>): void {
    const former = this.content as InspectionRequestAggregateDto | undefined;
    const request = deepCopy(inspectionRequest ?? former?.inspectionRequest);
    const form = deepCopy(formInstance ?? former?.formInstance);
    this.content = {
      inspectionRequest: {
        ...request,
        id: this.id,
        createdDate: request?.createdDate ?? Date.now(),
        reviewers: request?.reviewers ?? [],
        relationsData: request?.relationsData ?? {},
      },
      formInstance: {
        ...form!,
        id: former?.formInstance.id ?? form!.id,
        formId: form!.formId ?? former?.formInstance.formId,
        data: form!.data ?? {},
      },
    };
  }

  protected override checkResult(plain: Readonly<Record<string, unknown>>): void {
    const { inspectionRequest = {}, formInstance = {} } = plain;
    if (!isPlainObject(inspectionRequest) || !isPlainObject(formInstance)) {
      throw new TypeError('A hook has returned neither a request nor a form');
    }
    checkFields(InspectionRequest.fields, inspectionRequest);
    checkFields(StoredFormInstance.fields, formInstance);
  }

  protected override readId({ inspectionRequest }: Partial<InspectionRequestAggregateDto>): string | undefined {
    return inspectionRequest?.id;
  }
}
