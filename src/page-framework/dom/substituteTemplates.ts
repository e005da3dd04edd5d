import { AppConfig } from '~/kernel/config/AppConfig';
import { UseConfig } from '~/kernel/config/UseConfig';
import { Templater } from './Templater';

/** Shows other templates where the organisation's configuration names them. */
export function substituteTemplates(useConfig: Pick<UseConfig, 'on'> = UseConfig, templater = Templater): void {
  useConfig.on(() => {
    const texts = Object.entries(AppConfig.scheme?.tpl ?? {}).flatMap(([name, other]) => {
      const text = templater.getDefined(other);
      return text === undefined ? [] : [[name, text]];
    });
    templater.setSubstitute(Object.fromEntries(texts) as Record<string, string>);
  });
}
