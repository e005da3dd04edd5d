import { type EscapedHtml, escapeHtml } from '~/kernel/text/escapeHtml';
import { Entity } from '~/data/core/entity/Entity';
import { entityClass } from '~/data/core/entity/entityClass';
import { columnOnly, type Field, type Fields, flag, list, text, time } from '~/data/core/entity/fields';
import { ObjectType } from '~/vocabulary/ObjectType';
import { TaskState } from '~/vocabulary/TaskState';
import type { Point } from './Point';

const NO_CODE = '***';

export const taskFields = {
  /** The first is the pin. Null or missing while the task lies on no sheet. */
  points: list<Point>() as Field<Point[] | null>,
  title: text,
  description: text,
  /** Its number. */
  code: text,
  state: text,
  /** The colour of its pin, such as "#5dae4b". */
  color: text,
  dueDate: time,
  completeDate: time,
  clonedFromId: text,
  /** The date of the act that records the repair. */
  actDate: time,
  actNumber: text,
  reportDate: time,
  reportType: text,
  /** Who is kept informed. */
  mailingList: list(),
  important: flag,
  /** The BIM object that it is about. */
  objectId: text,
  projectId: columnOnly(text),
  /** How to repair it. */
  proposal: text,
  location: text,
  contractId: text,
  jobTypeId: text,
  categoryIds: list(),
  lastModifiedDate: time,
  /** The contractors. The first one is responsible for the task. */
  assignUsers: list(),
  isReopened: flag,
  // What it cites of a norm.
  docTitle: text,
  docNumber: text,
  docDescription: text,
  docContent: text,
  docURL: text,
  /** The projects above it: lists sort by this to group tasks. */
  projectsPath: text,
} satisfies Fields;

/** A finding on a building site, kept under a project or pinned to a sheet. */
export class Task extends entityClass(ObjectType.TASK, Entity, taskFields) {
  override points?: Point[] | null = null;
  override state: string = TaskState.OPENED;
  override mailingList: string[] = [];
  override important = false;
  override categoryIds: string[] = [];
  override isReopened = false;

  // Set and read by single screens only; never sent to the server.
  declare mspTaskId?: string;
  declare checklistId?: string;

  private ownCode?: string | null;
  private ownProject?: { id: string; ancestry: string | undefined };

  override get code(): string {
    return this.ownCode || NO_CODE;
  }

  override set code(code: string | null | undefined) {
    this.ownCode = code;
  }

  /** The nearest project above the task. An assigned value overrides it until the task's ancestry changes. */
  get projectId(): string {
    const isSet = this.ownProject?.ancestry === this.ancestry;
    return (isSet && this.ownProject?.id) || this.ancestryParents.project || '';
  }

  set projectId(id: string) {
    this.ownProject = { id, ancestry: this.ancestry };
  }

  get planId(): string | undefined {
    return this.ancestryParents.plan;
  }

  get sheetId(): string | undefined {
    return this.ancestryParents.sheet;
  }

  get escapedName(): EscapedHtml {
    return escapeHtml(this.title ?? '');
  }
}
