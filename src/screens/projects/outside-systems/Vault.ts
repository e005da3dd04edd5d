import { AppConfig } from '~/kernel/config/AppConfig';
import type { OutsideEntry } from './OutsideFolder';
import type { OutsideSystem } from './OutsideSystem';
import { PdmRequestUtils } from './PdmRequestUtils';

interface VaultObject {
  id: string;
  name: string;
  type: string;
  extension?: string | null;
}

const PATH = ['pdm', 'vault'];

const readLevel = async (...id: string[]): Promise<OutsideEntry[]> =>
  (await PdmRequestUtils.post<VaultObject[]>([...PATH, ...id], {})).map(toEntry);

function toEntry({ id, name, type, extension }: VaultObject): OutsideEntry {
  if (type === 'folder') return { id, name, open: { wayBack: name, read: () => readLevel(id) } };
  const addTo = (parentId: string) =>
    PdmRequestUtils.makePlan([...PATH, 'upload'], { fileId: id, parentId, fileName: name });
  return { id, name, extension, addTo };
}

export const Vault: OutsideSystem = {
  id: 'vault',
  isOn: () => AppConfig.features.vault === true,
  top: () => ({ read: () => readLevel() }),
};
