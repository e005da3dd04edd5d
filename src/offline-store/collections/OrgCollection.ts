import { Broadcast } from '~/kernel/base/Broadcast';
import { OrganizationEvents } from '~/vocabulary/events/entities/OrganizationEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { type OlderOrganization, OrganizationModel } from '../records/OrganizationModel';
import type { StoreItem } from '../storage/StoreItem';
import type { PullData } from '../store/pulls/PullData';
import { takeUpdates } from '../store/pulls/takeUpdates';
import { toIdMap } from '../store/pulls/toIdMap';
import { AbstractCollection } from './AbstractCollection';

type Id = string | null | undefined;

/** The organisations that the data mentions. A deleted one stays. */
export class OrgCollectionClass extends AbstractCollection<OlderOrganization> {
  constructor(bus = Broadcast) {
    super(
      {
        name: 'orgs',
        kind: ObjectType.ORGANIZATION,
        load: 'organizations',
        priority: 9,
        max: 50,
        createStructure: OrganizationModel.createNewItem,
        onUpdated: OrganizationEvents.onUpdated,
      },
      bus,
    );
  }

  override processData(record: PullData): void {
    if (!Object.keys({ ...record.update, ...record.remove }).length) return;
    this.trigUpdated(toIdMap(this.pushOrg(takeUpdates(record)).map(({ id }) => id)));
  }

  pushOrg(records: StoreItem | readonly StoreItem[] | undefined): OlderOrganization[] {
    return this.pushNewItems([records ?? []].flat().filter(({ id }) => id));
  }

  cleanOrgs(): void {
    this.clearCollection();
  }

  getOrganizationById(id: Id): OlderOrganization | undefined {
    return this.getItemById(id);
  }

  isDeleted(id: Id): boolean {
    return Boolean(this.getItemById(id)?.archivedDate);
  }

  is1cContractor(id: Id): boolean {
    return Boolean(this.getItemById(id)?.odataId);
  }

  getMainOrg(): OlderOrganization | undefined {
    return [...this.items].findLast(({ isMain }) => isMain);
  }

  walkInOrgs(visit: (organization: OlderOrganization) => unknown): void {
    for (const organization of this.items) visit(organization);
  }

  getLength(): number {
    return this.count;
  }
}

export const OrgCollection = new OrgCollectionClass();
