import type { Page } from 'playwright-core';

/** Adds a white photo to a task, as large as a phone takes them. Returns its id. */
export const addLargePhoto = (page: Page, space: string, token: string, parentId: string) =>
  page.evaluate(
    async ([url, user, task]) => {
      const canvas = new OffscreenCanvas(4000, 3000);
      const context = canvas.getContext('2d')!;
      context.fillStyle = 'white';
      context.fillRect(0, 0, 4000, 3000);
      const form = new FormData();
      form.set('file', new File([await canvas.convertToBlob({ type: 'image/jpeg' })], 'large.jpg'));
      const query = new URLSearchParams({ originalName: 'large.jpg', parentId: task, parentType: 'task' });
      const request = { method: 'PUT', headers: { 'x-auth-token': user }, body: form };
      return ((await (await fetch(`${url}/nrs/attachment?${query}`, request)).json()) as { id: string }).id;
    },
    [space, token, parentId] as const,
  );
