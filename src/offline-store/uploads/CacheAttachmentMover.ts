import { Broadcast } from '~/kernel/base/Broadcast';
import { makeLogger } from '~/kernel/base/makeLogger';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import { AttachmentEvents } from '~/vocabulary/events/entities/AttachmentEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { CacheAttachments } from './CacheAttachments';

interface SentFile {
  path: string;
  /** The address that the attachment had before this file replaced another. */
  formerAddress?: string;
}

const logger = makeLogger('attachment-mover');

const real = {
  bus: Broadcast,
  cache: CacheAttachments as Pick<typeof CacheAttachments, 'forget' | 'take'>,
  readAddress: async (id: string): Promise<string | undefined> => {
    await awaitStartContexts();
    return (await DomainContextProvider.queryByType(ObjectType.ATTACHMENT).getById(id))?.urlToFile;
  },
};

/**
 * Turns the copy of a sent file into the cached copy of its attachment, which then opens without a download. The
 * server's answer does not say where it keeps the file, and its event may come before or after that answer.
 */
export class CacheAttachmentMoverClass {
  private readonly parts: typeof real;
  private readonly sent = new Map<string, SentFile>();

  constructor(parts: Partial<typeof real> = {}) {
    this.parts = { ...real, ...parts };
  }

  install(): void {
    const { onCreated, onUpdated } = AttachmentEvents;
    this.parts.bus.on([onCreated, onUpdated], ({ id }) => void this.place(id, true));
  }

  savePath(attachmentId: string, path: string, formerAddress?: string): void {
    this.sent.set(attachmentId, { path, formerAddress });
    // The copy under the former address shows the picture that has just been replaced.
    if (formerAddress) this.parts.cache.forget(formerAddress);
    void this.place(attachmentId, false);
  }

  private async place(id: string, isNews: boolean): Promise<void> {
    const file = this.sent.get(id);
    if (!file) return;
    try {
      const address = await this.parts.readAddress(id);
      // Without news, the attachment may still carry the address of the replaced file.
      if (!address || (!isNews && address === file.formerAddress) || this.sent.get(id) !== file) return;
      this.sent.delete(id);
      await this.parts.cache.take(file.path, address);
    } catch (failure) {
      logger.warn('the address of a sent file could not be read', failure);
    }
  }
}

export const CacheAttachmentMover = new CacheAttachmentMoverClass();
