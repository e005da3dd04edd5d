import { AppConfig } from '~/kernel/config/AppConfig';
import type { OutsideEntry, OutsideFolder } from './OutsideFolder';
import type { OutsideSystem } from './OutsideSystem';
import { PdmRequestUtils } from './PdmRequestUtils';

interface PiloticeObject {
  fileId: string;
  objectName: string;
  objectId: string;
  extension?: string | null;
  size?: number;
  childrenCount?: number;
}

const PATH = ['pdm', 'pilotice'];
/** Marks an object without a file, which is a folder. */
const NO_FILE = '00000000-0000-0000-0000-000000000000';

const readLevel = async (...id: string[]): Promise<OutsideEntry[]> =>
  (await PdmRequestUtils.post<PiloticeObject[]>([...PATH, ...id], {})).map(toEntry);

function toEntry({ fileId, objectId, objectName: name, extension, size, childrenCount }: PiloticeObject) {
  if (fileId === NO_FILE) {
    const open: OutsideFolder = {
      wayBack: name,
      read: () => (childrenCount === 0 ? Promise.resolve([]) : readLevel(objectId)),
    };
    return { id: objectId, name, open };
  }
  const type = (extension ?? '').replace(/^[^.]*\./, '').toUpperCase();
  const addTo = (parentId: string) =>
    PdmRequestUtils.makePlan([...PATH, 'upload'], { id: fileId, parentId, name, extension: `.${type}`, size });
  return { id: fileId, name, extension: type, addTo };
}

export const Pilotice: OutsideSystem = {
  id: 'pilotice',
  isOn: () => AppConfig.features.pilotice === true,
  top: () => ({ read: () => readLevel() }),
};
