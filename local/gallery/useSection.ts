import { createElement, type ReactNode, useEffect, useState } from 'react';
import { sections } from './sections';

const ADDRESS = /^#\/?gallery\/([\w-]+)/;

const readName = () => ADDRESS.exec(location.hash)?.[1] ?? '';

/** The section that the address names, once it is loaded. */
export function useSection(): ReactNode {
  const [name, setName] = useState(readName);
  const [shown, setShown] = useState<{ name: string; section: ReactNode }>();

  useEffect(() => {
    const follow = () => setName(readName());
    addEventListener('hashchange', follow);
    return () => removeEventListener('hashchange', follow);
  }, []);
  useEffect(() => {
    void sections[name]?.load().then((Section) => setShown({ name, section: createElement(Section) }));
  }, [name]);

  return shown?.name === name ? shown.section : undefined;
}
