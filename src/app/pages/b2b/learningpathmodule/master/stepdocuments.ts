import { inject, Service } from '@angular/core';
import { Downloads, Files } from '../../../../../device';
import { CommonService } from '../../../../common/common';
import type { Id } from '../../../../learning/courses/course';
import { packagePlace } from '../../../../learning/offline/packageplace';
import { filesIn } from '../../../../learning/offline/unpacked';

const FOLDER = 'downloadedpackeged/LearningpathDocuments';

export interface DocumentCopy {
  /** Below the app's own folder. */
  readonly paths: readonly string[];
  readonly isArchive: boolean;
  /** It has just been loaded. */
  readonly isNew: boolean;
}

/** Documents that belong to the steps of a path, as a phone keeps them. */
@Service()
export class StepDocuments {
  private readonly common = inject(CommonService);
  private readonly downloads = inject(Downloads);
  private readonly files = inject(Files);

  /**
   * The document, or what an archive holds. Loads it when it is opened for the first time, and rejects when that fails.
   * Undefined when there is no connection for it.
   */
  async take(address: string, id: Id): Promise<DocumentCopy | undefined> {
    const { fileName, url } = packagePlace(address, '', 0, 'other');
    // Different documents may have one name.
    const path = `${FOLDER}/${id}/${fileName}`;
    const folder = /\.zip$/i.test(fileName) ? path.slice(0, -'.zip'.length) : undefined;
    const kept = async () =>
      folder ? filesIn(this.files, folder) : (await this.files.exists(path)) ? [path] : [];
    const old = await kept();
    if (old.length) return { paths: old, isArchive: !!folder, isNew: false };
    if (!this.common.isOnLine()) return undefined;
    await this.downloads.download(url, path);
    if (folder) {
      const isWhole = await this.downloads.unzip(path, folder);
      await this.files.remove(path);
      if (!isWhole) throw new Error('The archive is damaged');
    }
    return { paths: await kept(), isArchive: !!folder, isNew: true };
  }
}
