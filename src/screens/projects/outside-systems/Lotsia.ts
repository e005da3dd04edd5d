import { AppConfig } from '~/kernel/config/AppConfig';
import { SearchValueParser } from '~/kernel/text/SearchValueParser';
import { translate } from '~/i18n/translate';
import type { OutsideEntry, OutsideFolder } from './OutsideFolder';
import type { OutsideSystem } from './OutsideSystem';
import { PdmRequestUtils } from './PdmRequestUtils';

interface Named {
  id: string;
  name: string;
}

interface LotsiaNode extends Named {
  childObjects?: Named[];
  documents?: { name: string; fileExtension?: string | null; lotsiaDocumentVersion: { id: string; label: string } }[];
}

const PATH = ['pdm', 'lotsia'];
const SEARCH_KEYS = ['gip', 'name', 'customer', 'code', 'executor', 'contract'] as const;

const labelOf = (key: string) => translate.getTranslate(`lotsia.search.${key}`).toLowerCase();

/** "Customer: A. Code: 7" asks for both; a text without these labels is searched everywhere. */
export function parseSearch(text: string): Record<string, string> {
  const keys = new Map<string, string>(SEARCH_KEYS.map((key) => [labelOf(key), key]));
  const { parsedValue } = SearchValueParser(text, Object.fromEntries(keys));
  const named = Object.entries(parsedValue).map(([label, value]) => [keys.get(label) ?? 'text', value] as const);
  return Object.fromEntries(named.filter(([, value]) => value));
}

/** A branch office, and what stands in it. */
function openFilial(filialCode: string): OutsideFolder {
  /** A project that a search has found is opened as its documentation. */
  const open = (documentId: string | null, isDocumentation: boolean, wayBack: string): OutsideFolder => ({
    wayBack,
    search,
    async read() {
      const nodes = await PdmRequestUtils.post<LotsiaNode[]>(PATH, { filialCode, documentId, isDocumentation });
      const [node, ...others] = nodes;
      if (!node || others.length) return nodes.map(toFolder);
      return [...(node.childObjects ?? []).map(toFolder), ...(node.documents ?? []).map(toDocument)];
    },
  });

  const toFolder = ({ id, name }: Named): OutsideEntry => ({ id, name, open: open(id, false, name) });

  const toDocument = (document: NonNullable<LotsiaNode['documents']>[number]): OutsideEntry => {
    const { id, label } = document.lotsiaDocumentVersion;
    return {
      id,
      name: `${document.name} ${translate.getTranslate('lotsia.version')}: ${label}`,
      extension: document.fileExtension?.toUpperCase() || 'FILE',
      addTo: (parentId) => PdmRequestUtils.makePlan([...PATH, 'upload'], { filialCode, documentId: id, parentId }),
    };
  };

  const search = (text: string): OutsideFolder => ({
    isSearch: true,
    search,
    async read() {
      const query = { ...parseSearch(text), isProject: true, filialCode };
      const projects = await PdmRequestUtils.get<Named[]>([...PATH, 'search'], query);
      return projects.map(({ id, name }) => ({ id, name, open: open(id, true, name) }));
    },
  });

  return open(null, false, translate.getTranslate('lotsia.filials'));
}

export const Lotsia: OutsideSystem = {
  id: 'lotsia',
  isOn: () => AppConfig.features.lotsia === true,
  top: () => ({
    async read() {
      const filials = await PdmRequestUtils.get<{ name: string; code: string }[]>([...PATH, 'filials']);
      return filials.map(({ name, code }) => ({ id: code, name, open: openFilial(code) }));
    },
  }),
};
