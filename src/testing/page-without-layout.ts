/** The tests' page lays nothing out: everything in it counts as near the screen, and no size is ever told. */
class EverythingNear {
  constructor(private readonly tell: (entries: readonly Partial<IntersectionObserverEntry>[]) => void) {}

  observe(target: Element): void {
    this.tell([{ target, isIntersecting: true, boundingClientRect: target.getBoundingClientRect() }]);
  }

  unobserve = (): void => undefined;
  disconnect = (): void => undefined;
}

class NoSizes {
  observe = (): void => undefined;
  unobserve = (): void => undefined;
  disconnect = (): void => undefined;
}

Object.assign(globalThis, { IntersectionObserver: EverythingNear, ResizeObserver: NoSizes });
