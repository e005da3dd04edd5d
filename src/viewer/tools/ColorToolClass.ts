import { makeDiv } from '~/drawing-core/engine/makeDiv';
import { BaseItemToolClass } from '~/drawing-core/tools/BaseItemToolClass';
import { findAround } from '~/drawing-core/tools/findAround';
import { SimpleCssColorPikerClass } from '../color-picker/SimpleCssColorPikerClass';

const PANEL = 'tool-el-color-picker';

/** The color of what is drawn next. */
export class ColorToolClass extends BaseItemToolClass {
  private readonly panel = Object.assign(makeDiv(PANEL), { hidden: true });
  private readonly indicator = makeDiv('indicator');
  private readonly picker = new SimpleCssColorPikerClass(this.panel, {
    showAlpha: true,
    onChange: (color) => this.take(color),
    onHide: () => (this.panel.hidden = true),
  });

  override onToolAdded(): void {
    this.getEl().append(this.indicator);
    this.getPlace()?.subContainer().append(this.panel);
  }

  override onStart(): void {
    this.picker.setColor(this.engine.styles.globals.strokeStyle);
  }

  override onToolSelect(): void {
    super.onToolSelect();
    this.panel.hidden = false;
    this.picker.show(this.engine.styles.globals.strokeStyle);
    this.closeOnBack(true);
  }

  override onToolDeselect(): void {
    super.onToolDeselect();
    this.picker.hide();
    this.closeOnBack(false);
  }

  override canDeselectInside(): boolean {
    return false;
  }

  override canDeselectOutside(event: Event): boolean {
    return !findAround(event, `.${PANEL}`);
  }

  private take(color: string): void {
    const { globals } = this.engine.styles;
    globals.strokeStyle = globals.fillStyle = this.indicator.style.background = color;
  }
}
