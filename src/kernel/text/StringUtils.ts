type Text = string | null | undefined;

/** A "'" or "-" may join two parts of a word, as in "O'Brien". */
const WORDS = /[\wа-яё]+(?:['-][\wа-яё]+)*['-]?/gi;

const byte = (value: number) => (value & 0xff).toString(16).padStart(2, '0');

/** Initials and colours, as for avatars. */
export const StringUtils = {
  getFirstChar: (text: Text): Text => (text ? String.fromCodePoint(text.codePointAt(0)!) : text),

  /** "Jean-Luc Picard" gives "JP". */
  getFirstLetters: (text: Text): string => (text?.match(WORDS) ?? []).map((word) => word[0]).join(''),

  /** A colour that stays the same for the same text. */
  toColor(text: string): string {
    let hash = 0;
    for (let index = 0; index < text.length; index++) hash = (Math.imul(31, hash) + text.charCodeAt(index)) | 0;
    return `#${byte(hash)}${byte(hash >>> 8)}${byte(hash >>> 16)}`;
  },
};
