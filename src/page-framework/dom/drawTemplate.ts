import { dom, type Elements } from './dom';
import { type TemplateArguments, Templater } from './Templater';

/** Makes the elements of a template, in the user's language. */
export const drawTemplate = (name: string, args?: TemplateArguments): Elements =>
  dom.parse(Templater.translate(Templater.get(name, args) ?? ''));
