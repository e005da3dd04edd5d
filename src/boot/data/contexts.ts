import { AppConfig } from '~/kernel/config/AppConfig';
import type { BaseApiService } from '~/server/rest/BaseApiService';
import type { AbstractContext } from '~/data/core/AbstractContext';
import type { ContextDescription } from '~/data/core/ContextDescription';
import type { CRUDRepository } from '~/data/core/CRUDRepository';
import type { PlainItem } from '~/data/core/entity/PlainItem';
import type { Query } from '~/data/core/specification/Query';
import { type ContextGround, StandardContext } from '~/data/core/StandardContext';
import type { TypedIdentifiable } from '~/data/core/entity/TypedIdentifiable';
import { EntityTableDefinition } from '~/data/local-db/EntityTableDefinition';
import type { TableDefinition } from '~/data/local-db/TableDefinition';
import { AnnotationContextClass } from '~/entities/annotation/AnnotationContextClass';
import { AssignmentContextClass } from '~/entities/assignment/AssignmentContextClass';
import { AttachmentContextClass } from '~/entities/attachment/AttachmentContextClass';
import { BimContextClass } from '~/entities/bim-object/BimContextClass';
import { CalendarEventContextClass } from '~/entities/calendar-event/CalendarEventContextClass';
import { CategoryContextClass } from '~/entities/category/CategoryContextClass';
import { CheckboardContextClass } from '~/entities/checkboard/CheckboardContextClass';
import { CommentContextClass } from '~/entities/comment/CommentContextClass';
import { ContractContextClass } from '~/entities/contract/ContractContextClass';
import { Dictionary } from '~/entities/dictionary/Dictionary';
import { DictionaryContextClass } from '~/entities/dictionary/DictionaryContextClass';
import { DocumentContextClass } from '~/entities/document/DocumentContextClass';
import { FavoriteContextClass } from '~/entities/favorite/FavoriteContextClass';
import { FeedContextClass } from '~/entities/feed/FeedContextClass';
import { FolderContextClass } from '~/entities/folder/FolderContextClass';
import { ForgeDocument } from '~/entities/forge-document/ForgeDocument';
import { ForgeDocumentContextClass } from '~/entities/forge-document/ForgeDocumentContextClass';
import { FormContextClass } from '~/entities/form/FormContextClass';
import { FormInstanceContextClass } from '~/entities/form-instance/FormInstanceContextClass';
import { HookContextClass } from '~/entities/hook/HookContextClass';
import { InspectionRequestTypeContextClass } from '~/entities/inspection-request-type/InspectionRequestTypeContextClass';
import { InspectionRequestContextClass } from '~/entities/inspection-request/InspectionRequestContextClass';
import { MenuItemContextClass } from '~/entities/menu-item/MenuItemContextClass';
import { NormativeGroupContextClass } from '~/entities/normative-group/NormativeGroupContextClass';
import { NormativeContextClass } from '~/entities/normative/NormativeContextClass';
import { OrganizationContextClass } from '~/entities/organization/OrganizationContextClass';
import { PermissionContextClass } from '~/entities/permission/PermissionContextClass';
import { PlanContextClass } from '~/entities/plan/PlanContextClass';
import { ProjectContextClass } from '~/entities/project/ProjectContextClass';
import { ReportTemplateContextClass } from '~/entities/report-template/ReportTemplateContextClass';
import { ReportContextClass } from '~/entities/report/ReportContextClass';
import { RoleContextClass } from '~/entities/role/RoleContextClass';
import { SheetRelationContextClass } from '~/entities/sheet-relation/SheetRelationContextClass';
import { SheetContextClass } from '~/entities/sheet/SheetContextClass';
import { StrapiReportTemplateContextClass } from '~/entities/strapi-report-template/StrapiReportTemplateContextClass';
import { TagContextClass } from '~/entities/tag/TagContextClass';
import { TaskContextClass } from '~/entities/task/TaskContextClass';
import { UserContextClass } from '~/entities/user/UserContextClass';
import { ViewContextClass } from '~/entities/view/ViewContextClass';
import { ObjectType } from '~/vocabulary/ObjectType';

interface ContextSettings {
  /** The context is not created if this returns false. */
  isOn?: () => boolean;
  /** Set if the items are archived on the platform server instead of the main one. */
  archive?: 'platform';
  /** Where a phone keeps the items, if it does. */
  table?: TableDefinition;
}

export interface ContextRow extends ContextSettings {
  make: (ground: ContextGround) => AbstractContext;
}

/** Wraps a description in a factory, so that descriptions with different type parameters fit into one list. */
const row = <
  E extends TypedIdentifiable,
  Api extends BaseApiService<PlainItem>,
  Q extends Query<E>,
  Controller,
  Repository extends CRUDRepository<E>,
>(
  description: ContextDescription<E, Api, Q, Controller, Repository>,
  settings?: ContextSettings,
): ContextRow => ({
  make: (ground) => new StandardContext(description, ground),
  table:
    description.withOffline === false
      ? undefined
      : new EntityTableDefinition(description.name, description.entity.fields),
  ...settings,
});

/** The contexts of the main server, in the order in which they are created. */
export const mainContexts: readonly ContextRow[] = [
  row(PermissionContextClass),
  row(ProjectContextClass),
  row(FolderContextClass),
  row(PlanContextClass),
  row(SheetContextClass),
  row(CategoryContextClass),
  row(TaskContextClass),
  row(UserContextClass),
  row(RoleContextClass),
  row(CommentContextClass),
  row(AttachmentContextClass),
  row(DocumentContextClass),
  row(OrganizationContextClass),
  row(AnnotationContextClass),
  row(FavoriteContextClass),
  row(AssignmentContextClass),
  row(SheetRelationContextClass),
  row(BimContextClass),
  row(NormativeContextClass),
  row(NormativeGroupContextClass),
  row(ReportContextClass),
  row(ReportTemplateContextClass),
  row(ContractContextClass, { isOn: () => Boolean(AppConfig.features.taskContract) }),
];

/** The contexts of the platform server. */
export const platformContexts: readonly ContextRow[] = [
  row(FormContextClass),
  row(FormInstanceContextClass),
  row(CheckboardContextClass),
  row(TagContextClass),
  row(HookContextClass),
  row(MenuItemContextClass),
  row(ViewContextClass),
  row(FeedContextClass),
  row(StrapiReportTemplateContextClass),
  // The table stays empty. Installed apps have it, and an iPhone drops all its tables when one of them goes.
  row(ForgeDocumentContextClass, { table: new EntityTableDefinition(ObjectType.FORGE_DOCUMENT, ForgeDocument.fields) }),
  row(InspectionRequestContextClass, { archive: 'platform' }),
  row(InspectionRequestTypeContextClass),
  row(CalendarEventContextClass, { archive: 'platform' }),
];

/** Contexts of the platform server that keep themselves current, and are left out of its sync. */
export const unsyncedContexts: readonly ContextRow[] = [
  {
    make: (ground) => new DictionaryContextClass(ground),
    table: new EntityTableDefinition(ObjectType.DICTIONARY, Dictionary.fields),
  },
];
