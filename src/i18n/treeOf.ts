import type { WordTree } from '~/kernel/text/WordTree';
import type { Language } from './SUPPORTED_LANGUAGES';
import type { ScreenText, ScreenWords } from './Words';

const COLUMN = { ru: 0, en: 1 } as const;
/** The key suffixes under which i18next looks up each plural form. Russian fractions ("_other") use the second form. */
const FORM_ENDINGS = { ru: [['_one'], ['_few', '_other'], ['_many']], en: [['_one'], ['_other']] } as const;

const isText = (content: ScreenText | ScreenWords): content is ScreenText => Array.isArray(content);

function entriesOf(name: string, text: ScreenText[number], language: Language): [string, string][] {
  if (typeof text === 'string') return [[name, text]];
  return FORM_ENDINGS[language].flatMap((endings, form) =>
    endings.map((ending): [string, string] => [name + ending, text[form]!]),
  );
}

export function treeOf(words: ScreenWords, language: Language): WordTree {
  return Object.fromEntries(
    Object.entries(words).flatMap(([name, content]): [string, string | WordTree][] =>
      isText(content) ? entriesOf(name, content[COLUMN[language]], language) : [[name, treeOf(content, language)]],
    ),
  );
}
