import { type EscapedHtml, escapeHtml } from '~/kernel/text/escapeHtml';
import { Archivable } from '~/data/core/entity/Archivable';
import { entityClass } from '~/data/core/entity/entityClass';
import { columnOnly, flag, record, text, time } from '~/data/core/entity/fields';
import { ObjectType } from '~/vocabulary/ObjectType';
import { getShownName } from './getShownName';
import { defaultUserSettings, type UserSettings } from './UserSettings';

export class User extends entityClass(ObjectType.USER, Archivable, {
  settings: record<UserSettings>(),
  last_online: columnOnly(record()),
  email: text,
  name: text,
  organization: text,
  organizationId: text,
  registerDate: time,
  phone: text,
  avatar: text,
  isLocked: flag,
  lang: text,
  position: text,
  nameForReport: text,
  positionForReport: text,
}) {
  private ownSettings = { ...defaultUserSettings };

  /** Never undefined: missing settings get their defaults. */
  override get settings(): UserSettings {
    return this.ownSettings;
  }

  override set settings(settings: Partial<UserSettings> | null | undefined) {
    this.ownSettings = { ...defaultUserSettings, ...settings };
  }

  get escapedName(): EscapedHtml {
    return escapeHtml(getShownName(this));
  }
}
