import type { Browser } from 'playwright-core';

interface Message {
  id?: number;
  method?: string;
  params?: unknown;
}

/**
 * An empty page that knows no more of its observer than it is asked for. Playwright listens to the console of each page
 * that it opens. Chromium then parses whole scripts a second time to know their lines, which makes the start 0.3 s
 * longer.
 */
export async function openUnwatchedPage(browser: Browser) {
  const devTools = await browser.newBrowserCDPSession();
  const { browserContextId } = await devTools.send('Target.createBrowserContext');
  const { targetId } = await devTools.send('Target.createTarget', { url: 'about:blank', browserContextId });
  const { sessionId } = await devTools.send('Target.attachToTarget', { targetId });

  const awaitMessage = (isAwaited: (message: Message) => boolean) =>
    new Promise<Message>((resolve) => {
      devTools.on('Target.receivedMessageFromTarget', (event) => {
        const message = JSON.parse(event.message) as Message;
        if (isAwaited(message)) resolve(message);
      });
    });

  let lastId = 0;
  return {
    async ask(method: string, params = {}): Promise<void> {
      const id = ++lastId;
      const answered = awaitMessage((message) => message.id === id);
      await devTools.send('Target.sendMessageToTarget', { sessionId, message: JSON.stringify({ id, method, params }) });
      await answered;
    },
    /** The text of the page's next `alert`. */
    awaitAlert: async () =>
      ((await awaitMessage(({ method }) => method === 'Page.javascriptDialogOpening')).params as { message: string })
        .message,
    async close(): Promise<void> {
      await devTools.send('Target.disposeBrowserContext', { browserContextId });
      await devTools.detach();
    },
  };
}
