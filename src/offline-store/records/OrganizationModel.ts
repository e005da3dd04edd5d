import type { EscapedHtml } from '~/kernel/text/escapeHtml';
import type { StoreItem } from '../storage/StoreItem';
import { withParent } from '../storage/withParent';
import { escapeField } from './escapeField';
import { pickFields } from './pickFields';

export interface OlderOrganization extends StoreItem {
  name?: string;
  escapedName?: EscapedHtml;
  isMain?: boolean;
  /** Taken over from an accounting system. */
  odataId?: string;
}

const FIELDS = [
  ...['type', 'createdDate', 'archivedDate', 'owner', 'ancestry', 'odataId', 'name', 'legalName', 'description'],
  ...['legalAddress', 'streetAddress', 'delegateName', 'delegatePosition', 'signatoryId', 'isMain', 'phone', 'code'],
  ...['bic', 'corrAcc', 'currentAcc', 'inn', 'kpp', 'ogrn', 'stateRegDate', 'stateRegNo'],
  ...['isFolder', 'parentId', 'parentType'],
];

export const OrganizationModel = {
  createNewItem: (record: StoreItem): OlderOrganization => ({
    ...pickFields(withParent(record), FIELDS),
    id: record.id,
    escapedName: escapeField(record.name),
    escapedLegalName: escapeField(record.legalName),
    escapedDescription: escapeField(record.description),
    isIndividual: record.individual ?? record.isIndividual,
  }),
};
