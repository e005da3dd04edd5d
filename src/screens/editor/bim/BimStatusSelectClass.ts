import { Acl } from '~/access/Acl';
import { type BimObjectStatus, BimObjectStatus as Status } from '~/entities/bim-object/BimObjectStatus';
import type { Elements } from '~/page-framework/dom/dom';
import { DropDownSelectClass } from '~/page-framework/selection/DropDownSelectClass';
import { FenpointBimColors } from '~/viewer/bim/FenpointBimColors';
import { ObjectType } from '~/vocabulary/ObjectType';
import { EditorState } from '../EditorState';

const COLORS = { '--bim-completed': Status.COMPLETED, '--bim-accepted': Status.ACCEPTED } as const;

const options = [Status.NO_STATUS, Status.COMPLETED, Status.ACCEPTED].map((status, index) => ({
  id: String(index + 1),
  text: `editor.bim.${status}`,
  icon: 'x-icon-status_circle',
  iconClass: status,
  status,
}));

type StatusOption = (typeof options)[number];

/** The select of an object's status. Without the right it only shows the status. */
export class BimStatusSelectClass {
  private readonly select = new DropDownSelectClass<StatusOption>();
  private content?: Elements;

  init({ onSelect }: { onSelect: (status: BimObjectStatus) => void }): void {
    this.select.init({
      name: 'bim-select-status',
      needSaveToLs: false,
      sortOptions: options,
      canSelect: () => this.canSelect(),
      onSelect: ({ status }) => onSelect(status),
    });
  }

  prepareContent(content: Elements): void {
    this.content = content;
    this.select.prepareContent(content);
  }

  getSelectedOption(): StatusOption | undefined {
    return this.select.getSelectedOption();
  }

  onShow(): void {
    this.select.hideDropDownList();
    this.content?.toggleClass('no-select', !this.canSelect());
    // Read now: an organisation's configuration may have changed them since the start.
    for (const [name, status] of Object.entries(COLORS))
      this.content?.[0]?.style.setProperty(name, FenpointBimColors.getColorsByStatus(status)!);
  }

  setStatus(status: string = Status.NO_STATUS): void {
    this.select.setSelectByPredicate((_id, option) => option.status === status);
  }

  private canSelect(): boolean {
    return Acl.hasAccess('annotation.create', EditorState.getCurrentPlanId() ?? null, ObjectType.PLAN);
  }
}
