import { type ComponentType, createElement, type FunctionComponent } from 'react';
import { translate } from './translate';

export interface WithTranslate {
  translate: typeof translate.getTranslate;
}

/** Passes `translate.getTranslate` to a component as the prop `translate`, unless the caller passes its own. */
export function withTranslate<Props extends WithTranslate>(
  component: ComponentType<Props>,
): FunctionComponent<Omit<Props, 'translate'> & Partial<WithTranslate>> {
  return (props) => createElement(component, { translate: translate.getTranslate, ...props } as Props);
}
