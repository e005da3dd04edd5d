import { makeLogger } from '~/kernel/base/makeLogger';
import { AppConfig } from '~/kernel/config/AppConfig';
import { onServiceUrlChanged } from '~/kernel/config/onServiceUrlChanged';
import { AwaitDeviceStart } from '~/kernel/device/AwaitDeviceStart';
import { Helper } from '~/kernel/Helper';
import { MongoId } from '~/kernel/ids/MongoId';
import { notify } from '~/kernel/ports/notify';
import { clone } from '~/kernel/values/objects/clone';
import { getOrCreate } from '~/kernel/values/getOrCreate';
import { guid } from '~/kernel/values/guid';
import { AuthorizedHttp } from '~/server/older/AuthorizedHttp';
import type { HttpResult } from '~/server/older/HttpResult';
import { streamServerFails } from '~/server/rest/failures/streamServerFails';
import { TOKEN_RAN_OUT } from '~/server/rest/codes/TOKEN_RAN_OUT';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { PlanEditorEvents } from '~/vocabulary/events/plans/PlanEditorEvents';
import { PurgeCacheEvents } from '~/vocabulary/events/PurgeCacheEvents';
import { RequestEvents } from '~/vocabulary/events/RequestEvents';
import { ServerApiRevisionEvents } from '~/vocabulary/events/ServerApiRevisionEvents';
import { StreamEvents } from '~/vocabulary/events/StreamEvents';
import { askBeforeLeaving } from '~/kernel/dom/askBeforeLeaving';
import { CommandStorage } from './CommandStorage';
import { RestClass } from './RestClass';
import type { StreamCommand, StreamQueueItem } from './StreamQueueItem';
import { openStreamStorage, type StreamStorage } from './StreamStorage';
import { type StreamWorld, streamWorld } from './streamWorld';
import type { Retry, TransportClass, TransportOptions } from './TransportClass';
import { WebsocketTransportClass } from './WebsocketTransportClass';

export interface ReceivedCommand {
  id: string;
  streamType?: string;
  [field: string]: unknown;
}

declare module '~/vocabulary/payloads' {
  interface Payloads {
    streamMessage: { entryId: string; commands: readonly ReceivedCommand[] };
  }
}

/** An unsent command, shown to the collections as if the server had sent it. */
export interface EchoedCommand {
  id: string;
  content: StreamCommand;
  date: number;
  isOfflineCmd: true;
  index: -1;
}

type IncomingHandler = (subscriptionId: string, commands: ReceivedCommand[], type: string) => void;
type EchoHandler = (entryId: string, commands: EchoedCommand[], type: string) => void;

const DELAYS = { noAnswer: 60_000, serverTrouble: 300_000, refused: 60_000 };
const SERVER_TROUBLE = new Set<number | undefined>([500, 404]);
const DUPLICATE = 192;
const SHEET = 'SHEET';
const KEYS = ['wsStream', 'additionalWsStream'] as const;

const logger = makeLogger('stream');

/**
 * Sends the commands of the older code, in order and one at a time, and receives the servers' commands. The first
 * command in the queue blocks the others until it is accepted or finally refused.
 */
export class StreamClass {
  private queue: StreamQueueItem[] = [];
  private readonly transports = new Map<string, TransportClass>();
  private publisher: RestClass | undefined;
  private storage: StreamStorage | undefined;
  private isReceiving = false;
  private onIncoming: IncomingHandler = () => {};
  private onEcho: EchoHandler = () => {};

  constructor(
    private readonly world: StreamWorld = streamWorld,
    private readonly openStorage = openStreamStorage,
    private readonly delays: Readonly<typeof DELAYS> = DELAYS,
  ) {}

  install(): void {
    this.storage = this.openStorage((items) => this.restore(items));
    void AwaitDeviceStart().then(() => this.setUpTransports());
    onServiceUrlChanged(() => this.setUpTransports());
    Helper.onStart(() => this.begin());
    askBeforeLeaving(() => this.queue.length > 0);
  }

