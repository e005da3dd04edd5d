import { ObjectSearch } from '~/kernel/text/ObjectSearch';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Organization } from '~/entities/organization/Organization';
import type { Elements } from '~/page-framework/dom/dom';
import { onTap } from '~/page-framework/dom/onTap';
import { SearchListBoxPageClass } from '~/page-framework/lists/search/SearchListBoxPageClass';
import { BasePopupPageClass } from '~/page-framework/pages/BasePopupPageClass';
import { ObjectType } from '~/vocabulary/ObjectType';

const ID = 'orgs-popup';

async function findOrganizations(text = ''): Promise<Organization[]> {
  const organizations = await DomainContextProvider.queryByType(ObjectType.ORGANIZATION).getAll();
  const isFound = (each: Organization) => ObjectSearch.searchInObjectFieldsData(each, ['name', 'legalName'], text);
  return organizations.filter((each) => !each.archivedDate && isFound(each));
}

/** Asks for an organisation whose people are to get a role. */
export class OrgsPopupPageClass extends BasePopupPageClass {
  private readonly box = new SearchListBoxPageClass<Organization>();
  private onChosen?: (organizationId: string) => void;

  constructor() {
    super({
      id: ID,
      key: ID,
      viewId: 'project/org-workers/organization-popup',
      parentPageId: ['project-ic'],
      weight: 75,
      overflow: true,
      closeByClick: true,
    });
    this.box.init({
      serviceMethod: findOrganizations,
      sortField: 'viewTitle',
      sortAsRevert: true,
      loadTitle: 'organization.loads.orgs',
      onItemClick: (id) => this.choose(String(id)),
    });
  }

  showOrganization(onChosen: (organizationId: string) => void): void {
    this.onChosen = onChosen;
    this.showPopup();
  }

  override prepareDomContent(content: Elements): void {
    this.box.prepareDomContent(content.find('.orgs-pane'));
    onTap(content, 'btn-close', () => this.closePopup());
  }

  /** Without `showOrganization`, as after a reload, there is nobody to tell. */
  override hasAccess(): boolean {
    return Boolean(this.onChosen);
  }

  override onShow(): void {
    this.box.onShow();
  }

  override onHide(): void {
    this.onChosen = undefined;
    this.box.onHide();
  }

  private choose(organizationId: string): void {
    const { onChosen } = this;
    this.closePopup();
    onChosen?.(organizationId);
  }
}
