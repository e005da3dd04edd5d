import { runInAction } from 'mobx';
import { ContainerModule } from 'inversify';
import { expect, onTestFinished, test } from 'vitest';
import { DiContainer } from '~/kernel/injection/DiContainer';
import { notify } from '~/kernel/ports/notify';
import type { InspectionRequestAggregate } from '~/entities/inspection-request/InspectionRequestAggregate';
import { InspectionRequestDiType } from '~/entities/inspection-request/InspectionRequestDiType';
import { words } from '../words';
import { InspectionRequestListPresenter } from './InspectionRequestListPresenter';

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
