import { makeLogger } from '~/kernel/base/makeLogger';
import { getKnownAncestors } from '~/kernel/ports/getKnownAncestors';
import { ErrorReporterModule } from '~/kernel/reporting/ErrorReporterModule';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { EntityUtils } from '~/data/core/entity/EntityUtils';
import type { EntityRef } from '~/vocabulary/EntityRef';
import { ObjectType } from '~/vocabulary/ObjectType';
import { OwnPermissions } from '~/vocabulary/OwnPermissions';
import { POLICY_SEPARATOR } from '~/vocabulary/POLICY_SEPARATOR';
import type { Right } from '~/vocabulary/Right';
import { ApplicationState } from './ApplicationState';
import { PermissionCollection } from './PermissionCollection';

/** A null or undefined right is refused and logged. */
type Action = Right | null | undefined;

interface AccessOptions {
  /** The entity is the user's: the policy's narrower "Own" form is enough. */
  isOwn?: boolean;
  /** The entity is assigned to the user: the "Assign" form is enough. */
  isAssign?: boolean;
  canLog?: boolean;
}

export interface AccessEntity extends EntityRef {
  owner?: string;
}

const logger = makeLogger('acl');
const toPolicy = (action: Right) => action.replaceAll('.', POLICY_SEPARATOR);

/** Checks whether the current user may do something. Refuses everything until the user's rights are loaded. */
export class AclClass {
  constructor(
    private readonly permissions: Pick<typeof PermissionCollection, 'getResultPolicyByPath'> = PermissionCollection,
    private readonly state: {
      readonly currentProject: AccessEntity | null;
      getCurrentProjectId(): string | null;
    } = ApplicationState,
    private readonly entities: Pick<typeof EntityUtils, 'isOwn' | 'isOwnEntity' | 'isAssignEntity'> = EntityUtils,
  ) {}

  hasAccessByPath(action: Action, path: string, { isOwn, isAssign, canLog }: AccessOptions = {}): boolean {
    if (!action) return this.refuse(path);
    const policies = this.permissions.getResultPolicyByPath(path);
    if (canLog) ErrorReporterModule.captureMessage([...policies]);
    const policy = toPolicy(action);
    return (
      policies.has(policy) ||
      Boolean(isOwn && policies.has(`${policy}Own`)) ||
      Boolean(isAssign && policies.has(`${policy}Assign`))
    );
  }

  hasAccessByEntity(
    action: Action,
    entity: AccessEntity | null = this.getCurrentProject(),
    options?: AccessOptions,
  ): boolean {
    return this.hasAccessByPath(action, PathUtils.getEntityPath(entity), options);
  }

  hasAccessByPersonalPermission(action: Action, options?: AccessOptions): boolean {
    return this.hasAccessByPath(action, '/', options);
  }

  /** Synchronous, using what is in memory. For an entity that is not in memory, only the personal rights count. */
  hasAccess(
    action: Action,
    entityId: string | null = this.state.getCurrentProjectId(),
    type: ObjectType = ObjectType.PROJECT,
  ): boolean {
    const entity = entityId ? getKnownAncestors(entityId, type)[0] : undefined;
    return this.hasAccessByPath(action, PathUtils.getEntityPath(entity), {
      isOwn: this.entities.isOwnEntity(entity),
      isAssign: this.entities.isAssignEntity(entity),
    });
  }

  /** If the right has an "Own" form, also checks whether the user owns the entity or one of its ancestors. */
  async hasAccessWithOwnCheck(
    action: Action,
    entity: AccessEntity | null = this.getCurrentProject(),
    isAssign?: boolean,
  ): Promise<boolean> {
    const path = PathUtils.getEntityPath(entity);
    if (!action) return this.refuse(path);
    if (this.hasAccessByPath(action, path, { isAssign })) return true;
    // Without the right there is no need to look for the owner.
    if (!this.isActionWithOwn(action) || !this.hasAccessByPath(action, path, { isOwn: true })) return false;
    return this.entities.isOwn(entity);
  }

  isActionWithOwn(action: Right): boolean {
    const policy = toPolicy(action);
    return OwnPermissions.some((own) => own === policy);
  }

  /**
   * A page shows before its project is loaded into `ApplicationState`. Until then the project comes from the older
   * store.
   */
  private getCurrentProject(): AccessEntity | null {
    const id = this.state.getCurrentProjectId();
    const { currentProject } = this.state;
    if (!id || currentProject?.id === id) return currentProject;
    return getKnownAncestors(id, ObjectType.PROJECT)[0] ?? null;
  }

  private refuse(path: string): false {
    logger.warn('wrong action', path);
    return false;
  }
}

export const Acl = new AclClass();
