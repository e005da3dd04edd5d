import './base.css';
import './icons.css';

/** The markup of the older pages by file: "./panes/search-block.html". */
export const TemplateIndex = import.meta.glob<string>('./**/*.html', { query: '?raw', import: 'default', eager: true });

// The styles of each group of templates; later files may rely on the two above.
import.meta.glob('./**/*.css', { eager: true });
