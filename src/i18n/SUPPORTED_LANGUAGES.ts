export const SUPPORTED_LANGUAGES = { RU: 'ru', EN: 'en' } as const;

export type Language = (typeof SUPPORTED_LANGUAGES)[keyof typeof SUPPORTED_LANGUAGES];
