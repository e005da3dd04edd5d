import { Broadcast } from '~/kernel/base/Broadcast';
import { notify } from '~/kernel/ports/notify';
import { guid } from '~/kernel/values/guid';
import { ProjectTaskEvents } from '~/vocabulary/events/entities/ProjectTaskEvents';
import type { Elements } from '../dom/dom';

export interface ImportantParams {
  canEdit?: () => boolean;
  isImportant?: () => boolean;
  toggleImportant?: () => unknown;
}

type Params = ImportantParams & { content?: Elements; button?: Elements };

/** The flag in a page's header: marks the task that the page shows as important. */
export class ImportantButtonClass {
  private params: Params = {};
  private readonly namespace = `.important-${guid()}` as const;

  constructor(readonly name?: string) {}

  init(params: ImportantParams = {}): void {
    this.params = params;
  }

  prepareContent(params: Params): void {
    this.destroy();
    this.params = params;
    params.content?.addClass('use-important');
    Broadcast.on(ProjectTaskEvents.onUpdated, this.namespace, () => this.updateState());
    params.button?.on('kvclick.important', () => {
      if (params.canEdit?.()) params.toggleImportant?.();
      else notify('error', 'edit-task.noAccessImportant');
    });
  }

  updateState(): void {
    const { content, button, isImportant } = this.params;
    if (!content) return;
    const isOn = Boolean(isImportant?.());
    content.toggleClass('is-important', isOn);
    button?.attr('aria-pressed', String(isOn));
  }

  destroy(): void {
    Broadcast.off(this.namespace);
    this.params.content?.removeClass('use-important');
    this.params.button?.off('.important');
  }
}
