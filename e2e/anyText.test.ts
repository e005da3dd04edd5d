import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { idOf } from '../local/server/sample/idOf.ts';
import { ADDITIONS, toHostile } from '../local/server/sample/makeHostile.ts';
import { projects } from '../local/server/sample/places.ts';
import { awaitSync } from './steps/flightMode.ts';
import { listOf } from './steps/formPages.ts';
import { openApp, Space } from './steps/journey.ts';
import { goTo } from './steps/loginPage.ts';
import { rest, tap } from './steps/olderPages.ts';
import { planId } from './steps/planEditor.ts';
import { addressOf } from './steps/projectPages.ts';

/** A text of the sample that only this page shows, and what is tapped before. */
type Visit = [address: string, text: string, target?: string];

const ARCHITECTURE = 'АР — архитектурные решения';
const PLAN = `#/editor/pl=${planId({ id: idOf(`folder ${projects.sectionA.id} ${ARCHITECTURE}`) }, 'План 1 этажа')}`;
const PARTICIPANTS = addressOf('project-ic', projects.quay);
const SCAFFOLDS = `#/checklist-instances/form-id=${idOf('form scaffold-check')}`;

const TASK = `#/edit-task/task-id=${idOf('task 0')}`;

const IN_PROJECTS: Visit[] = [
  ['#/dashboard-projects', 'North Quay Business Centre'],
  ['#/user', 'Анна Соколова'],
  [addressOf('project-works', projects.riverside), 'Подземный паркинг'],
  [addressOf('project-psd', projects.sectionA, ARCHITECTURE), 'Фасад 1–12'],
  [addressOf('project-all-psd', projects.sectionA), 'Опалубка плиты на отм. +3.000'],
  [addressOf('project-remarks', projects.house1), 'Промочка с кровли, квартира 48'],
  [addressOf('project-attachments', projects.quay), 'Tray-C4.png'],
  [PARTICIPANTS, 'Building inspector'],
  [addressOf('project-settings', projects.riverside), 'г. Приозёрск, Набережная ул., 40'],
  [`#/loodsman/pj=${projects.sectionA.id}`, 'Корпус 2'],
  [PLAN, 'План 1 этажа'],
  [`${PLAN}/plan-options=plan-options`, 'План на отм. 0.000'],
  [`${PLAN}/layers=layers`, 'Walls'],
  [TASK, 'Трещины штукатурного слоя'],
];
const ELSEWHERE: Visit[] = [
  ['#/report-list', 'Акт устранения замечаний А-8.docx'],
  ['#/schedule', 'Fire stopping at grid C/4'],
  ['#/schedule', 'Подробности', '[data-ui-test=inspectionRequest]'],
  ['#/msp-tasks', 'Metal decking'],
  ['#/checkboard-list', 'Tower A: façade by elevation'],
  [`#/checkboard/checkboard-id=${idOf('checkboard Tower A: façade by elevation')}`, 'Brackets'],
  ['#/checklist-types', 'Осмотр строительных лесов'],
  [SCAFFOLDS, 'Фасад по оси Г, корпус 1'],
  [SCAFFOLDS, 'Под стойками лежат доски', '[data-ui-test=checklist]'],
  ['#/formInstance-types', 'Приёмка бетонирования'],
  [listOf('permit-to-work'), 'Scaffold extension, axis 7'],
  [listOf('permit-to-work'), 'Precautions taken', '[data-ui-test=formInstance]'],
];
/** A phone has no views, and lists people without their organisations. */
const IN_BROWSERS: Visit[] = [
  [PARTICIPANTS, 'Тепло & Воздух', '.add-new-ic:visible'],
  ['#/view-list', 'Замечания стройконтроля'],
  [`#/view/view-id=${idOf('view remarks')}`, 'Слабая тяга в вентиляции'],
];

/** What the users type. */
const TYPED = '=1+1 <img src=x onerror=hostile=1><b>a &amp; "b" \'c\' \\ {{name}} ${name} $& שלום';

