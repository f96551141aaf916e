interface Place {
  /** Degrees. */
  latitude: number;
  longitude: number;
}

const METRES_PER_DEGREE = 111_195;

/** Along a straight line on a flat map: right for the few kilometres that somebody moves between two fixes. */
export function distanceInMetres(from: Place, to: Place): number {
  const shrinkage = Math.cos((from.latitude * Math.PI) / 180);
  return (
    METRES_PER_DEGREE * Math.hypot(to.latitude - from.latitude, (to.longitude - from.longitude) * shrinkage)
  );
}
