import { isObject } from './request-body.ts';
import { json, text, type Reply } from './reply.ts';

/**
 * How an endpoint misbehaves. Rules of one endpoint apply one after the other, each `times` times; a rule
 * without `times` stays until the reset. A rule that asks for nothing lets its requests pass.
 */
export interface Rule {
  readonly times?: number;
  /** Milliseconds before the request is processed. */
  readonly delay?: number;
  /** Outside 200 to 299 the request is refused, not processed. */
  readonly status?: number;
  /** Sent in place of the usual reply. */
  readonly body?: unknown;
  /** Like `body`, but as it stands: for replies that are no JSON. */
  readonly text?: string;
  /** Cuts the connection: before the request is processed, or afterwards in place of the reply. */
  readonly drop?: 'request' | 'reply';
  /** Like `drop`, but leaves the connection open without a word. */
  readonly hang?: 'request' | 'reply';
}

const RULE_MEMBERS: readonly string[] = [
  'times',
  'delay',
  'status',
  'body',
  'text',
  'drop',
  'hang',
] satisfies (keyof Rule)[];

/** A rule that came as JSON; a misspelt one would quietly do nothing. */
export function readRule(value: unknown): Rule {
  if (!isObject(value)) throw new Error('A rule is an object, such as {"status": 500, "times": 1}');
  const unknown = Object.keys(value).find((member) => !RULE_MEMBERS.includes(member));
  if (unknown) throw new Error(`A rule has no "${unknown}", only: ${RULE_MEMBERS.join(', ')}`);
  return value;
}

/** Refuses a refresh token as an identity server does: the user has to sign in again. */
export const INVALID_GRANT: Rule = { status: 400, body: { error: 'invalid_grant' } };

/** The name under which a rule holds for every endpoint that has none of its own. */
export const EVERY_ENDPOINT = '*';

export class Switches {
  private readonly rules = new Map<string, { rule: Rule; left: number }[]>();

  /** Replaces the rules of an endpoint; without rules it behaves again. */
  set(endpoint: string, ...rules: readonly Rule[]): void {
    this.rules.set(
      endpoint,
      rules.map((rule) => ({ rule, left: rule.times ?? Infinity })),
    );
  }

  reset(): void {
    this.rules.clear();
  }

  /** The rule for a request that has just come in, which counts as one of its times. */
  take(endpoint: string): Rule {
    const queue = [endpoint, EVERY_ENDPOINT]
      .map((name) => this.rules.get(name))
      .find((rules) => rules?.length);
    const [current] = queue ?? [];
    if (!queue || !current) return {};
    current.left -= 1;
    if (current.left <= 0) queue.shift();
    return current.rule;
  }

  list(): Record<string, Rule[]> {
    return Object.fromEntries(
      [...this.rules].map(([endpoint, queue]) => [
        endpoint,
        queue.map(({ rule, left }) => (left === Infinity ? rule : { ...rule, times: left })),
      ]),
    );
  }
}

export function refuses({ status = 200 }: Pick<Rule, 'status'>): boolean {
  return status < 200 || status > 299;
}

/** The reply that a rule asks for; the usual one where it asks for none or where that is a refusal. */
export function replyOf(rule: Rule, usual?: Reply): Reply {
  if (usual && refuses(usual)) return usual;
  const status = rule.status ?? usual?.status ?? 200;
  if (rule.text !== undefined) return text(rule.text, status);
  if (rule.body !== undefined || !usual) return json(rule.body ?? {}, status);
  return { ...usual, status };
}
