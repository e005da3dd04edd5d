import { AppConfig } from '~/kernel/config/AppConfig';
import { Templater } from './Templater';

/** Applies the template replacements of the organisation's configuration. Skips templates that are not loaded yet. */
export function substituteTemplates(templater = Templater): void {
  const texts = Object.entries(AppConfig.scheme?.tpl ?? {}).flatMap(([name, other]) => {
    const text = templater.has(name) || templater.has(other) ? templater.getDefined(other) : undefined;
    return text === undefined ? [] : [[name, text]];
  });
  templater.setSubstitute(Object.fromEntries(texts) as Record<string, string>);
}
