import './base.css';

/** The few templates of `TemplateIndex` that are needed before the login. */
export const StartTemplates = import.meta.glob<string>(
  ['./{login,successLogin,overflow,notify}.html', './{login,confirm}/*.html'],
  { query: '?raw', import: 'default', eager: true },
);
