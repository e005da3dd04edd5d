import { followEvents } from '~/kernel/base/followEvents';
import { onEvents } from '~/kernel/base/onEvents';
import type { Release } from '~/kernel/base/Release';
import { AppConfig } from '~/kernel/config/AppConfig';
import { TimeProcessor } from '~/kernel/dates/TimeProcessor';
import { askBeforeLeaving } from '~/kernel/dom/askBeforeLeaving';
import { notify } from '~/kernel/ports/notify';
import { latestOnly } from '~/kernel/values/latestOnly';
import { showFailure } from '~/server/rest/failures/showFailure';
import { tryAction } from '~/server/rest/failures/tryAction';
import type { Update } from '~/data/core/CRUDRepository';
import { EntityUtils } from '~/data/core/entity/EntityUtils';
import type { Project } from '~/entities/project/Project';
import { dom, type Elements } from '~/page-framework/dom/dom';
import { makeSavingCover } from '~/page-framework/pages/makeSavingCover';
import type { Overflow } from '~/page-framework/pages/Overflow';
import type { ListTabParams, TabRow } from '~/page-framework/project/ListTabParams';
import { ProjectPathHelper } from '~/page-framework/project/path/ProjectPathHelper';
import { ProjectHelper } from '~/page-framework/project/ProjectHelper';
import { ProjectListTabClass } from '~/page-framework/project/ProjectListTabClass';
import type { TreeItem } from '~/page-framework/project/TreeItem';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { RIGHTS_EVENTS } from '~/vocabulary/events/RIGHTS_EVENTS';
import { toLocalDates } from '../toLocalDates';
import { bindCodeField } from './bindCodeField';
import { CodePattern } from './CodePattern';
import { inheritSettings } from './inheritSettings';
import { SettingPickers } from './SettingPickers';
import { type Setting, SettingsRecord } from './SettingsRecord';

export interface SettingsListParams extends ListTabParams {
  /** Shows more than the name, the pattern and the dates. */
  showAdditional?: boolean;
}

/** The field of the project, or the member of its attributes, by the class of its control. */
const TYPED = {
  'project-name': 'name',
  'project-code': 'code',
  'project-object-name': 'objectName',
  'project-object-short-name': 'objectShortName',
  'project-address': 'objectAddress',
  'project-report-city': 'reportCity',
} as const;
const ATTRIBUTES = {
  'project-attribute-name': 'name',
  'project-attribute-gencontractor': 'gencontractor',
  'project-attribute-genplaner': 'genplaner',
  'project-attribute-status': 'status',
  'project-attribute-contract': 'contract',
} as const;
const PICKED = {
  'project-start-date': 'startDate',
  'project-end-date': 'endDate',
  'project-day-of-week': 'startDayOfWeek',
  'project-notify-time': 'notifyTime',
} as const;

const RELOAD_AFTER_MS = 50;

function fieldOf<Field>(table: Readonly<Record<string, Field>>, element?: Elements): Field | undefined {
  return Object.entries(table).find(([control]) => element?.closest(`.${control}`).length)?.[1];
}

/** The form's values for the last project of `chain`, with those it inherits from its ancestors. */
function toShown(chain: readonly Project[]) {
  const own = chain.at(-1);
  const { code, notifyTime, startDayOfWeek, ...texts } = inheritSettings(chain);
  const timeOf = (time: unknown): number | '' => (typeof time === 'number' ? time : '');
  const day = timeOf(startDayOfWeek);
  const { startDate, endDate } = toLocalDates(own ?? {});
  return {
    ...texts,
    name: own?.name,
    codifier: own?.codifier,
    code: CodePattern.toShown(code),
    codePlaceholder: CodePattern.toShown(code),
    startDate: timeOf(startDate || ''),
    endDate: timeOf(endDate || ''),
    notifyTime: timeOf(notifyTime),
    startDayOfWeek: day,
    startDayOfWeekView: day === '' ? '' : TimeProcessor.translateWord(`week.${day}`),
    isLoading: !own,
  };
}

type SettingsScope = ReturnType<typeof toShown> & {
  attributes: Record<string, string>;
  isReadOnly: boolean;
  useCodifier: boolean;
  useAttributes: boolean;
};

