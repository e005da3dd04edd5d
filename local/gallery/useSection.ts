import { createElement, type ReactNode, useEffect, useState } from 'react';
import { sections } from './sections';
import { useRouteKey } from './useRouteKey';

/** The section that the address names, once it is loaded. */
export function useSection(): ReactNode {
  const name = useRouteKey('section') ?? '';
  const [shown, setShown] = useState<{ name: string; section: ReactNode }>();

  useEffect(() => {
    void sections[name]?.load().then((Section) => setShown({ name, section: createElement(Section) }));
  }, [name]);

  return shown?.name === name ? shown.section : undefined;
}
