export interface Fault {
  /**
   * "/nrs/task", "PATCH /nrs/task" or with "*" for any text; the query counts only where the pattern has a "?".
   * "CONVERT /plan" is the end of a plan's conversion, which can be held.
   */
  match: string;
  /** Limits the fault to the `nth` matching request, or to the range `from`..`to`. By default it hits all. */
  nth?: number;
  from?: number;
  to?: number;
  /** Delays the answer by this many milliseconds. The request is carried out at once. */
  delay?: number;
  /** Refuses with this result code, in the form of the server that was asked. */
  refuse?: number;
  /** Answers this in place of the server; a text as it is, anything else as JSON. */
  status?: number;
  body?: unknown;
  /** Breaks the connection: true before anything is done, "answer" after the work is done and the headers are sent. */
  drop?: true | 'answer';
  /** Keeps the answer back until a later request of the same pattern has been answered. */
  hold?: true;
  /** Cuts all websockets of the space. */
  closeSockets?: true;
}

export interface LoggedRequest {
  method: string;
  path: string;
  query: Record<string, string[]>;
  headers: Record<string, string>;
  body?: unknown;
  status?: number;
}

interface Rule extends Fault {
  seen: number;
  held: (() => void)[];
}

const KEPT_REQUESTS = 2000;

/** The faults that are set for a space, and its log of requests. */
export class Faults {
  readonly requests: LoggedRequest[] = [];
  private rules: Rule[] = [];

  add(faults: Fault[]): void {
    this.rules.push(...faults.map((fault) => ({ ...fault, seen: 0, held: [] })));
  }

  clear(): void {
    for (const rule of this.rules) release(rule);
    this.rules = [];
    this.requests.length = 0;
  }

  log(request: LoggedRequest): void {
    this.requests.push(request);
    if (this.requests.length > KEPT_REQUESTS) this.requests.shift();
  }

  /** Counts the request in every matching rule, and returns the first rule that applies to it. */
  take(method: string, address: string): Rule | undefined {
    const matching = this.rules.filter(({ match }) => matches(match, method, address));
    for (const rule of matching) rule.seen++;
    return matching.find(({ seen, nth, from = 1, to = Infinity }) => (nth ? seen === nth : seen >= from && seen <= to));
  }

  /** Waits if `fault` holds this answer back. Otherwise releases the held answers of the same pattern. */
  async awaitTurn(fault: Rule | undefined, method: string, address: string): Promise<void> {
    if (fault?.hold) return new Promise((resolve) => fault.held.push(resolve));
    for (const rule of this.rules) if (matches(rule.match, method, address)) release(rule);
  }
}

function release({ held }: Rule): void {
  for (const letGo of held.splice(0)) letGo();
}

function matches(pattern: string, method: string, address: string): boolean {
  const [, wantedMethod, path] = /^(?:([A-Z]+) )?(.*)$/s.exec(pattern)!;
  if (wantedMethod && wantedMethod !== method) return false;
  const literal = path!.split('*').map((text) => text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&'));
  return new RegExp(`^${literal.join('.*')}$`).test(path!.includes('?') ? address : address.split('?')[0]!);
}