const textsOf = (page: Page) =>
  page.evaluate(() =>
    Array.from(document.querySelectorAll<HTMLInputElement>('body *'), (element) =>
      element.childElementCount ? '' : (element.value || element.textContent).trim(),
    ),
  );

async function findFaults(page: Page): Promise<string[]> {
  const faults = (await textsOf(page)).filter((text) => {
    const rest = [TYPED, ...ADDITIONS].reduce((shorter, addition) => shorter.replaceAll(addition, ''), text);
    return /[⟦⟧]|&(amp|lt|gt|quot|#39);/.test(rest);
  });
  const { hasRun, isTooWide } = await page.evaluate(() => ({
    hasRun: 'hostile' in globalThis,
    isTooWide: document.scrollingElement!.scrollWidth > innerWidth,
  }));
  return [...faults, ...(hasRun ? ['a script of a text has run'] : []), ...(isTooWide ? ['too wide'] : [])];
}

test.each([
  ['in projects', { width: 390 }, IN_PROJECTS],
  ['elsewhere', { width: 390 }, [...ELSEWHERE, ...IN_BROWSERS]],
  ['in projects', { phone: true }, IN_PROJECTS],
  ['elsewhere', { phone: true }, ELSEWHERE],
] as const)('every page %s shows any text as it was typed, %o', async (_, options, visits) => {
  const space = new Space({ isHostile: true });
  const plain = { isOpenOnboardingSchedule: 'false' };
  const { page } = await openApp({ ...options, space, plain, as: 'admin', bypassCSP: true });
  if ('phone' in options) await awaitSync(page);
  for (const [address, text, target] of visits) {
    await goTo(page, address);
    if (target) await tap(page.locator(target).first());
    await expect.poll(() => textsOf(page), { message: address }).toContain(toHostile(text));
    expect(await findFaults(page), address).toEqual([]);
  }
});

test('what is typed into forms reads the same after a reload, and to a colleague', async () => {
  const at = addressOf('project-psd', projects.sectionA);
  const { page, space } = await openApp({ as: 'orlova', at, bypassCSP: true });
  const { page: colleague } = await openApp({ as: 'admin', at, space, bypassCSP: true });
  const everywhere = async (...texts: string[]) => {
    for (const each of [page, colleague]) {
      await expect.poll(() => textsOf(each)).toEqual(expect.arrayContaining(texts));
      expect(await findFaults(each)).toEqual([]);
    }
  };

  await page.locator('[data-ui-test=documentRowTitle]').first().waitFor();
  await rest(page);
  const names = [TYPED, 'null', 'true', '0', '1.10'];
  for (const name of names) {
    await tap(page.locator('.do-add-new-folder'));
    await page.locator('.new-name-edit-field').fill(name);
    await tap(page.locator('.apply-me'));
  }
  const buffer = Buffer.from('%PDF');
  await page
    .locator('.add-new-plan input')
    .setInputFiles({ name: `Plan ${TYPED}.pdf`, mimeType: 'application/pdf', buffer });
  await everywhere(...names, `Plan ${TYPED}`);
  await page.reload();
  await everywhere(...names, `Plan ${TYPED}`);

  await goTo(page, addressOf('project-settings', projects.sectionA));
  const project = page.getByRole('textbox', { name: 'Structure Element Name' });
  await project.fill(`Project ${TYPED}`);
  await project.blur();
  await everywhere(`Project ${TYPED}`);

  for (const each of [page, colleague]) await goTo(each, TASK);
  await page.getByRole('textbox', { name: 'Name', exact: true }).fill(`Task ${TYPED}`);
  await page.getByRole('textbox', { name: 'Name', exact: true }).blur();
  await everywhere(`Task ${TYPED}`);
  for (const each of [page, colleague]) await each.getByRole('tab').last().click();
  await page.getByLabel('Write a comment').fill(`Comment ${TYPED}`);
  await page.getByLabel('Write a comment').press('Enter');
  await everywhere(`Comment ${TYPED}`);
});
