/** Does what can wait after the next picture, one step between two pictures, so that a tap never waits for all of it. */
export class IdleSteps {
  private frame = 0;
  private timer: ReturnType<typeof setTimeout> | undefined;

  /** @param step Tells whether there is more to do. */
  constructor(private readonly step: () => boolean) {}

  restart(): void {
    this.stop();
    this.frame = requestAnimationFrame(() => {
      // The picture comes after this.
      this.timer = setTimeout(() => {
        if (this.step()) this.restart();
      });
    });
  }

  stop(): void {
    cancelAnimationFrame(this.frame);
    clearTimeout(this.timer);
  }
}
