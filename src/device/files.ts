/** The app's own folder on the device. Paths are relative, their parts divided by "/". */
export abstract class Files {
  /** The text, or undefined when there is no such file. */
  abstract read(path: string): Promise<string | undefined>;
  /**
   * Replaces the whole file and makes missing folders. Rejects when the device did not keep it. The old file stays until
   * the new one is whole: the app may end in between.
   */
  abstract write(path: string, content: string | Uint8Array): Promise<void>;
  /** Names directly inside the folder; an absent folder holds none. */
  abstract list(folder: string): Promise<readonly string[]>;
  abstract exists(path: string): Promise<boolean>;
  /** Removes a file, or a folder with all it holds. An absent one is no failure. */
  abstract remove(path: string): Promise<void>;
  /** The address under which a page of the app can load the file. */
  abstract address(path: string): string;
}

export type DownloadProgress = { readonly loaded: number; readonly total: number | undefined };

export abstract class Downloads {
  /**
   * Saves what the address gives under the path. Rejects when the transfer or the saving fails, or a web page comes in
   * place of a file, as networks send it that ask for a sign-in first; then no part of it is left. Any number may run side
   * by side.
   */
  abstract download(url: string, path: string, progress?: (now: DownloadProgress) => void): Promise<void>;
  /**
   * Unpacks a zip of the app's folder into a folder of it, without holding more than a part of it in memory. False when
   * the package is damaged or holds a name that leads out of the folder; rejects when the device did not keep the files.
   * Either way nothing of it remains.
   */
  abstract unzip(path: string, folder: string): Promise<boolean>;
  /**
   * Saves what the address gives where learners find it without the app, and says where: "/Download/guide.pdf". Rejects
   * when the transfer or the saving fails.
   */
  abstract handOut(url: string): Promise<string>;
}

/** Shows a file of the device in whatever the learner has for it. Rejects when nothing opens it. */
export abstract class FileOpener {
  abstract open(path: string, mime?: string): Promise<void>;
}
