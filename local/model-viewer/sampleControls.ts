import type { ForgeButton, ForgeControl, ForgeControlGroup } from '~/screens/forms/model-field/ForgeLibrary';

export const BUTTON_STATE = { ACTIVE: 0, INACTIVE: 1 };

class SampleControl implements ForgeControl {
  constructor(
    id: string,
    readonly element: HTMLElement = document.createElement('div'),
  ) {
    element.id = id;
    element.style.display = 'flex';
  }

  addClass(name: string): void {
    this.element.classList.add(name);
  }
}

export class SampleButton extends SampleControl implements ForgeButton {
  onClick?: () => void;

  constructor(id: string) {
    const button = document.createElement('button');
    button.type = 'button';
    button.style.cssText =
      'width: 44px; height: 44px; padding: 0; align-items: center; border: 0; border-radius: 6px; color: inherit';
    button.addEventListener('click', () => this.onClick?.());
    super(id, button);
    this.setState(BUTTON_STATE.INACTIVE);
  }

  setState(state: number): void {
    const isActive = state === BUTTON_STATE.ACTIVE;
    this.element.ariaPressed = String(isActive);
    this.element.style.background = isActive ? '#0b78c4' : 'none';
  }

  setToolTip(text: string): void {
    this.element.title = text;
  }
}

export class SampleControlGroup extends SampleControl implements ForgeControlGroup {
  addControl(control: ForgeControl): void {
    this.element.append((control as SampleControl).element);
  }

  removeControl(control: ForgeControl): void {
    (control as SampleControl).element.remove();
  }

  getNumberOfControls(): number {
    return this.element.childElementCount;
  }
}