/** The form of a project's settings. It has no button: each field is saved when the user leaves it. */
export class ProjectSettingsListClass extends ProjectListTabClass<TreeItem, TabRow, SettingsListParams, SettingsScope> {
  private readonly record = new SettingsRecord((id, changes) => this.write(id, changes));
  private readonly fills = latestOnly();
  private runningWrites = 0;
  /**
   * The text fields that `draw` leaves alone: the one that the user is typing in, because the save of the previous one
   * may end meanwhile, and until the next load those that were refused. Each has the value that the project had when
   * the user began to type; after a failure nobody knows it.
   */
  private readonly unsaved = new Map<HTMLElement, unknown>();

  override defineParams(params: SettingsListParams): SettingsListParams {
    return {
      ...params,
      overflow: true,
      types: { project: true },
      loadsItself: true,
      onLoaded: (project, items) => {
        if (project) void this.fill(project as Project);
        params.onLoaded?.(project, items);
      },
    };
  }

  override defineScope(): void {
    const attributes = Object.fromEntries(Object.values(ATTRIBUTES).map((member) => [member, '']));
    this.scope = { ...toShown([]), attributes, isReadOnly: false, useCodifier: false, useAttributes: false };
  }

  override defineOverflow(): Overflow {
    return makeSavingCover();
  }

  override prepareContent(content: Elements): Elements {
    const form = content.find('.item-settings');
    const inputOf = ({ target }: JQuery.TriggeredEvent) => dom(target as HTMLElement);
    form.find('.additional-fields').toggleClass('tq-hide', !this.params.showAdditional);
    form.on('input', ':text', (event) => this.onTyped(inputOf(event)));
    form.on('focusout', ':text', (event) => this.onEntered(inputOf(event)));
    form.on('keydown', ':text', (event) => {
      if (event.key === 'Enter') inputOf(event)[0]!.blur();
    });
    form.on('change', ':radio', (event) => this.onEntered(inputOf(event)));
    // The tab's click handler would cancel a label's click before it focuses the field.
    form.on('click', 'label', (event) => {
      event.stopPropagation();
      if (inputOf(event).is('input') && !this.mayUpdate()) event.preventDefault();
    });
    bindCodeField(form.find('.project-code'));
    return super.prepareContent(content);
  }

  override onShow(): void {
    this.scope.useCodifier = Boolean(AppConfig.features.projectCodifier);
    this.scope.useAttributes = Boolean(AppConfig.features.projectAttributes);
    super.onShow();
  }

  override onHide(): void {
    super.onHide();
    this.record.forgetSent();
  }

  /** Clears the form, so that the previous project's values are neither shown for the next project nor saved to it. */
  override onRouteChanged(): void {
    super.onRouteChanged();
    const id = this.getProjectToLoadId();
    if (!id || id === this.record.project?.id) return;
    this.leaveField();
    this.empty();
  }

  /** The browser's Back button does not blur the field, so its text would not be saved. */
  leaveField(): void {
    for (const input of this.unsaved.keys()) input.blur();
  }

  override onContentClick(element: Elements): boolean {
    const field = fieldOf(PICKED, element);
    if (field && this.mayUpdate()) void this.pick(field);
    return Boolean(field);
  }

  protected override subscribe(): Release[] {
    const { onProjectUpdated } = ProjectEntriesEvents;
    return [
      onEvents(onProjectUpdated, (changes) => this.record.onAnnounced(changes)),
      followEvents([onProjectUpdated, ...RIGHTS_EVENTS], () => this.updateList(), { delayMs: RELOAD_AFTER_MS }),
      askBeforeLeaving(() => this.unsaved.size > 0),
    ];
  }

  protected override forgetUser(): void {
    super.forgetUser();
    this.empty();
  }

  private empty(): void {
    this.fills.drop();
    this.unsaved.clear();
    this.record.set([]);
    this.draw();
  }

