import { notify } from '~/kernel/ports/notify';
import { showFailure } from '~/server/rest/failures/showFailure';
import type { Sheet } from '~/entities/sheet/Sheet';
import { Notify } from '~/components/notices/Notify';
import { Navigation } from '~/page-framework/pages/Navigation';
import type { Elements } from '~/page-framework/dom/dom';
import { onTap } from '~/page-framework/dom/onTap';
import { BasePopupPageClass } from '~/page-framework/pages/BasePopupPageClass';
import { EditorHelper } from '../EditorHelper';
import { EditorState } from '../EditorState';
import { Viewer } from '../Viewer';
import { storeSheetOptions } from './storeSheetOptions';
import { toScale } from './toScale';
import { toUnit } from './toUnit';

/** The window gets its height back when the phone's keyboard has gone. */
const RESIZE_AFTER_MS = 600;

/** A line on the sheet whose real length the user is asked for. */
export interface UnitLine {
  /** In units of the drawing. */
  length: number;
  /** Takes the line off the sheet. */
  remove(): void;
}

/** Sets the scale of the open sheet by a line of known length. */
export class UnitScalePopupClass extends BasePopupPageClass {
  private line?: UnitLine;
  /** The sheet on which the line was drawn. */
  private sheet?: Sheet;

  constructor() {
    super({
      id: 'unit-scale',
      viewId: 'editor/unit-scale',
      weight: 100,
      parentPageId: 'editor',
      closeByClick: false,
      overflow: true,
      fixAsChild: true,
    });
  }

  ask(line: UnitLine): void {
    if (Navigation.getCurrentPage()?.id !== 'editor') return;
    this.line = line;
    this.sheet = EditorState.getCurrentSheet();
    this.showPopup();
  }

  override hasAccess(): boolean {
    return Boolean(this.line);
  }

  override prepareDomContent(content: Elements): void {
    onTap(content, 'btn-done', () => void this.save());
    for (const button of ['btn-cancel', 'btn-close']) onTap(content, button, () => this.cancel());
    content.on('keydown', ({ key, target }) => {
      if (key === 'Enter' && (target as Element).matches('.scale-value')) void this.save();
    });
  }

  override onShow(): void {
    Viewer.resize(false);
    const { scale = 1, planUnits } = this.sheet?.options ?? {};
    const measured = Number(((this.line?.length ?? 0) * scale).toPrecision(6));
    this.content?.find('.scale-type').val(toUnit(planUnits));
    const field = this.content?.find('.scale-value').val(measured);
    setTimeout(() => field?.trigger('focus').trigger('select'), 1);
  }

  override onHide(): void {
    Notify.close('scale');
    this.line = this.sheet = undefined;
    setTimeout(() => EditorHelper.isEditorClosed() || Viewer.resize(true), RESIZE_AFTER_MS);
  }

  private cancel(): void {
    this.line?.remove();
    this.closePopup();
  }

  private async save(): Promise<void> {
    const { line, sheet } = this;
    if (!line || !sheet) return this.closePopup();
    const scale = toScale(String(this.content?.find('.scale-value').val()), line.length || 1);
    if (scale === undefined) return notify('error', 'editor.options.enterNumber', { about: 'scale' });
    const planUnits = toUnit(String(this.content?.find('.scale-type').val()));
    this.closePopup();
    // A new version of the plan has replaced the sheet under the popup, and may have another size.
    if (sheet !== EditorState.getCurrentSheet()) return notify('error', 'editor.unit-scale.replaced');
    try {
      await storeSheetOptions(sheet, { ...sheet.options, scale, planUnits });
    } catch (failure) {
      line.remove();
      showFailure(failure);
    }
  }
}
