import { makeLogger } from '~/kernel/base/makeLogger';
import type { Suspend } from '~/kernel/base/Suspend';
import { AppConfig } from '~/kernel/config/AppConfig';
import { AuthorizedHttp } from '~/server/older/AuthorizedHttp';
import type { HttpResult } from '~/server/older/HttpResult';
import type { StreamQueueItem } from './StreamQueueItem';
import type { StreamSubscription } from './StreamSubscription';
import { TransportClass } from './TransportClass';

type Timer = ReturnType<typeof setTimeout>;

const POLL_MS = 4000;

const logger = makeLogger('stream:rest');

/** Sends commands. Where there are no sockets, it also polls the subscriptions in turn. */
export class RestClass extends TransportClass {
  private sending: Suspend | undefined;
  private polling: Suspend | undefined;
  private retryTimer: Timer | undefined;
  private pollTimer: Timer | undefined;
  private pollIndex = 0;
  /** After a failure the next poll comes later. */
  private extraDelayMs = 0;

  send(item: StreamQueueItem): void {
    this.stopSend();
    this.current = item;
    this.post();
  }

  stopSend(): void {
    this.sending?.stop();
    this.current = undefined;
    this.isBusy = false;
  }

  override subscribe(id: string, type: string): StreamSubscription | undefined {
    const subscription = super.subscribe(id, type);
    if (!subscription) return undefined;
    subscription.ready = true;
    this.poll();
    return subscription;
  }

  override unsubscribe(id: string, type: string): StreamSubscription | undefined {
    const removed = super.unsubscribe(id, type);
    this.poll();
    return removed;
  }

  override unsubscribeAll(): void {
    this.stopPolling();
    super.unsubscribeAll();
  }

  override onStartWorking(): void {
    super.onStartWorking();
    if (!this.polling) this.schedulePoll();
  }

  override destroy(): void {
    super.destroy();
    this.sending?.destroy();
    this.isBusy = false;
    this.stopPolling();
    clearTimeout(this.retryTimer);
    this.extraDelayMs = 0;
  }

  private post(): void {
    const item = this.current;
    if (this.isBusy || !item) return;
    this.isBusy = true;
    this.sending = this.world.http
      .post(AppConfig.server.restStream, item.data, { headers: this.getHeaders(item) })
      .done(() => {
        this.isBusy = false;
        this.current = undefined;
        this.options.onPublished?.(item);
        if (this.extraDelayMs) this.poll();
      })
      .fail((result: HttpResult) => {
        this.isBusy = false;
        logger.error('message was not published, resending will be after timeout', JSON.stringify(result));
        this.options.onPublishFail?.(result, (delayMs) => {
          if (delayMs === false) return;
          clearTimeout(this.retryTimer);
          this.retryTimer = setTimeout(() => this.post(), delayMs);
        });
      });
  }

  /** The token saved with the command may have expired, so the current user's commands get the current one. */
  private getHeaders({ data, params }: StreamQueueItem): Record<string, string> {
    const isOwn = data.userId === this.world.user.getUserId();
    return { ...params.headers, ...(isOwn && AuthorizedHttp.getHeaders()) };
  }

  private poll(): void {
    this.stopPolling();
    this.extraDelayMs = 0;
    if (!this.subscriptions.length || !this.canReceiveData()) return;
    this.pollIndex = (this.pollIndex + 1) % this.subscriptions.length;
    const subscription = this.subscriptions[this.pollIndex]!;
    const command = this.cmdGetLastCommands(subscription);
    if (!command) return;
    this.polling = this.world.http
      .post(AppConfig.server.restStream, command, { headers: AuthorizedHttp.getHeaders() })
      .done((result: HttpResult<{ content?: unknown }>) => {
        if (!result.response) return this.onPollFailed({ ...result, error: true });
        this.polling = undefined;
        this.options.onGetDone?.(subscription.id, result.response.content ?? null, subscription.type);
        this.schedulePoll();
      })
      .fail((result: HttpResult) => this.onPollFailed(result));
  }

  private onPollFailed(result: HttpResult): void {
    this.polling = undefined;
    clearTimeout(this.pollTimer);
    this.options.onGetFail?.(result, (delayMs) => {
      if (delayMs === false) return;
      this.extraDelayMs = delayMs;
      this.schedulePoll();
    });
  }

  private schedulePoll(): void {
    clearTimeout(this.pollTimer);
    this.pollTimer = setTimeout(() => this.poll(), POLL_MS + this.extraDelayMs);
  }

  private stopPolling(): void {
    clearTimeout(this.pollTimer);
    this.polling?.destroy();
    this.polling = undefined;
  }
}
