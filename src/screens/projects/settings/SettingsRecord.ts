import { toOneLine } from '~/kernel/text/toOneLine';
import { mayArriveLater } from '~/server/rest/failures/mayArriveLater';
import type { Changes, Update } from '~/data/core/CRUDRepository';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { onlyMembers } from '~/data/core/specification/onlyMembers';
import { Acl } from '~/access/Acl';
import type { Project, ProjectAttribute } from '~/entities/project/Project';

/** A field of a project, or a member of its attributes. */
export type Setting = { field: keyof Project; member?: never } | { field?: never; member: keyof ProjectAttribute };

type Edit = Setting & {
  id: string;
  value: string | number;
  isText: boolean;
  /** What the server may have there from before this edit. Anything else is a colleague's. */
  known: readonly unknown[];
  isLost?: boolean;
};

const keyOf = ({ id, field, member }: Edit) => [id, field, member].join();

const valueOf = (project: Changes<Project>, { field, member }: Setting): unknown =>
  member ? project.attributes?.[member] : project[field];

const textOf = (project: Changes<Project>, setting: Setting): unknown => valueOf(project, setting) ?? '';

interface Parts {
  update: (id: string, changes: Update<Project>) => Promise<unknown>;
  /** Asks the server. */
  read: (id: string) => Promise<Project | undefined>;
  /** Gets a text that waited for the connection while a colleague has entered another one. */
  onReplaced: (text: string) => void;
}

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

  constructor(private readonly parts: Parts) {}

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
      this.sendUnlessChanged(edit).catch((failure: unknown) => {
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
    const shown = textOf(project, setting);
    const edit: Edit = { ...setting, id: project.id, value, isText, known: [shown] };
    const former = this.latest.get(keyOf(edit));
    if (former) edit.known = [...former.known, shown];
    // The field shows an address of several lines as one. A user who only visits it must not join them.
    const isShown = shown === value || (isText && toOneLine(String(shown)) === value);
    // A text that was lost is shown, too. Who leaves its field again wants it saved.
    if (!isShown || former?.isLost) await this.send(edit);
  }

  /** Reads the project again first: what a colleague has entered during the gap must stay, and no event may have told of it. */
  private async sendUnlessChanged(edit: Edit): Promise<void> {
    const stored = await this.parts.read(edit.id);
    // Meanwhile the user may have sent it himself, typed another text or logged out.
    if (!edit.isLost || this.latest.get(keyOf(edit)) !== edit) return;
    const isKnown = !stored || [...edit.known, edit.value].includes(textOf(stored, edit));
    if (isKnown) return this.send(edit);
    this.latest.delete(keyOf(edit));
    this.parts.onReplaced(String(edit.value));
  }

  private async send(edit: Edit): Promise<void> {
    const { id, field, member, value, isText } = edit;
    edit.isLost = false;
    this.latest.set(keyOf(edit), edit);
    this.sent.push(edit);
    try {
      await this.parts.update(id, member ? { attributes: onlyMembers({ [member]: value }) } : { [field]: value });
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
