import { AppConfig } from '~/kernel/config/AppConfig';
import { Templater } from './Templater';

/** Shows other templates where the organisation's configuration names them, as far as the templates have arrived. */
export function substituteTemplates(templater = Templater): void {
  const texts = Object.entries(AppConfig.scheme?.tpl ?? {}).flatMap(([name, other]) => {
    const text = templater.has(name) || templater.has(other) ? templater.getDefined(other) : undefined;
    return text === undefined ? [] : [[name, text]];
  });
  templater.setSubstitute(Object.fromEntries(texts) as Record<string, string>);
}
