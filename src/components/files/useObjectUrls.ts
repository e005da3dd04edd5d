import { useEffect, useState } from 'react';
import { FileUtils } from '~/kernel/device/files/FileUtils';

/** Returns the address under which the page can show a local file. Each holds memory until the file leaves `files`. */
export function useObjectUrls(files: readonly File[]): (file: File) => string {
  const [urls] = useState(() => new Map<File, string>());

  useEffect(() => {
    for (const [file, url] of urls) {
      if (files.includes(file)) continue;
      URL.revokeObjectURL(url);
      urls.delete(file);
    }
  });
  useEffect(
    () => () => {
      for (const url of urls.values()) URL.revokeObjectURL(url);
    },
    [urls],
  );
  return (file) => {
    const url = urls.get(file) ?? FileUtils.createObjectUrl(file);
    urls.set(file, url);
    return url;
  };
}
