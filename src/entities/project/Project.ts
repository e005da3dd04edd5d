import { type EscapedHtml, escapeHtml } from '~/kernel/text/escapeHtml';
import { Entity } from '~/data/core/entity/Entity';
import { entityClass } from '~/data/core/entity/entityClass';
import { integer, record, text, time } from '~/data/core/entity/fields';
import { ObjectType } from '~/vocabulary/ObjectType';

const HOUR_MS = 3_600_000;

export interface ProjectAttribute {
  name?: string;
  /** The general contractor. */
  gencontractor?: string;
  /** The general planner. */
  genplaner?: string;
  status?: 'buildStage' | 'carryToMorvel';
  contract?: 'directContract' | 'agentsAssignment';
}

export class Project extends entityClass(ObjectType.PROJECT, Entity, {
  attributes: record<ProjectAttribute>(),
  /** The pattern of its task numbers. */
  code: text,
  codifier: text,
  description: text,
  endDate: time,
  name: text,
  notifyTime: integer,
  objectAddress: text,
  objectName: text,
  objectShortName: text,
  /** The id in an external system. A project that has one is edited there. */
  odataId: text,
  organizationId: text,
  /** When its schedule was last read from, and last written to, MS Project. */
  pulledDate: time,
  pushedDate: time,
  reportCity: text,
  startDate: time,
  /** From 0, Sunday. */
  startDayOfWeek: integer,
}) {
  /** When its notices are sent, in milliseconds after midnight. A project without it takes its parent's. */
  override notifyTime?: number = 8 * HOUR_MS;

  // This field and the following are UI state for the lists, never sent to the server.
  isRemoved = 0;
  opened = 0;
  completed = 0;
  verified = 0;
  hasDocuments = false;
  hasSubElements = false;

  private ownAttributes?: ProjectAttribute;

  override get attributes(): ProjectAttribute | undefined {
    return this.ownAttributes;
  }

  override set attributes(attributes: ProjectAttribute | null | undefined) {
    this.ownAttributes = attributes || {};
  }

  get escapedName(): EscapedHtml {
    return escapeHtml(this.name ?? '');
  }
}
