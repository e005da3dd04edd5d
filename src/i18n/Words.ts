/** One text in both languages. A missing language does not compile. */
export type Text = readonly [ru: string, en: string];

/** Texts under their names; the names from the root down, joined by ".", are the key of a text. */
export interface Words {
  readonly [name: string]: Text | Words;
}

/**
 * A text of a newer screen. One that follows a count is a list of its forms: for 1, 2 and 5 in Russian, for 1 and 2 in
 * English.
 */
export type ScreenText = readonly [
  ru: string | readonly [one: string, few: string, many: string],
  en: string | readonly [one: string, other: string],
];

export interface ScreenWords {
  readonly [name: string]: ScreenText | ScreenWords;
}

/** Every key of a tree of words: the names from the root down to a text, joined by ".". */
export type KeyOf<Tree> = {
  [Name in keyof Tree & string]: Tree[Name] extends readonly unknown[] ? Name : `${Name}.${KeyOf<Tree[Name]>}`;
}[keyof Tree & string];
