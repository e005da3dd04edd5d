import { makeLogger } from '~/kernel/base/makeLogger';
import type { ArchiveRequest } from '../store/pulls/DataProcessor';

const logger = makeLogger('archive-request-register');

function textOf({ id, type, parentId, parentType, allDescendants }: ArchiveRequest): string | undefined {
  if (type && id) return `${type}-${id}`;
  if (!parentId || !parentType) return type;
  return `parent-${parentType}-${parentId}-${allDescendants ? 'descendants' : 'children'}-${type ?? 'all'}`;
}

/** Remembers the archive requests that succeeded, so that each is sent only once. */
export class ArchiveRequestRegister {
  private readonly answered = new Set<string | undefined>();

  /** A request for a whole kind covers every other request for that kind. */
  wasRequested(query: ArchiveRequest): boolean {
    return Boolean(query.type) && (this.answered.has(query.type) || this.answered.has(textOf(query)));
  }

  addRequest(query: ArchiveRequest): void {
    const text = textOf(query);
    if (!text) return logger.error(`bad request (params=${JSON.stringify(query)})`);
    logger.log(`registering request ${text}`);
    this.answered.add(text);
  }

  clear(): void {
    this.answered.clear();
  }
}