  /** Called once the app has started. */
  begin(): void {
    const { bus } = this.world;
    bus.on([OnlineCheckEvents.online, CalverinEvents.onLogin, RequestEvents.tokenRenewed], () => this.publish());
    bus.on(PurgeCacheEvents.onBeforePurge, () => this.purge());
    bus.on(ServerApiRevisionEvents.changed, () => this.publish());
    bus.on(PlanEditorEvents.onPlanStartLoading, () => this.echo());
    addEventListener('pagehide', ({ persisted }) => {
      // A page that the browser keeps for its back button still needs its subscriptions.
      if (!persisted) this.transports.forEach((transport) => transport.closeAllTransports());
    });
    this.echo();
    this.publish();
  }

  send(command: Pick<StreamCommand, 'type' | 'data'>, entryId: string): void {
    const { user } = this.world;
    if (!user.isLoggedIn() || !command.type || !command.data) return;
    const item: StreamQueueItem = {
      id: guid(),
      entryId,
      data: { ...clone(command), id: MongoId.create(), userId: user.getUserId() },
      params: { headers: AuthorizedHttp.getHeaders() },
    };
    this.queue.push(item);
    this.storage?.save(this.queue);
    this.publish();
  }

  getQueue(): readonly StreamQueueItem[] {
    return this.queue;
  }

  subscribe(id: string, type: string): void {
    for (const transport of this.transports.values()) transport.subscribe(id, type);
  }

  unsubscribe(id: string, type: string): void {
    for (const transport of this.transports.values()) transport.unsubscribe(id, type);
  }

  startReceive(): void {
    this.isReceiving = true;
    for (const transport of this.transports.values()) transport.startReceive();
  }

  canReceiveData(): boolean {
    return [...this.transports.values()].every((transport) => transport.canReceiveData());
  }

  bindOnGet(handler: IncomingHandler): void {
    this.onIncoming = handler;
  }

  bindProcessOfflineCmds(handler: EchoHandler): void {
    this.onEcho = handler;
  }

  /** Switches from sockets to polling. */
  fallback(): void {
    for (const transport of this.transports.values()) {
      if (transport instanceof WebsocketTransportClass) transport.runFallbackGet();
    }
  }

  /** Follows the configuration: a transport for each address that it names, and one publisher for all. */
  setUpTransports(): void {
    const receives: TransportOptions = {
      onGetDone: (id, data, type) => this.receive(id, data, type),
      onGetFail: (result, retry) => this.onGetFail(result, retry),
    };
    // Created only once: a second publisher could resend a command that the first is still sending.
    this.publisher ??= new RestClass(
      {
        ...receives,
        onPublished: (item) => this.onPublished(item),
        onPublishFail: (result, retry) => this.onPublishFail(result, retry),
      },
      this.world,
    );
    for (const key of KEYS) {
      const url = AppConfig.server[key];
      const present = this.transports.get(key);
      if (url && present) present.setUrl(url);
      else if (url) this.addReceiver(key, this.makeReceiver(key, url, receives, this.publisher));
      else {
        if (present !== this.publisher) present?.destroy();
        this.transports.delete(key);
      }
    }
  }

  private makeReceiver(key: string, url: string, receives: TransportOptions, publisher: RestClass): TransportClass {
    if (!this.world.Socket) return publisher;
    const onFallbackGet = (transport: TransportClass) => this.addReceiver(key, transport);
    return new WebsocketTransportClass({ ...receives, url, fallbackTransport: RestClass, onFallbackGet }, this.world);
  }

  private addReceiver(key: string, transport: TransportClass): void {
    // A configuration may bring the address when the user is already logged in.
    for (const present of this.transports.values()) {
      for (const { id, type } of present.getEntriesGets()) transport.subscribe(id, type);
    }
    this.transports.set(key, transport);
    if (this.isReceiving) transport.startReceive();
  }

