/*
 * Turns the host's theme records, which name objects, into engine themes, which name figures. Each
 * call that names objects first builds an index from object ids to figures, then hands over copies
 * or sets colors, and returns a HoldOver that resolves once the result is drawn. Empty input
 * resolves at once without drawing.
 */
import { HoldOver } from '~/drawing-core/engine/HoldOver';
import type { CafmEngine } from '../engine/CafmEngine';
import type { CafmObjectClass } from '../objects/CafmObjectClass';
import type { ThemeOptions } from '../themes/ObjectTheme';
import type { CafmHost, ThemeOperations } from './CafmHost';
import { whenDrawn } from './whenDrawn';

/** Colors and hatches for the objects of the drawing. The records of the host are never changed. */
export function themeOperations({ helpers }: CafmHost, engine: CafmEngine): ThemeOperations {
  const { api } = engine;

  /** Returns a search for the figures of an object. Asking for each object alone would go through all figures again. */
  function indexObjects(): (id: string) => readonly CafmObjectClass[] {
    // Several figures may belong to one object, so each id leads to a list. Ids are compared as
    // text: 7 and "7" find the same figures.
    const byId = new Map<string, CafmObjectClass[]>();
    helpers.getAllObjects((figure) => {
      const id = String(figure.objectId());
      const known = byId.get(id);
      if (known) known.push(figure);
      else byId.set(id, [figure]);
    });
    // An unknown id gives an empty list, so flatMap simply skips it.
    return (id) => byId.get(String(id)) ?? [];
  }

  function setThemes(themes: readonly ThemeOptions[]): HoldOver {
    api.setThemeObjects(themes);
    return whenDrawn(engine);
  }

  return {
    ThemeObjects(...given) {
      const themes = helpers.convertToArray(given);
      if (!themes.length) return new HoldOver().resolve();
      const find = indexObjects();
      // The copy holds figure ids in place of object ids, so the host can pass its record again.
      return setThemes(
        themes.map((theme) => ({
          ...theme,
          objects: (theme.objects ?? []).flatMap(find).map((figure) => figure.getId()),
        })),
      );
    },

    ThemeObjectsProportional(...given) {
      const entries = helpers.convertToArray(given);
      if (!entries.length) return new HoldOver().resolve();
      const find = indexObjects();
      // Keyed by the record itself, not its content: the same record under two objects is one
      // theme, while two equal records without an _id become two.
      const keys = new Map<object, number | string>();
      // A plain record, because it lists whole numbers first: that is the order of the bands.
      const themes: Record<string, { options: ThemeOptions; objects: Set<string> }> = {};
      let number = 1;
      for (const { object, themes: own } of entries) {
        const [figure] = find(object);
        // Entries whose object is not drawn or whose themes are no list are skipped, and use up no
        // number.
        if (!figure || !Array.isArray(own)) continue;
        for (const options of own as (typeof entries)[number]['themes']) {
          // An own _id comes first, then the key the record got earlier, then a new number. With
          // records A, B and then A again, A is 1 and B is 2, and the repeated A stays 1.
          const key = options._id ?? keys.get(options) ?? number;
          keys.set(options, key);
          // Counts every record, repeated ones too, so numbers may have gaps but still rise in the
          // order of first use.
          number++;
          // A theme met before keeps its set and gains this figure. A new one starts with the
          // objects that its record lists already.
          const objects = themes[key]?.objects ?? new Set(options.objects);
          themes[key] = { options, objects: objects.add(figure.getId()) };
        }
      }
      // Takes off the earlier themes first, so that giving the same entries twice leaves the same
      // bands.
      api.removeThemesByObjects(entries.flatMap(({ object }) => find(object)).map((figure) => figure.getId()));
      return setThemes(Object.values(themes).map(({ options, objects }) => ({ ...options, objects: [...objects] })));
    },

    ClearThemes(objectIds) {
      api.removeThemesByObjects(helpers.getFiguresIdsFromObjIds(objectIds));
      return whenDrawn(engine);
    },

    ClearAllThemes() {
      api.removeThemesByObjects();
      return whenDrawn(engine);
    },

    SetBackgroundColor(...given) {
      const entries = helpers.convertToArray(given);
      if (!entries.length) return new HoldOver().resolve();
      const find = indexObjects();
      // All colors are set before the single draw that follows.
      for (const { color, objects } of entries) for (const figure of objects.flatMap(find)) figure.themeBgColor(color);
      return whenDrawn(engine);
    },
  };
}
