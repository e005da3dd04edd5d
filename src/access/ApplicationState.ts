import { action, makeObservable, observable } from 'mobx';
import { Broadcast } from '~/kernel/base/Broadcast';
import type { EventBus } from '~/kernel/base/EventBus';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { showLostConnection } from '~/server/rest/failures/showLostConnection';
import { CurrentUser } from '~/server/session/CurrentUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Entity } from '~/data/core/entity/Entity';
import { ApplicationEvents } from '~/vocabulary/events/ApplicationEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { ItemChanges } from '~/vocabulary/payloads';
import { CurrentEntity } from './CurrentEntity';
import { PermissionCollection } from './PermissionCollection';

declare module '~/vocabulary/payloads' {
  interface Payloads {
    currentProject: CurrentProject;
  }
}

type QueryOf<Name extends ObjectType> = ReturnType<typeof DomainContextProvider.queryByType<Name>>;
type EntityOf<Name extends ObjectType> = NonNullable<Awaited<ReturnType<QueryOf<Name>['getById']>>>;
export type CurrentProject = EntityOf<'project'>;
export type CurrentFolder = EntityOf<'folder'>;

/** Where the user is: the current project, and the folder inside it. The ids are set from outside. */
export class ApplicationStateClass {
  private readonly project = new CurrentEntity<CurrentProject>((project) => this.announceProject(project));
  private readonly folder = new CurrentEntity<CurrentFolder>();
  private restoreMode = true;
  private isStarted = false;
  /** Stays set when a silent load supersedes one that should have raised `currentProjectUpdated`. */
  private isAnnouncementDue = false;

  constructor(
    private readonly bus: EventBus = Broadcast,
    private readonly user: Pick<typeof CurrentUser, 'isLoggedIn'> = CurrentUser,
    private readonly permissions: Pick<typeof PermissionCollection, 'waitLoadPermissions'> = PermissionCollection,
    private readonly contexts: Pick<typeof DomainContextProvider, 'queryByType'> = DomainContextProvider,
  ) {
    makeObservable<this, 'restoreMode'>(this, { restoreMode: observable, setRestoreMode: action });
  }

  get currentProjectId(): string | null {
    return this.project.id;
  }

  get currentFolderId(): string | null {
    return this.folder.id;
  }

  /** A copy: changing it changes nothing here. */
  get currentProject(): CurrentProject | null {
    return this.project.copy;
  }

  get currentFolder(): CurrentFolder | null {
    return this.folder.copy;
  }

  get currentParentType(): ObjectType | null {
    if (this.folder.id) return ObjectType.FOLDER;
    return this.project.id ? ObjectType.PROJECT : null;
  }

  get isRestoreMode(): boolean {
    return this.restoreMode;
  }

  getCurrentProjectId(): string | null {
    return this.project.id;
  }

  getCurrentFolderId(): string | null {
    return this.folder.id;
  }

  getCurrentParentId(): string | null {
    return this.folder.id || this.project.id;
  }

  getCurrentParentType(): ObjectType | null {
    return this.currentParentType;
  }

  setCurrentProjectId(id: string | null): void {
    if (id === this.project.id) return;
    this.project.setId(id);
    this.loadProject();
  }

  setCurrentFolderId(id: string | null): void {
    this.folder.setId(id);
    this.loadFolder();
  }

  /** Sets the project and the folder from a path. One that the path lacks stays unchanged. */
  setParentsByPath(path: string): void {
    const { project, folder } = PathUtils.getLastIdsByTypes(path);
    if (project) this.setCurrentProjectId(project);
    if (folder) this.setCurrentFolderId(folder);
  }

  setRestoreMode(isOn: boolean): void {
    this.restoreMode = isOn;
  }

  /** Called once the contexts can be queried. Does not await its loads: they need the rights, which come later. */
  async onApplicationStarted(): Promise<void> {
    this.isStarted = true;
    // For debugging in the browser's console.
    Object.assign(globalThis, { as: this });
    this.loadProject();
    this.loadFolder();
    this.bus.on(ProjectEntriesEvents.onProjectUpdated, (changes) => {
      if (changes) this.onProjectUpdated(changes);
    });
    this.bus.on(CalverinEvents.onLogout, () => {
      this.setCurrentFolderId(null);
      this.setCurrentProjectId(null);
    });
  }

  private onProjectUpdated({ id, ancestry }: ItemChanges<'project'>): void {
    if (ancestry) for (const place of [this.project, this.folder]) place.followMove(id, ancestry);
    if (id === this.project.id) this.loadProject(false);
  }

  private loadProject(isAnnounced = true): void {
    this.isAnnouncementDue ||= isAnnounced;
    this.load(this.project, (id) => this.read(ObjectType.PROJECT, id));
  }

  private announceProject(project: CurrentProject | null): void {
    if (!this.isAnnouncementDue) return;
    this.isAnnouncementDue = false;
    this.bus.trig(ApplicationEvents.currentProjectUpdated, project);
  }

  private loadFolder(): void {
    this.load(this.folder, (id) => this.read(ObjectType.FOLDER, id));
  }

  private load<E extends Entity>(place: CurrentEntity<E>, read: (id: string) => Promise<E | null>): void {
    if (!place.id || !this.user.isLoggedIn()) void place.load();
    else if (this.isStarted) void place.load(read);
  }

  private async read<Name extends 'project' | 'folder'>(type: Name, id: string): Promise<EntityOf<Name> | null> {
    await new Promise((settled) => this.permissions.waitLoadPermissions(settled));
    // A logout ends the wait too.
    if (!this.user.isLoggedIn()) return null;
    try {
      return ((await this.contexts.queryByType(type).getById(id)) as EntityOf<Name> | undefined) ?? null;
    } catch (failure) {
      showLostConnection(`the current ${type} could not be read`, failure);
      return null;
    }
  }
}

export const ApplicationState = new ApplicationStateClass();
