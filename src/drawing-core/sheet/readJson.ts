/** Parsed within some 3 ms. */
const PIECE_LENGTH = 250_000;

const [QUOTE, COMMA, BACKSLASH] = [34, 44, 92];
const [OPEN_LIST, CLOSE_LIST, OPEN_RECORD, CLOSE_RECORD] = [91, 93, 123, 125];
const SPACE = 32;

function closingQuote(text: string, at: number): number {
  for (;;) {
    at = text.indexOf('"', at + 1);
    if (at < 0) throw new SyntaxError('Unexpected end of JSON input');
    let slashes = 0;
    while (text.charCodeAt(at - 1 - slashes) === BACKSLASH) slashes++;
    if (slashes % 2 === 0) return at;
  }
}

/** Where the member that begins here ends: at its comma or at the end of the list. -1 when that is beyond the limit. */
function endOfMember(text: string, at: number, limit: number): number {
  let depth = 0;
  for (; at < limit; at++) {
    const code = text.charCodeAt(at);
    if (code === QUOTE) at = closingQuote(text, at);
    else if (code === OPEN_LIST || code === OPEN_RECORD) depth++;
    else if (code === CLOSE_LIST || code === CLOSE_RECORD) {
      if (!depth--) return at;
    } else if (code === COMMA && !depth) return at;
    else if (at >= text.length) throw new SyntaxError('Unexpected end of JSON input');
  }
  return -1;
}

/** `JSON.parse` for long texts, which may be paused at each `yield`. */
export function* readJson(text: string, pieceLength = PIECE_LENGTH): Generator<void, unknown> {
  let at = 0;
  const unexpected = (place: number) => new SyntaxError(`Unexpected ${text[place]} in JSON at position ${place}`);
  const skipSpace = () => {
    while (at < text.length && text.charCodeAt(at) <= SPACE) at++;
  };

  /** Parses members together as long as they are short, and steps into those that are longer than a piece. */
  function* readMembers(): Generator<void, unknown> {
    const open = text[at]!;
    const list: unknown[] | undefined = open === '[' ? [] : undefined;
    const record: Record<string, unknown> = {};
    const close = list ? ']' : '}';
    at++;
    skipSpace();
    if (text[at] === close) {
      at++;
      return list ?? record;
    }
    let from = at;
    const parse = (to: number) => {
      const piece = text.slice(from, to);
      // Nothing between two commas would pass for an empty list.
      if (!piece.trim()) throw unexpected(to);
      const members = JSON.parse(open + piece + close) as unknown[];
      if (list) for (const member of members) list.push(member);
      else Object.assign(record, members);
    };
    for (;;) {
      const end = endOfMember(text, at, from + pieceLength);
      if (text[end] === ',') at = end + 1;
      else if (end >= 0) {
        if (text[end] !== close) throw unexpected(end);
        parse(end);
        at = end + 1;
        return list ?? record;
      } else if (at > from) {
        parse(at - 1);
        from = at;
        yield;
      } else {
        const key = list ? '' : readKey();
        const value = yield* readValue();
        if (list) list.push(value);
        else record[key] = value;
        skipSpace();
        if (text[at] === close) {
          at++;
          return list ?? record;
        }
        if (text[at] !== ',') throw unexpected(at);
        from = ++at;
      }
    }
  }

  function readKey(): string {
    skipSpace();
    const end = closingQuote(text, at) + 1;
    const key = JSON.parse(text.slice(at, end)) as string;
    at = end;
    skipSpace();
    if (text[at++] !== ':') throw unexpected(at - 1);
    return key;
  }

  function* readValue(): Generator<void, unknown> {
    skipSpace();
    if (text[at] === '[' || text[at] === '{') return yield* readMembers();
    const from = at;
    at = endOfMember(text, at, Infinity);
    return JSON.parse(text.slice(from, at));
  }

  skipSpace();
  if (text.length <= pieceLength || !['[', '{'].includes(text[at]!)) return JSON.parse(text);
  const value = yield* readMembers();
  skipSpace();
  if (at < text.length) throw unexpected(at);
  return value;
}
