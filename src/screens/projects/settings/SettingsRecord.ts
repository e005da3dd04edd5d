import type { Changes } from '~/data/core/CRUDRepository';
import { EntityMapper } from '~/data/core/EntityMapper';
import { Acl } from '~/access/Acl';
import type { Project, ProjectAttribute } from '~/entities/project/Project';

/** A field of a project, or a member of its attributes. */
export type Setting = { field: keyof Project; member?: never } | { field?: never; member: keyof ProjectAttribute };

interface Projects {
  read(id: string): Promise<Project | undefined>;
  /** `former` is what the server has where the stored project does not show it yet. */
  write(id: string, changes: Changes<Project>, former?: Changes<Project>): Promise<unknown>;
}

type Edit = Setting & { value: unknown; hasFailed?: boolean };

const valueOf = (project: Changes<Project>, { field, member }: Setting): unknown =>
  member ? project.attributes?.[member] : project[field];

/**
 * The project of the form with those above it. What the form has sent counts as stored until it is seen there: a project
 * changes with the server's event, not with its answer.
 */
export class SettingsRecord {
  private loaded: readonly Project[] = [];
  private isOwn = false;
  private sent: Edit[] = [];
  /** Requests that travel side by side may arrive in any order, and an older value would win. */
  private lastWrite: Promise<unknown> = Promise.resolve();

  constructor(private readonly projects: Projects) {}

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
    this.sent = isSame ? this.sent.filter((edit) => valueOf(own, edit) !== edit.value) : [];
    this.loaded = chain;
    this.isOwn = isOwn;
  }

  /** Somebody else may have changed the field again before the project is read anew. */
  onAnnounced(changes?: Changes<Project>): void {
    const own = this.loaded.at(-1);
    if (!own || changes?.id !== own.id) return;
    this.set(
      [...this.loaded.slice(0, -1), EntityMapper.updateFields(EntityMapper.cloneEntity(own), changes)],
      this.isOwn,
    );
  }

  /** From now on only what is read counts. */
  forgetSent(): void {
    this.sent = [];
  }

  canUpdate(): boolean {
    const own = this.loaded.at(-1);
    return Boolean(own) && Acl.hasAccessByEntity('project.update', own, { isOwn: this.isOwn });
  }

  /** Sends nothing for the value that the project has. A failure reaches the caller. */
  async save(setting: Setting, value: string | number): Promise<void> {
    const { project } = this;
    if (!project || (valueOf(project, setting) ?? '') === value) return;
    const edit: Edit = { ...setting, value };
    const sent = [...this.sent.filter(({ field, member }) => field !== edit.field || member !== edit.member), edit];
    this.sent = sent;
    const write = this.lastWrite.then(async () => {
      const stored = (await this.projects.read(project.id)) ?? project;
      const field = edit.field ?? 'attributes';
      const changesBy = (edits: Edit[]) => ({ [field]: this.withSent(stored, edits)[field] });
      const isTakenBack = valueOf(stored, edit) === value;
      const former = isTakenBack ? changesBy([{ ...setting, value: valueOf(project, edit) }]) : undefined;
      // An edit that this one has waited for may have been refused meanwhile.
      await this.projects.write(project.id, changesBy(sent.filter(({ hasFailed }) => !hasFailed)), former);
    });
    this.lastWrite = write.catch(() => {
      edit.hasFailed = true;
      this.sent = this.sent.filter((each) => each !== edit);
    });
    await write;
  }

  private withSent(stored: Project, sent = this.sent): Project {
    const project = EntityMapper.cloneEntity(stored);
    for (const { field, member, value } of sent) {
      Object.assign(project, member ? { attributes: { ...project.attributes, [member]: value } } : { [field]: value });
    }
    return project;
  }
}
