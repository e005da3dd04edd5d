/*
 * Finds the main organisation and tells which ones come from the accounting system. The id of the
 * main one is kept in storage, shared by all instances, so that later calls read by id.
 */
import { LsStorage } from '~/kernel/storage/LsStorage';
import { Query } from '~/data/core/specification/Query';
import { SpecificationBuilder } from '~/data/core/specification/SpecificationBuilder';
import type { Organization } from './Organization';

const mainOrganizationId = new LsStorage<string>('mainOrg');

export class OrganizationQuery extends Query<Organization> {
  /** Whether the organisation comes from the accounting system. */
  async is1cContractor(id: string): Promise<boolean> {
    // An organisation that is not found counts as false.
    return Boolean((await this.getById(id))?.odataId);
  }

  /** The organisation that runs the deployment. Its id is remembered until the logout. */
  async getMainOrg(): Promise<Organization | undefined> {
    const id = mainOrganizationId.read();
    return id ? this.getById(id) : this.getByMainOrgSpecification();
  }

  async getByMainOrgSpecification(): Promise<Organization | undefined> {
    const isMain = new SpecificationBuilder().field('isMain').equals(true).asSpecification();
    const [organization] = await this.getWhere(isMain, { pagination: { limit: 1 } });
    // Nothing is saved when none is found, so the next call searches again.
    if (organization) mainOrganizationId.save(organization.id);
    return organization;
  }
}
