import { Broadcast } from '~/kernel/base/Broadcast';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { ProjectWorksListClass, type WorksListParams } from '../works/ProjectWorksListClass';

/** The topmost projects that the user can see. */
export class RootWorksListClass extends ProjectWorksListClass {
  override defineParams(params: WorksListParams): WorksListParams {
    return super.defineParams({ ...params, addItem: { title: 'project.root-works.addPrompt' } });
  }

  override defineTab(): void {
    super.defineTab();
    Broadcast.on(OnlineCheckEvents.online, () => this.reloadSoon());
  }

  override getProjectToLoadId(): null {
    return null;
  }

  /** The server decides. */
  override canCreateNewItem(): boolean {
    return true;
  }
}
