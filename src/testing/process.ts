/** An app whose every step outside its own memory may be its last: before it happens, or before its result arrives. */
export class Process {
  /** Runs at each step. */
  onStep = (): void => undefined;
  private steps = 0;

  constructor(private stepsToLive = Infinity) {}

  get isKilled(): boolean {
    return this.steps > this.stepsToLive;
  }

  kill(): void {
    this.stepsToLive = -1;
  }

  killAfter(steps: number): void {
    this.stepsToLive = this.steps + steps;
  }

  /** All operations of `target` are such steps. */
  gate<T extends object>(target: T): T {
    return new Proxy(target, {
      get: (_, name) => {
        const member: unknown = Reflect.get(target, name);
        if (typeof member !== 'function') return member;
        return async (...values: unknown[]) => {
          await this.step();
          const result: unknown = await Reflect.apply(member, target, values);
          await this.step();
          return result;
        };
      },
    });
  }

  private step(): Promise<void> | undefined {
    this.steps++;
    this.onStep();
    return this.isKilled ? new Promise(() => {}) : undefined;
  }
}
