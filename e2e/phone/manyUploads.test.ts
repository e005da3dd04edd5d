import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { projects } from '../../local/server/sample/places.ts';
import { openApp } from '../steps/journey.ts';
import { waitUntilQuiet } from '../steps/network.ts';
import { tap } from '../steps/olderPages.ts';
import { addressOf } from '../steps/projectPages.ts';

const PLANS = 120;
/** Its upload, a read of the plan and of each type below it, and a share of the lists' reloads. */
const REQUESTS_PER_PLAN = 30;
const SLOW = { timeout: 60_000 };

const NAMES = Array.from({ length: PLANS }, (_, index) => `Sheet ${index + 1}`);

const rows = (page: Page) => page.locator('.page-project-psd [data-ui-test=documentRow]');

test(
  '120 plans are uploaded at once: requests grow in proportion, and a colleague goes on working',
  { timeout: 300_000 },
  async () => {
    const { page, space } = await openApp({ as: 'orlova', at: addressOf('project-psd', projects.house2) });
    const { page: colleague } = await openApp({ as: 'clarke', space });
    await page.locator('.n-empty-list').waitFor();
    await colleague.locator('.project-row').first().waitFor();
    const requests = new Map([page, colleague].map((each) => [each, [] as string[]]));
    for (const [each, addresses] of requests) {
      await waitUntilQuiet(each);
      each.on('request', (request) => addresses.push(request.url()));
    }

    const files = NAMES.map((name) => ({
      name: `${name}.pdf`,
      mimeType: 'application/pdf',
      buffer: Buffer.from('%PDF'),
    }));
    await page.locator('.add-new-plan input').setInputFiles(files);
    // The colleague sets out once his page is busy with the new plans.
    await expect.poll(() => requests.get(colleague)!.length, SLOW).toBeGreaterThan(50);
    await tap(colleague.getByText('ЖК «Речной»'));
    await colleague.locator('.work-name').getByText('Корпус 2').click();
    await colleague.getByText('Кровля').waitFor();
    await tap(colleague.locator('.kv-container:not(.kv-slide) [data-ui-test=sectionDocuments]'));

    for (const [each, addresses] of requests) {
      await expect.poll(() => rows(each).getByText('PDF', { exact: true }).count(), SLOW).toBe(PLANS);
      await expect.poll(() => each.getByText('Converting plan...').count(), SLOW).toBe(0);
      await waitUntilQuiet(each);
      await expect.poll(() => rows(each).locator('[data-ui-test=documentRowTitle]').allTextContents()).toEqual(NAMES);
      expect(addresses.length).toBeLessThan(PLANS * REQUESTS_PER_PLAN);
    }
  },
);
