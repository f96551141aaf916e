import { inject, linkedSignal, type Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import type { ExtFile } from '../../_model/ext-file';
import { ExtFilesService } from './ext-files.service';

/**
 * The files that a screen shows, with their download states of now. The list stays as it was handed in: a file that the server
 * has withdrawn meanwhile keeps its last state.
 */
export function followExtFiles(shown: Signal<readonly ExtFile[]>): Signal<readonly ExtFile[]> {
  const extFiles = inject(ExtFilesService);
  const stored = toSignal(extFiles.extFiles$);
  const followed = linkedSignal<{ files: readonly ExtFile[]; stored: unknown }, readonly ExtFile[]>({
    source: () => ({ files: shown(), stored: stored() }),
    computation: ({ files }, previous) =>
      (previous?.source.files === files ? previous.value : files).map(
        (file) => extFiles.getExtFileById(file.id) ?? file,
      ),
  });
  return followed.asReadonly();
}
