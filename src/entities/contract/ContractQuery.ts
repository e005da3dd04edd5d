import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { Query } from '~/data/core/specification/Query';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { Contract } from './Contract';

export class ContractQuery extends Query<Contract> {
  /** Whether the contract covers the project or one of its ancestors. */
  async isContractAvailable(projectId?: string | null, contract?: Contract | null): Promise<boolean> {
    const covered = contract?.objectIds;
    if (!projectId || !covered) return false;
    if (covered.includes(projectId)) return true;
    const project = await DomainContextProvider.queryByType(ObjectType.PROJECT).getById(projectId);
    const above = PathUtils.parsePathByTypes(project?.ancestry)[ObjectType.PROJECT] ?? [];
    return above.some((id) => covered.includes(id));
  }
}
