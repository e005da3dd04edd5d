import { createElement, type ReactNode, useEffect, useState } from 'react';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import { sections } from './sections';

const KEY = 'section';

/** The section that the address names, once it is loaded. */
export function useSection(): ReactNode {
  const [name = '', setName] = useState(() => RouteCommander.getKey(KEY));
  const [shown, setShown] = useState<{ name: string; section: ReactNode }>();

  useEffect(() => {
    const commander = new RouteCommander({
      pageId: 'gallery',
      key: KEY,
      onSets: setName,
      onChanged: setName,
      onRemoved: () => setName(undefined),
    });
    return () => commander.destroy();
  }, []);
  useEffect(() => {
    void sections[name]?.load().then((Section) => setShown({ name, section: createElement(Section) }));
  }, [name]);

  return shown?.name === name ? shown.section : undefined;
}
