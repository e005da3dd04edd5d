import { mayArriveLater } from '~/server/rest/failures/mayArriveLater';
import type { Changes, Update } from '~/data/core/CRUDRepository';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { onlyMembers } from '~/data/core/specification/onlyMembers';
import { Acl } from '~/access/Acl';
import type { Project, ProjectAttribute } from '~/entities/project/Project';

/** A field of a project, or a member of its attributes. */
export type Setting = { field: keyof Project; member?: never } | { field?: never; member: keyof ProjectAttribute };

type Edit = Setting & { id: string; value: string | number; isText: boolean; isLost?: boolean };

const keyOf = ({ id, field, member }: Edit) => [id, field, member].join();

const valueOf = (project: Changes<Project>, { field, member }: Setting): unknown =>
  member ? project.attributes?.[member] : project[field];

/**
 * The project that the settings form shows, with its ancestors. A saved value is shown at once, although the stored project
 * changes only with the server's event.
 */
export class SettingsRecord {
  private loaded: readonly Project[] = [];
  private isOwn = false;
  private sent: Edit[] = [];
  /** The latest edit of each setting, in all projects, while it is on its way. A text that was lost there stays until it is sent. */
  private readonly latest = new Map<string, Edit>();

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

  /** Applies an update event at once. By the next read a colleague may have overwritten the value, and it would never be seen as stored. */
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

  get hasLost(): boolean {
    return this.getLost().length > 0;
  }

  /** Sends the texts that have found no connection. Rejects if one is refused, but not while it goes on waiting: the user knows that already. */
  sendLost(): Promise<void>[] {
    return this.getLost().map((edit) =>
      this.send(edit).catch((failure: unknown) => {
        if (!edit.isLost) throw failure;
      }),
    );
  }

  forgetUser(): void {
    this.latest.clear();
  }

  canUpdate(): boolean {
    const own = this.loaded.at(-1);
    return Boolean(own) && Acl.hasAccessByEntity('project.update', own, { isOwn: this.isOwn });
  }

  /** Sends nothing when the form shows that value already. Rejects on a failure. */
  async save(setting: Setting, value: string | number, isText = false): Promise<void> {
    const { project } = this;
    if (!project) return;
    const edit: Edit = { ...setting, id: project.id, value, isText };
    const isShown = (valueOf(project, setting) ?? '') === value;
    // A text that was lost is shown, too. Who leaves its field again wants it saved.
    if (!isShown || this.latest.get(keyOf(edit))?.isLost) await this.send(edit);
  }

  private async send(edit: Edit): Promise<void> {
    const { id, field, member, value, isText } = edit;
    edit.isLost = false;
    this.latest.set(keyOf(edit), edit);
    this.sent.push(edit);
    try {
      await this.update(id, member ? { attributes: onlyMembers({ [member]: value }) } : { [field]: value });
    } catch (failure) {
      this.sent = this.sent.filter((each) => each !== edit);
      edit.isLost = isText && mayArriveLater(failure);
      throw failure;
    } finally {
      if (!edit.isLost && this.latest.get(keyOf(edit)) === edit) this.latest.delete(keyOf(edit));
    }
  }

  private getLost(): Edit[] {
    return [...this.latest.values()].filter(({ isLost }) => isLost);
  }

  private withSent(stored: Project): Project {
    const project = EntityMapper.cloneEntity(stored);
    for (const { id, field, member, value } of [...this.getLost(), ...this.sent]) {
      if (id !== stored.id) continue;
      Object.assign(project, member ? { attributes: { ...project.attributes, [member]: value } } : { [field]: value });
    }
    return project;
  }
}
