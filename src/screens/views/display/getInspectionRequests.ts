import type { ServiceIdentifier } from 'inversify';
import { useInject } from '~/kernel/injection/useInject';
import type { InspectionRequestAggregateRepository } from '~/entities/inspection-request/InspectionRequestAggregateRepository';
import { InspectionRequestDiType } from '~/entities/inspection-request/InspectionRequestDiType';

const REPOSITORY: ServiceIdentifier<InspectionRequestAggregateRepository> =
  InspectionRequestDiType.InspectionRequestAggregateRepository;

export const getInspectionRequests = (): InspectionRequestAggregateRepository => useInject(REPOSITORY);