  private async fill(project: Project): Promise<void> {
    const isNewest = this.fills.next();
    try {
      const [isOwn, chain] = await Promise.all([EntityUtils.isOwn(project), ProjectPathHelper.getItemsDownTo(project)]);
      if (!isNewest()) return;
      this.record.set(chain as Project[], isOwn);
      for (const input of this.unsaved.keys()) if (input !== document.activeElement) this.unsaved.delete(input);
      this.draw();
    } catch (failure) {
      if (isNewest()) showFailure(failure);
    }
  }

  private draw(): void {
    const { scope, record } = this;
    const inputs = Array.from(this.unsaved.keys(), (input) => dom(input));
    const fields = inputs.flatMap((input) => fieldOf(TYPED, input) ?? []);
    const members = inputs.map((input) => fieldOf(ATTRIBUTES, input));
    const kept = Object.fromEntries(fields.map((field) => [field, scope[field]]));
    // Assigned once: a stored value in between would take the caret out of a kept text.
    Object.assign(scope, { ...toShown(record.chain), isReadOnly: !record.canUpdate(), ...kept });
    const attributes = record.project?.attributes;
    for (const member of Object.values(ATTRIBUTES)) {
      if (!members.includes(member)) scope.attributes[member] = attributes?.[member] ?? '';
    }
  }

  private mayUpdate(): boolean {
    if (this.record.canUpdate()) return true;
    notify('error', 'project.access.no-update');
    return false;
  }

  private onTyped(input: Elements): void {
    if (this.unsaved.has(input[0]!)) return;
    const { project } = this.record;
    const [field, member] = [fieldOf(TYPED, input), fieldOf(ATTRIBUTES, input)];
    this.unsaved.set(input[0]!, (member ? project?.attributes?.[member] : field && project?.[field]) ?? '');
  }

  private onEntered(input: Elements): void {
    const { project } = this.record;
    const [field, member, value] = [fieldOf(TYPED, input), fieldOf(ATTRIBUTES, input), String(input.val())];
    const former = this.unsaved.get(input[0]!);
    this.unsaved.delete(input[0]!);
    // A text that was changed and changed back is no edit, even if a colleague has entered another one meanwhile.
    if (former === (field === 'code' ? CodePattern.toStored(value) : value)) return this.draw();
    if (!project || !this.record.canUpdate() || (field === 'name' && !value.trim())) return this.draw();
    if (member) void this.save({ member }, value, input);
    else if (field === 'code') this.saveCode(value, ProjectHelper.isRoot(project), input);
    else if (field) void this.save({ field }, value, input);
  }

  private saveCode(shown: string, isRoot: boolean, input: Elements): void {
    const fault = CodePattern.findFault(shown, isRoot);
    if (!fault) return void this.save({ field: 'code' }, CodePattern.toStored(shown), input);
    notify('info', fault);
    this.draw();
  }

  private async pick(field: (typeof PICKED)[keyof typeof PICKED]): Promise<void> {
    const shown = this.scope[field];
    const { chain } = this.record;
    const pickers = {
      startDate: () => SettingPickers.pickDate('startDate', shown, chain),
      endDate: () => SettingPickers.pickDate('endDate', shown, chain),
      startDayOfWeek: () => SettingPickers.pickWeekDay(shown),
      notifyTime: () => SettingPickers.pickTime(shown),
    };
    const picked = await pickers[field]();
    if (picked !== undefined && this.record.project?.id === chain.at(-1)?.id) await this.save({ field }, picked);
  }

  private async save(setting: Setting, value: string | number, input?: Elements): Promise<void> {
    if (!this.mayUpdate()) return;
    const { project } = this.record;
    const isText = Boolean(input?.is(':text'));
    const saving = tryAction(() => this.record.save(setting, value, isText));
    this.draw();
    // By now, the form may show another project.
    const isRefused = !(await saving) && project?.id === this.record.project?.id;
    if (isRefused && isText) this.unsaved.set(input![0]!, undefined);
    this.draw();
  }

  private async write(id: string, changes: Update<Project>): Promise<void> {
    if (!this.runningWrites++ && this.shown) this.overflowEnable();
    try {
      await this.projectController.update(id, changes);
    } finally {
      if (!--this.runningWrites) this.overflowDisable();
    }
    void this.updateList();
  }
}
