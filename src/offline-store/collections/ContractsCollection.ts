import { ContractorParentInfo } from '~/kernel/values/objects/ContractorParentInfo';
import { ContractsEvents } from '~/vocabulary/events/entities/ContractsEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { OfflineContractRecord, type OlderContract } from '../records/OfflineContractRecord';
import { SyncEntityTree } from '../store/SyncEntityTree';
import { AbstractCollection } from './AbstractCollection';

const { PROJECT } = ObjectType;

export class ContractsCollectionClass extends AbstractCollection<OlderContract> {
  constructor() {
    super({
      name: 'contracts',
      kind: ObjectType.CONTRACT,
      load: 'contracts',
      priority: 10,
      createStructure: OfflineContractRecord.createNewItem,
      parentOf: (contract) => ContractorParentInfo.getParentInfo(contract).id,
      ...ContractsEvents,
    });
  }

  /** A contract covers its projects and all below them. */
  isContractAvailable(
    projectId: string | null | undefined,
    contract?: Pick<OlderContract, 'objectIds'> | null,
  ): boolean {
    if (!projectId || !Array.isArray(contract?.objectIds)) return false;
    return contract.objectIds.some(
      (id: string) => id === projectId || SyncEntityTree.isDescendantOf(projectId, PROJECT, id, PROJECT),
    );
  }
}

export const ContractsCollection = new ContractsCollectionClass();
