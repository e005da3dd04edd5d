import { createElement } from 'react';
import { Broadcast } from '~/kernel/base/Broadcast';
import { AppConfig } from '~/kernel/config/AppConfig';
import { DiContainer } from '~/kernel/injection/DiContainer';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { CurrentUser } from '~/server/session/CurrentUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { PlainItem } from '~/data/core/PlainItem';
import { StandardContext } from '~/data/core/StandardContext';
import { ArchiveServiceClass } from '~/data/rest/ArchiveServiceClass';
import { RecordingRestService } from '~/data/rest/RecordingRestService.testing';
import { FormInstanceContextClass } from '~/entities/form-instance/FormInstanceContextClass';
import { HookContextClass } from '~/entities/hook/HookContextClass';
import { InspectionRequestTypeContextClass } from '~/entities/inspection-request-type/InspectionRequestTypeContextClass';
import {
  InspectionRequestAggregateRepository,
  inspectionRequestModule,
} from '~/entities/inspection-request/InspectionRequestAggregateRepository';
import { InspectionRequestContextClass } from '~/entities/inspection-request/InspectionRequestContextClass';
import { renderRoot } from '~/components/root/renderRoot';
import { InspectionRequestListPresenter } from '~/screens/inspections/list/InspectionRequestListPresenter';
import { InspectionRequestListScreen } from '~/screens/inspections/list/InspectionRequestListScreen';
import { InspectionRequestDialogs } from '~/screens/inspections/inspectionRequestModule';
import { InspectionRequestEvents } from '~/vocabulary/events/InspectionRequestEvents';
import { makeInspectionHooks } from '../local/server/sample/inspectionHooks.ts';
import type { Bench } from './Bench.ts';
import { longestHalt } from './longestHalt.ts';

const CARDS = 300;
const CREATED = 20;
const MOST_READS = 2;
const MOST_MS = 100;
/** More than the longest pause of a reload. */
const QUIET_MS = 1500;

/** About 5 KB. */
const answers = Object.fromEntries(
  Array.from({ length: 100 }, (_, index) => [`field-${index}`, `An answer of the site, number ${index}`]),
);

let requests: PlainItem[] = [];
let forms = new Map<string, PlainItem>();
let reads = 0;

function addRequest(): PlainItem {
  const number = requests.length + 1;
  const [id, formInstanceId] = [`r${number}`, `f${number}`];
  forms.set(formInstanceId, { id: formInstanceId, formId: 'f', data: { ...answers, work: `Welds ${number}` } });
  const request = {
    id,
    formInstanceId,
    title: `Welds ${number}`,
    status: 'new',
    reviewers: ['u'],
    createdDate: number,
  };
  requests = [request, ...requests];
  return request;
}

function answer(request: string): unknown {
  const query = new URLSearchParams(request.split('?')[1]);
  if (request.startsWith('GET /inspection-schedule-request-types')) return [{ id: 't', formId: 'f' }];
  if (request.startsWith('GET /hooks')) {
    const hooks = Object.entries(makeInspectionHooks('accepted', 'rejected'));
    return hooks.map(([hookType, text]) => ({ id: hookType, hookType, function: text, form: 'f' }));
  }
  if (request.startsWith('GET /form-instances'))
    return query
      .get('ids')!
      .split(',')
      .map((id) => forms.get(id));
  reads++;
  const offset = Number(query.get('offset') ?? 0);
  return requests.slice(offset, offset + Number(query.get('limit') ?? CARDS));
}

const rest = new RecordingRestService(answer);
const ground = { restService: rest, archive: new ArchiveServiceClass(rest) };
AppConfig.server = { ...AppConfig.server, additionalServiceUrl: 'https://platform' };
AppConfig.features = { ...AppConfig.features, schedule: true };
CurrentUser.setUser({ id: 'u', email: 'u@site.example', accessToken: 'x.e30.y' });
startDataSide.fill(async () => {});
DomainContextProvider.addContext(new StandardContext(InspectionRequestContextClass, ground))
  .addContext(new StandardContext(InspectionRequestTypeContextClass, ground))
  .addContext(new StandardContext(FormInstanceContextClass, ground))
  .addContext(new StandardContext(HookContextClass, ground));
DiContainer.load(inspectionRequestModule);
InspectionRequestDialogs.install();

type List = InspectionRequestListPresenter['list'];

const nextFrame = () => new Promise(requestAnimationFrame);
const cards = () => document.querySelectorAll('[data-ui-test=inspectionRequest]');
const isShown = ({ title }: PlainItem) => cards()[0]?.textContent?.includes(String(title));

/** Shows the whole list, and lets colleagues ask for further inspections. */
async function withBurst(measure: (burst: () => Promise<void>, list: List) => Promise<number>): Promise<number> {
  requests = [];
  forms = new Map();
  for (let made = 0; made < CARDS; made++) addRequest();
  const presenter = new InspectionRequestListPresenter();
  const place = document.body.appendChild(document.createElement('div'));
  renderRoot(place, createElement(InspectionRequestListScreen, { presenter }));
  const release = presenter.open();
  while (cards().length < CARDS) {
    scrollTo(0, document.body.scrollHeight);
    await nextFrame();
  }
  // At the end of the page the list would read on.
  scrollTo(0, 0);
  await nextFrame();
  const figure = await measure(async () => {
    let newest: PlainItem | undefined;
    for (let made = 0; made < CREATED; made++) {
      newest = addRequest();
      Broadcast.trig(InspectionRequestEvents.onCreated, newest as { id: string });
    }
    while (!isShown(newest!)) await nextFrame();
    await new Promise((resolve) => setTimeout(resolve, QUIET_MS));
  }, presenter.list);
  release();
  place.remove();
  return figure;
}

async function showAllAnew(list: List): Promise<void> {
  const repository = new InspectionRequestAggregateRepository();
  list.replace(await repository.getInspectionRequestAggregateList({}));
  await nextFrame();
  await nextFrame();
}

export const halt: Bench = {
  name: `the longest halt of ${CARDS} requests while ${CREATED} more arrive`,
  unit: 'ms',
  limit: MOST_MS,
  run: () => withBurst(longestHalt),
  baseline: {
    name: 'making all cards anew',
    run: () => withBurst((_, list) => longestHalt(() => showAllAnew(list))),
  },
};

export const burst: Bench = {
  name: `how often ${CREATED} new requests reload the list`,
  unit: 'reads',
  limit: MOST_READS + 1,
  run: () =>
    withBurst(async (create) => {
      reads = 0;
      await create();
      return reads;
    }),
  baseline: { name: 'a reload for each', run: () => CREATED },
};
