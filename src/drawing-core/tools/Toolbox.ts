import { makeDiv } from '../engine/makeDiv';
import { FenpointDomLayerClass } from './FenpointDomLayerClass';
import { onPressKey } from './onPressKey';
import './toolbox.css';
import './toolIcons.css';

/** The default container of the tools' buttons. Extra tools go into its sub-container. */
export class Toolbox extends FenpointDomLayerClass {
  override init(): void {
    const base = this.base();
    base.className = 'edit-toolbox';
    base.append(makeDiv('toolbox-overflow'), makeDiv('toolbox-drag'));
    this.element().className = 'toolbox-first-container';
    this.subContainer().className = 'toolbox-sub-container';
    onPressKey(base, (event) => this.engine.tools.click(event));
  }
}
