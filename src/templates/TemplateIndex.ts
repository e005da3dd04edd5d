import './base.css';

/** The markup of the older pages by file: "./panes/search-block.html". */
export const TemplateIndex = import.meta.glob<string>('./**/*.html', { query: '?raw', import: 'default', eager: true });

// The styles of each group of templates. Nobody needs the icons before the login.
import.meta.glob(['./**/*.css', '!./icons.css'], { eager: true });

export const loadIcons = (): Promise<unknown> => import('./icons.css');
