import type { ServiceIdentifier } from 'inversify';
import { ClientException } from '~/kernel/base/ClientException';
import { lazyInject } from '~/kernel/injection/lazyInject';
import { trackAction } from '~/kernel/ports/trackAction';
import { CurrentUser } from '~/server/session/CurrentUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Form } from '~/entities/form/Form';
import type {
  InspectionRequestAggregate,
  InspectionRequestDto,
} from '~/entities/inspection-request/InspectionRequestAggregate';
import type { InspectionRequestAggregateRepository } from '~/entities/inspection-request/InspectionRequestAggregateRepository';
import { InspectionRequestDiType } from '~/entities/inspection-request/InspectionRequestDiType';
import { FormCreationPresenter } from '~/screens/forms/instances/FormCreationPresenter';
import { readForm } from '~/screens/forms/instances/readForm';
import { AnalyticsEvents } from '~/vocabulary/AnalyticsEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { readStatuses } from '../readStatuses';
import { words } from '../words';

export interface InspectionRequestCreation {
  /** What the new request has from the start. */
  data?: object;
  onClose?: () => void;
  onCreate?: (request: InspectionRequestDto) => void;
}

/** The dialog in which the user asks for an inspection. */
export class CreateInspectionRequestDialogPresenter extends FormCreationPresenter<
  InspectionRequestAggregate,
  InspectionRequestCreation,
  InspectionRequestDto
> {
  declare readonly repository: InspectionRequestAggregateRepository;

  protected async prepare({ data }: InspectionRequestCreation): Promise<[InspectionRequestAggregate, Form]> {
    const types = DomainContextProvider.queryByType(ObjectType.INSPECTION_REQUEST_TYPE);
    const [[type], statuses] = await Promise.all([types.getAll(), readStatuses()]);
    if (!type) throw new ClientException('');
    const aggregate = await this.repository.createEntity({
      ...data,
      status: (statuses.find((status) => status.default) ?? statuses[0])?.id,
      typeId: type.id,
      formId: type.formId,
      owner: CurrentUser.getUserId(),
      reviewers: [],
    });
    return [aggregate, await readForm(aggregate.formId)];
  }

  protected async store(aggregate: InspectionRequestAggregate): Promise<InspectionRequestDto> {
    trackAction(AnalyticsEvents.RequestFormFilled);
    return (await this.repository.create(aggregate)).toDTO().inspectionRequest;
  }

  protected async loadDialog() {
    const { drawCreateInspectionRequestDialog } = await import('./drawCreateInspectionRequestDialog');
    return () => drawCreateInspectionRequestDialog(this);
  }

  protected getDraftId(): string {
    return 'new inspection';
  }

  protected getFailureText(): string {
    return words.text('createInspectionRequestDialog.createError');
  }
}

lazyInject(
  CreateInspectionRequestDialogPresenter.prototype,
  'repository',
  InspectionRequestDiType.InspectionRequestAggregateRepository as ServiceIdentifier<InspectionRequestAggregateRepository>,
);
