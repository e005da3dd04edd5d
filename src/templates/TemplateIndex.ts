// First, so that the other style sheets override them.
import './base.css';
import './controls.css';

/** The markup of the older pages by file: "./panes/search-block.html". Comes with the pages behind the login. */
export const TemplateIndex = import.meta.glob<string>('./**/*.html', { query: '?raw', import: 'default', eager: true });

// The styles of each group of templates.
import.meta.glob('./**/*.css', { eager: true });
