import isEqual from 'fast-deep-equal';
import { EntityMapper } from '~/data/core/EntityMapper';
import type { Changes } from '~/data/core/CRUDRepository';
import { Acl } from '~/access/Acl';
import type { Project } from '~/entities/project/Project';

export type Setting = keyof Changes<Project>;

/**
 * The project of the form with those above it. What the form has sent counts as stored until the server announces it: the
 * project that is read meanwhile is still the former one.
 */
export class SettingsRecord {
  private loaded: readonly Project[] = [];
  private isOwn = false;
  private sent: Partial<Record<Setting, unknown>> = {};

  /** From the root down to the project itself; empty before it is loaded. */
  get chain(): Project[] {
    const own = this.loaded.at(-1);
    if (!own) return [];
    return [...this.loaded.slice(0, -1), Object.assign(EntityMapper.cloneEntity(own), this.sent)];
  }

  get project(): Project | undefined {
    return this.chain.at(-1);
  }

  set(chain: readonly Project[], isOwn = false): void {
    if (chain.at(-1)?.id !== this.loaded.at(-1)?.id) this.sent = {};
    this.loaded = chain;
    this.isOwn = isOwn;
  }

  canUpdate(): boolean {
    const own = this.loaded.at(-1);
    return Boolean(own) && Acl.hasAccessByEntity('project.update', own, { isOwn: this.isOwn });
  }

  /** Sends nothing for the value that the project has. A failure reaches the caller. */
  async save(field: Setting, value: unknown, send: (id: string, changes: Changes<Project>) => Promise<unknown>) {
    const { project } = this;
    if (!project || isEqual(project[field] ?? '', value)) return;
    this.sent[field] = value;
    try {
      await send(project.id, { [field]: value });
    } catch (failure) {
      if (this.sent[field] === value) delete this.sent[field];
      throw failure;
    }
  }

  /** An event without a project means that all are to be read anew. */
  onAnnounced(changes?: Changes<Project>): void {
    if (!changes?.id) this.sent = {};
    else if (changes.id === this.loaded.at(-1)?.id) {
      for (const field of Object.keys(changes)) delete this.sent[field as Setting];
    }
  }
}
