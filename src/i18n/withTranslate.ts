import { type ComponentType, createElement, type FunctionComponent } from 'react';
import { translate } from './translate';

export interface WithTranslate {
  translate: typeof translate.getTranslate;
}

/** Hands the older service's look-up to a component, unless the caller gives one. */
export function withTranslate<Props extends WithTranslate>(
  component: ComponentType<Props>,
): FunctionComponent<Omit<Props, 'translate'> & Partial<WithTranslate>> {
  return (props) => createElement(component, { translate: translate.getTranslate, ...props } as Props);
}