  private publish(): void {
    const { publisher, queue } = this;
    // Commands of a former user may still be stored. They wait until he logs in again, or for the purge.
    const userId = this.world.user.getUserId();
    const next = queue.find(({ data }) => data.userId === userId);
    if (!publisher || publisher.isSending() || !next) return;
    if (this.world.revision.isCorrect() && this.world.isOnline()) publisher.send(publisher.currentCmd() ?? next);
  }

  private onPublished(item: StreamQueueItem): void {
    this.queue = this.queue.filter(({ id }) => id !== item.id);
    this.storage?.save(this.queue);
    this.world.bus.trig(StreamEvents.onCmdPublishDone, item);
    this.publish();
  }

  private onPublishFail(result: HttpResult, retry: Retry): void {
    const { clientCode, code } = result;
    const item = this.publisher?.currentCmd();
    if (Number(code) === TOKEN_RAN_OUT) {
      this.world.bus.trig(RequestEvents.tokenError, { code: TOKEN_RAN_OUT }, this.world.user.getToken());
    }
    if (!clientCode) {
      retry(false);
      // The online check may never notice an outage, and then no `online` event would trigger the retry.
      setTimeout(() => this.publish(), this.delays.noAnswer);
    } else if (SERVER_TROUBLE.has(clientCode)) {
      retry(this.delays.serverTrouble);
    } else if (item) {
      streamServerFails(code ?? undefined, item, (isDropped) => {
        if (!isDropped) return retry(this.delays.refused);
        // The server already has a duplicate; anything else is lost, and the user has to know.
        if (code !== DUPLICATE) {
          if (result.message) notify('error', result.message);
          this.world.bus.trig(StreamEvents.onCmdRefused, item);
        }
        this.publisher?.stopSend();
        this.onPublished(item);
      });
    }
    this.world.bus.trig(StreamEvents.onCmdPublishFail, this.publisher?.currentCmd());
  }

  private receive(subscriptionId: string, data: unknown, type: string): void {
    if (!data || type.toUpperCase() === SHEET || !this.world.revision.isCorrect()) return;
    const commands = ([data].flat() as ReceivedCommand[]).filter(({ streamType }) => streamType !== SHEET);
    if (!subscriptionId || !commands.length) return;
    this.world.bus.trig(StreamEvents.onStreamMessageGet, { entryId: subscriptionId, commands });
    const isKnown = commands[0]!.id === CommandStorage.getLastCmdId(subscriptionId);
    this.onIncoming(subscriptionId, isKnown ? commands.slice(1) : commands, type);
  }

  private onGetFail({ clientCode, error }: HttpResult, retry: Retry): void {
    if (!error) return;
    if (clientCode) return retry(SERVER_TROUBLE.has(clientCode) ? this.delays.serverTrouble : this.delays.refused);
    if (this.world.isOnline()) retry(0);
    else this.world.bus.one(OnlineCheckEvents.online, () => retry(0));
  }

  /** Applies the unsent commands to the older collections. */
  echo(): void {
    const groups: Record<string, EchoedCommand[]> = {};
    for (const { entryId, data } of this.queue) {
      getOrCreate(groups, entryId, []).push({
        id: guid(),
        content: data,
        date: Date.now(),
        isOfflineCmd: true,
        index: -1,
      });
    }
    for (const [entryId, commands] of Object.entries(groups)) this.onEcho(entryId, commands, 'user');
  }

  /** Stored commands go first: they are older than those queued since the start. */
  restore(items: readonly StreamQueueItem[]): void {
    const known = new Set(this.queue.map(({ id }) => id));
    this.queue = [...items.filter(({ id }) => !known.has(id)), ...this.queue];
    this.publish();
  }

  private purge(): void {
    this.publisher?.stopSend();
    this.queue = [];
    this.storage?.save(this.queue);
    logger.log('the queue was purged');
  }
}

export const Stream = new StreamClass();
