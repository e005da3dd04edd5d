import { onEvents } from '~/kernel/base/onEvents';
import { whileShown } from '~/kernel/base/whileShown';
import { latestOnly } from '~/kernel/values/latestOnly';
import { tryAction } from '~/server/rest/failures/tryAction';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Organization } from '~/entities/organization/Organization';
import type { Elements } from '~/page-framework/dom/dom';
import { onTap } from '~/page-framework/dom/onTap';
import type { ScopeWatcher } from '~/page-framework/dom/ScopeWatcher';
import { watchScope } from '~/page-framework/dom/watchScope';
import { BasePopupPageClass } from '~/page-framework/pages/BasePopupPageClass';
import { OrganizationEvents } from '~/vocabulary/events/entities/OrganizationEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { isItemChanges } from '~/vocabulary/payloads';

const ID = 'org-info';

const FIELDS = [
  ...(['name', 'legalName', 'description', 'code', 'legalAddress'] as const),
  ...(['streetAddress', 'currentAcc', 'bic', 'corrAcc'] as const),
];

const toShown = (organization?: Organization) => ({
  ...(Object.fromEntries(FIELDS.map((field) => [field, organization?.[field] ?? ''])) as Record<string, string>),
  inn: `${organization?.inn ?? ''}/${organization?.kpp ?? ''}`,
});

/** The details of an organisation. */
export class OrgInfoPopupPageClass extends BasePopupPageClass {
  private readonly scope = toShown();
  private readonly reads = latestOnly();
  private organizationId = '';
  private watcher?: ScopeWatcher;
  private readonly subscriptions = whileShown(() => [
    onEvents(OrganizationEvents.onUpdated, (update) => {
      // The organisations' own events carry one record, those of the older store a map of ids.
      const isShown = isItemChanges(update) ? update.id === this.organizationId : this.organizationId in (update ?? {});
      if (isShown) void tryAction(() => this.read());
    }),
  ]);

  constructor() {
    super({
      id: ID,
      key: ID,
      viewId: 'project/org-workers/org-info',
      parentPageId: ['project-ic'],
      weight: 76,
      overflow: true,
      closeByClick: true,
    });
  }

  async showOrgInfo(organizationId: string): Promise<void> {
    this.organizationId = organizationId;
    await tryAction(async () => {
      if (await this.read()) this.showPopup();
    });
  }

  override prepareDomContent(content: Elements): void {
    this.watcher?.destroy();
    this.watcher = watchScope(content, this.scope);
    onTap(content, 'btn-close', () => this.closePopup());
  }

  /** An address alone does not tell whose details to show. */
  override hasAccess(): boolean {
    return Boolean(this.organizationId);
  }

  override onShow(): void {
    this.subscriptions.onShow();
  }

  override onHide(): void {
    this.subscriptions.onHide();
    this.reads.drop();
    this.organizationId = '';
    Object.assign(this.scope, toShown());
  }

  /** Resolves with true if the organisation was found, and nobody has asked for another meanwhile. */
  private async read(): Promise<boolean> {
    const isNewest = this.reads.next();
    const organizations = DomainContextProvider.queryByType(ObjectType.ORGANIZATION);
    const [organization] = await organizations.getByIds([this.organizationId], { includeArchived: true });
    if (!organization || !isNewest()) return false;
    Object.assign(this.scope, toShown(organization));
    return true;
  }
}
