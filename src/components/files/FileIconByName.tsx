import type { SvgIconProps } from '@mui/material/SvgIcon';
import { FileUtils } from '~/kernel/device/files/FileUtils';
import { ExcelFileIcon, FileIcon, PdfIcon, WordFileIcon } from '../icons/icons';

const ICONS: Readonly<Record<string, typeof FileIcon>> = {
  doc: WordFileIcon,
  docx: WordFileIcon,
  xls: ExcelFileIcon,
  xlsx: ExcelFileIcon,
  pdf: PdfIcon,
};

export function FileIconByName({ name, ...icon }: SvgIconProps & { name: string }) {
  const Icon = ICONS[FileUtils.getExtension(name)] ?? FileIcon;
  return <Icon {...icon} />;
}
