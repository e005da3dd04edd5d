import { observable, runInAction } from 'mobx';
import { ContainerModule } from 'inversify';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { DiContainer } from '~/kernel/injection/DiContainer';
import { speakInTests } from '~/i18n/speakInTests.testing';
import type { View } from '~/entities/view/View';
import { FormInstanceDiType } from '~/screens/forms/instances/FormInstanceDiType';
import type { CafmMark } from './CafmFormData';
import { CafmViewPresenter } from './CafmViewPresenter';

interface Drawing {
  showActions: boolean;
  onChange: (marks: readonly CafmMark[]) => void;
}

let drawing: Drawing | undefined;
vi.mock('./Cafm', () => ({ Cafm: (props: Drawing) => ((drawing = props), null) }));

test('nobody can draw marks that the form of the new item, which is opening, would lack', async () => {
  speakInTests('en');
  let fail = () => {};
  const dialog = observable({
    isOpening: false,
    isOpen: false,
    onClose() {},
    async showModal() {
      runInAction(() => (dialog.isOpening = true));
      await new Promise<void>((resolve) => (fail = resolve));
      runInAction(() => (dialog.isOpening = false));
    },
  });
  const dialogs = new ContainerModule(
    ({ bind }) => void bind(FormInstanceDiType.AddFormInstanceDialogPresenter).toConstantValue(dialog),
  );
  DiContainer.load(dialogs);
  onTestFinished(() => DiContainer.unload(dialogs));

  const presenter = new CafmViewPresenter();
  const place = document.body.appendChild(document.createElement('div'));
  onTestFinished(() => {
    presenter.clearView();
    place.remove();
  });
  const view = { id: 'v', forCreate: { type: 'formInstance' } } as View;
  void presenter.showView(place, { view }, [{ inSidebar: true, params: { floor: [{ id: 'floor', src: 'floor' }] } }]);
  presenter.onAddItem();
  await expect.poll(() => drawing?.showActions).toBe(true);
  drawing!.onChange([{ id: 'own', name: 'anno-image' } as CafmMark]);
  await page.getByRole('button', { name: 'Save' }).click();
  await expect.poll(() => drawing?.showActions).toBe(false);
  fail();
  await expect.poll(() => drawing?.showActions).toBe(true);
});
