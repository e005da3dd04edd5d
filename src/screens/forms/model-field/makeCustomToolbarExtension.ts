import { Broadcast } from '~/kernel/base/Broadcast';
import { onEvents } from '~/kernel/base/onEvents';
import type { Release } from '~/kernel/base/Release';
import { screenTexts } from '~/i18n/screenTexts';
import { ForgeEvents } from '~/vocabulary/events/plans/ForgeEvents';
import type { ForgeButton, ForgeControlGroup, ForgeExtensionClass, ForgeToolbar, ForgeViewing } from './ForgeLibrary';
import { ForgeViewerExtensions } from './ForgeViewerExtensions';

export const SELECT_BUTTON_CLASS = 'select-object-icon';

/** Adds a button to the viewer's toolbar. One press allows one pick. */
export function makeCustomToolbarExtension({ Extension, UI }: ForgeViewing): ForgeExtensionClass {
  const { ACTIVE, INACTIVE } = UI.Button.State;

  return class CustomToolbarExtension extends Extension {
    // `declare`: the viewer may call `onToolbarCreated` from the constructor of the base class.
    declare private button?: ForgeButton;
    declare private group?: ForgeControlGroup;
    declare private toolbar?: ForgeToolbar;
    declare private release?: Release;

    override load(): boolean {
      this.release = onEvents(ForgeEvents.onSelectObject, () => this.endPick());
      return true;
    }

    override unload(): boolean {
      const { button, group, toolbar } = this;
      this.release?.();
      this.endPick();
      if (button) group?.removeControl(button);
      if (group && !group.getNumberOfControls()) toolbar?.removeControl(group);
      Broadcast.trig(ForgeEvents.onShowObjects, false);
      return true;
    }

    override onToolbarCreated(toolbar: ForgeToolbar): void {
      const button = new UI.Button('selectObjectButton');
      button.setToolTip(screenTexts().t('common:common.highlight'));
      button.addClass(SELECT_BUTTON_CLASS);
      button.onClick = () => this.beginPick();
      const group = new UI.ControlGroup('customExtensionsToolbar');
      group.addControl(button);
      toolbar.addControl(group);
      Object.assign(this, { button, group, toolbar });
    }

    private beginPick(): void {
      this.button?.setState(ACTIVE);
      this.viewer.loadExtension(ForgeViewerExtensions.SELECT_OBJECT);
      Broadcast.trig(ForgeEvents.onShowObjects, true);
    }

    private endPick(): void {
      this.button?.setState(INACTIVE);
      this.viewer.unloadExtension(ForgeViewerExtensions.SELECT_OBJECT);
    }
  };
}
