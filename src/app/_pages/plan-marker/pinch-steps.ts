/** Turns the distance of two fingers into steps of the zoom. */
export class PinchSteps {
  private level = 0;

  /** @param start the distance of the fingers when they touch the screen, in pixels like the one between two steps */
  constructor(
    private readonly start: number,
    private readonly distancePerStep: number,
  ) {}

  /** Gives 1 for a step in, -1 for one out, 0 for none. */
  moveTo(distance: number): number {
    const level = Math.round((distance - this.start) / this.distancePerStep);
    const step = Math.sign(level - this.level);
    this.level = level;
    return step;
  }
}
