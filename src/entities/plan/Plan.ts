import { type EscapedHtml, escapeHtml } from '~/kernel/text/escapeHtml';
import { Entity } from '~/data/core/entity/Entity';
import { entityClass } from '~/data/core/entity/entityClass';
import { flag, text } from '~/data/core/entity/fields';
import { ObjectType } from '~/vocabulary/ObjectType';
import { PlanStatus } from './PlanStatus';
import { PlanStatusMessages } from './PlanStatusMessages';

/** An uploaded drawing. The server converts it into sheets. */
export class Plan extends entityClass(ObjectType.PLAN, Entity, {
  name: text,
  status: text,
  version: text,
  originalFileName: text,
  /** Marks a general plan: sheets of other plans can be placed on its sheets. */
  genplan: flag,
}) {
  override genplan?: boolean = false;
  /** UI state for the lists, never sent to the server. */
  isRemoved = 0;

  private fileName?: string;
  private ownStatus?: string;

  /** Old plans may have none. */
  override get status(): string | undefined {
    return this.ownStatus || PlanStatus.NORMAL;
  }

  override set status(status: string | undefined) {
    this.ownStatus = status;
  }

  /** Falls back to the plan's name until the server has sent the file's. */
  override get originalFileName(): string | undefined {
    return this.fileName || this.name;
  }

  override set originalFileName(name: string | undefined) {
    this.fileName = name;
  }

  /** A translation key. */
  get statusMessage(): string | undefined {
    return PlanStatusMessages[this.status as PlanStatus];
  }

  get projectId(): string | undefined {
    return this.ancestryParents.project;
  }

  get escapedName(): EscapedHtml {
    return escapeHtml(this.name ?? '');
  }
}
