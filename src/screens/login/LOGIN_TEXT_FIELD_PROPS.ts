/** What the text fields of all panes have in common. */
export const LOGIN_TEXT_FIELD_PROPS = { fullWidth: true, variant: 'outlined' } as const;
