import { expect, test } from 'vitest';
import { dom } from '../../dom/dom';
import { project, setPlaces } from '../testPlaces.testing';
import { ProjectPathClass } from './ProjectPathClass';

const [template] = Object.values(
  import.meta.glob<string>('/src/templates/project/project-path.html', {
    query: '?raw',
    import: 'default',
    eager: true,
  }),
);

test('a name with markup in it stands in the path as it was typed', async () => {
  const site = project('site', undefined, { name: 'A &amp; <b>B</b>' });
  setPlaces({}, [site]);
  const content = dom.parse(`<div>${template}</div>`);
  const path = new ProjectPathClass();
  path.prepareContent(content);
  await path.updatePath(site);
  await expect.poll(() => content.find('.path-name').last().text()).toBe('A &amp; <b>B</b>');
});
