/*
 * Turns the app parameters into the settings of the photo page. Without parameters a fixed set
 * applies; otherwise each setting is read under its 'photodoc.' key, with a default where it is
 * missing. The three button counts decide both on the series and on whether the gallery is shown.
 */
import type { AppParameter } from '../../_model/app-parameter';
import { ImageSource } from '../../_services/image/image-source';
import { toText } from '../../_util/functions/values';

/** As the count of a series button it stands for the gallery. */
const GALLERY = 999;
const BUTTONS = [1, 2, 3];
const CAMERA: readonly ImageSource[] = [ImageSource.Camera];

export interface PhotoSeries {
  readonly amount: number;
  readonly sources: readonly ImageSource[];
}

export interface PhotoDocuSettings {
  readonly showGallery: boolean;
  readonly showFab: boolean;
  readonly planmarker: boolean;
  readonly showComment: boolean;
  readonly sourceFab: readonly ImageSource[];
  readonly series: readonly PhotoSeries[];
}

/** After a hard reset, until the next synchronisation. */
const WITHOUT_PARAMETERS: PhotoDocuSettings = {
  showGallery: true,
  showFab: false,
  planmarker: false,
  showComment: false,
  sourceFab: CAMERA,
  series: [1, 3, 5].map((amount) => ({ amount, sources: CAMERA })),
};

/** @param toSources reads a comma list */
export function readPhotoDocuSettings(
  parameters: AppParameter | undefined,
  toSources: (list: string | undefined) => readonly ImageSource[] | undefined,
): PhotoDocuSettings {
  if (!parameters) return WITHOUT_PARAMETERS;
  const isOn = (key: string, byDefault = false) =>
    parameters.getBooleanParameter(`photodoc.${key}`, byDefault);
  // A missing or empty parameter reaches toSources as undefined. If that yields no list, the
  // camera is the source.
  const sources = (key: string) => toSources(toText(parameters[`photodoc.${key}`]) || undefined) ?? CAMERA;
  // Kept as they come, since the comparison with GALLERY is strict: the number 999 matches, the
  // text '999' does not.
  const counts = BUTTONS.map((button) => parameters[`photodoc.numberofphotos.button${button}`]);
  return {
    showGallery: isOn('gallery.show', true) || counts.includes(GALLERY),
    showFab: isOn('fab.enabled'),
    planmarker: isOn('planmarker.enabled'),
    showComment: isOn('comment.enabled'),
    sourceFab: sources('fab.source'),
    series: counts.flatMap((count, index) => {
      // Text such as '2' becomes 2. 'many' becomes NaN, which fails the comparison below just as 0
      // does, so neither makes a series.
      const amount = count === GALLERY ? 0 : Number(toText(count));
      // The index is that of the count, not of the result. With counts of nothing, 3 and 5, the
      // series of 3 has index 1 and reads 'source.button2'.
      return amount > 0 ? [{ amount, sources: sources(`source.button${BUTTONS[index]}`) }] : [];
    }),
  };
}
