import { toOneLine } from '~/kernel/text/toOneLine';
import type { Changes, Update } from '~/data/core/CRUDRepository';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { onlyMembers } from '~/data/core/specification/onlyMembers';
import { Acl } from '~/access/Acl';
import type { Project, ProjectAttribute } from '~/entities/project/Project';

/** A field of a project, or a member of its attributes. */
export type Setting = { field: keyof Project; member?: never } | { field?: never; member: keyof ProjectAttribute };

type Edit = Setting & { value: string | number };

const valueOf = (project: Project, { field, member }: Setting): unknown =>
  member ? project.attributes?.[member] : project[field];

/**
 * The project that the settings form shows, with its ancestors. A saved value is shown at once, although the stored
 * project changes only with the server's event.
 */
export class SettingsRecord {
  private loaded: readonly Project[] = [];
  private isOwn = false;
  private sent: Edit[] = [];

  constructor(private readonly update: (id: string, changes: Update<Project>) => Promise<unknown>) {}

  /** From the root down to the project itself; empty before it is loaded. */
  get chain(): Project[] {
    const own = this.loaded.at(-1);
    return own ? [...this.loaded.slice(0, -1), this.withSent(own)] : [];
  }

  get project(): Project | undefined {
    return this.chain.at(-1);
  }

  set(chain: readonly Project[], isOwn = false): void {
    const own = chain.at(-1);
    const isSame = own && own.id === this.loaded.at(-1)?.id;
    this.sent = isSame ? this.sent.filter((edit) => valueOf(own, edit) !== valueOf(this.withSent(own), edit)) : [];
    this.loaded = chain;
    this.isOwn = isOwn;
  }

  /**
   * Applies an update event at once. By the next read a colleague may have overwritten the value, and it would never be
   * seen as stored.
   */
  onAnnounced(changes?: Changes<Project>): void {
    const own = this.loaded.at(-1);
    if (!own || changes?.id !== own.id) return;
    this.set(
      [...this.loaded.slice(0, -1), EntityMapper.updateFields(EntityMapper.cloneEntity(own), changes)],
      this.isOwn,
    );
  }

  /** Stops showing the saved values whose events have not arrived. */
  forgetSent(): void {
    this.sent = [];
  }

  canUpdate(): boolean {
    const own = this.loaded.at(-1);
    return Boolean(own) && Acl.hasAccessByEntity('project.update', own, { isOwn: this.isOwn });
  }

  /** Sends nothing when the project has that value already. Rejects on a failure. */
  async save(setting: Setting, value: string | number, isText = false): Promise<void> {
    const { project } = this;
    if (!project) return;
    const { field, member } = setting;
    const stored: unknown = valueOf(project, setting) ?? '';
    // The field shows an address of several lines as one. A user who only visits it must not join them.
    if (stored === value || (isText && toOneLine(String(stored)) === value)) return;
    const edit = { ...setting, value };
    this.sent.push(edit);
    try {
      await this.update(project.id, member ? { attributes: onlyMembers({ [member]: value }) } : { [field]: value });
    } catch (failure) {
      this.sent = this.sent.filter((each) => each !== edit);
      throw failure;
    }
  }

  private withSent(stored: Project): Project {
    const project = EntityMapper.cloneEntity(stored);
    for (const { field, member, value } of this.sent) {
      Object.assign(project, member ? { attributes: { ...project.attributes, [member]: value } } : { [field]: value });
    }
    return project;
  }
}
