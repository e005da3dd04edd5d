import { type EscapedHtml, escapeHtml } from '~/kernel/text/escapeHtml';
import { Entity } from '~/data/core/Entity';
import { entityClass } from '~/data/core/entityClass';
import { flag, text } from '~/data/core/fields';
import { ObjectType } from '~/vocabulary/ObjectType';
import { PlanStatus } from './PlanStatus';
import { PlanStatusMessages } from './PlanStatusMessages';

/** An uploaded drawing. The server converts it into sheets. */
export class Plan extends entityClass(ObjectType.PLAN, Entity, {
  name: text,
  status: text,
  version: text,
  originalFileName: text,
  /** On its sheets, those of other plans are placed. */
  genplan: flag,
}) {
  override status?: string = PlanStatus.NORMAL;
  override genplan?: boolean = false;
  /** A mark of the lists. The server knows nothing of it. */
  isRemoved = 0;

  private fileName?: string;

  /** The plan's name, until the server knows the file's. */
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
