import { runInAction } from 'mobx';
import { ContainerModule } from 'inversify';
import { expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { DiContainer } from '~/kernel/injection/DiContainer';
import { notify } from '~/kernel/ports/notify';
import type { InspectionRequestAggregate } from '~/entities/inspection-request/InspectionRequestAggregate';
import { InspectionRequestDiType } from '~/entities/inspection-request/InspectionRequestDiType';
import type { User } from '~/entities/user/User';
import { UserCollection } from '~/entities/user/UserCollection';
import { InspectionRequestEvents } from '~/vocabulary/events/entities/InspectionRequestEvents';
import { CreateInspectionRequestDialogPresenter } from '../create/CreateInspectionRequestDialogPresenter';
import { InspectionRequestDialogPresenter } from '../edit/InspectionRequestDialogPresenter';
import { words } from '../words';
import { InspectionRequestListPresenter } from './InspectionRequestListPresenter';
import { InspectionRequestListUIController } from './InspectionRequestListUIController';

test('a request that a rule protects from removal keeps its card', async () => {
  const notices: string[] = [];
  onTestFinished(notify.fill((_, text) => void notices.push(text)));
  const remove = async (id: string) => id !== 'protected';
  const module = new ContainerModule(
    ({ bind }) => void bind(InspectionRequestDiType.InspectionRequestAggregateRepository).toConstantValue({ remove }),
  );
  DiContainer.load(module);
  onTestFinished(() => DiContainer.unload(module));

  const presenter = new InspectionRequestListPresenter();
  const requests = ['free', 'protected'].map((id) => ({ id }) as InspectionRequestAggregate);
  runInAction(() => (presenter.list.items = requests));
  for (const { id } of requests) await presenter.onRemoveInspectionRequest(id);
  expect(presenter.list.items).toEqual([{ id: 'protected' }]);
  expect(notices).toEqual([words.text('inspectionRequest.canNotUpdate')]);
});

test('a change whose reading has failed is read with the next one', async () => {
  const requests = ['a', 'b'].map((id) => ({ id }) as InspectionRequestAggregate);
  const read = vi.spyOn(InspectionRequestListUIController.prototype, 'getInspectionRequestAggregateList');
  onTestFinished(() => read.mockRestore());
  read.mockResolvedValue(requests);
  const presenter = new InspectionRequestListPresenter();
  onTestFinished(presenter.open());
  await vi.waitFor(() => expect(presenter.list.items).toEqual(requests));

  read.mockRejectedValueOnce(new Error('Bad gateway'));
  Broadcast.trig(InspectionRequestEvents.onUpdated, { id: 'a' });
  await vi.waitFor(() => expect(read).toHaveBeenCalledTimes(2));
  Broadcast.trig(InspectionRequestEvents.onUpdated, { id: 'b' });
  await vi.waitFor(() => expect(read).toHaveBeenCalledTimes(3));
  expect(read.mock.lastCall![0]).toEqual({ id: ['a', 'b'] });
});

test('the filters also offer somebody who has left the company: his inspections have to be handed on', async () => {
  const load = vi.spyOn(UserCollection, 'whenLoaded').mockResolvedValue(true);
  onTestFinished(() => load.mockRestore());
  onTestFinished(() => UserCollection.cleanUsers());
  UserCollection.addUsers([{ id: 'ann', name: 'Ann', archivedDate: 1 } as User]);
  const presenter = new InspectionRequestListPresenter();
  onTestFinished(presenter.open());
  await expect.poll(() => presenter.users).toMatchObject([{ name: 'Ann', isArchived: true }]);
});

test.each([true, false])('of a request and a new one, only what was chosen last appears', (isNewLast) => {
  // Nothing starts the data side here, so both keep loading.
  const [edit, creation] = [new InspectionRequestDialogPresenter(), new CreateInspectionRequestDialogPresenter()];
  const module = new ContainerModule(({ bind }) => {
    bind(InspectionRequestDiType.InspectionRequestDialogPresenter).toConstantValue(edit);
    bind(InspectionRequestDiType.CreateInspectionRequestDialogPresenter).toConstantValue(creation);
  });
  DiContainer.load(module);
  onTestFinished(() => DiContainer.unload(module));

  const presenter = new InspectionRequestListPresenter();
  runInAction(() => (presenter.canCreate = true));
  const choices = [
    () => void presenter.openRequest.onClickInspectionRequestCard('r'),
    presenter.onClickCreateInspectionRequest,
  ];
  for (const choose of isNewLast ? choices : choices.toReversed()) choose();
  expect([edit.isOpening, creation.isOpening]).toEqual([!isNewLast, isNewLast]);
  edit.onClose();
  creation.onClose();
});
