import { expect, test, vi } from 'vitest';
import { ConfirmPlugin } from '~/kernel/device/ConfirmPlugin';
import { ServerApiRevision } from '~/offline-store/stream/ServerApiRevision';
import { Calverin } from '~/page-framework/app/Calverin';
import { Templater } from '~/page-framework/dom/Templater';
import { AppSettingsPageClass } from './AppSettingsPageClass';

test('an app that is too old says so at each visit, and lets nobody leave', () => {
  Templater.set({
    'app-settings': '<div><p class="n-fixed"><i class="back-action"></i></p></div>',
    overflow: '<div></div>',
  });
  const alert = vi.spyOn(ConfirmPlugin, 'alert').mockReturnValue();
  const leave = vi.spyOn(Calverin, 'processBackClick').mockReturnValue();
  const page = new AppSettingsPageClass();
  page._draw();
  const visit = () => {
    page.onSwitchEnd(true);
    page.content!.find('.back-action').trigger('kvclick');
    return [alert.mock.calls.length, leave.mock.calls.length];
  };

  expect(visit()).toEqual([0, 1]);
  ServerApiRevision.setState(ServerApiRevision.STATE_OUTDATED);
  expect(visit()).toEqual([2, 1]);
});
