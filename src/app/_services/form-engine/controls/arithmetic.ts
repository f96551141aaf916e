const TOKEN = /\s*(\d+\.?\d*(?:e[+-]?\d+)?|\.\d+(?:e[+-]?\d+)?|[-+*/()])\s*/iy;

/**
 * The value of an expression of decimal numbers, + - * / and parentheses. Formulas hold what a user typed, so no script
 * engine ever sees them.
 * @throws when the text is no such expression, or its value no finite number
 */
export function evaluateArithmetic(text: string): number {
  const tokens = tokenize(text);
  const value = new Expression(tokens).evaluate();
  if (!Number.isFinite(value)) throw new Error(`"${text}" has no finite value`);
  return value;
}

function tokenize(text: string): string[] {
  const tokens: string[] = [];
  TOKEN.lastIndex = 0;
  while (TOKEN.lastIndex < text.length) {
    const start = TOKEN.lastIndex;
    const [, token] = TOKEN.exec(text) ?? [];
    if (token === undefined) throw new Error(`"${text}" cannot be calculated from "${text.slice(start)}" on`);
    tokens.push(token);
  }
  return tokens;
}

class Expression {
  private position = 0;

  constructor(private readonly tokens: readonly string[]) {}

  evaluate(): number {
    const value = this.sum();
    if (this.position < this.tokens.length)
      throw new Error(`"${this.tokens[this.position]}" is out of place`);
    return value;
  }

  private sum(): number {
    let value = this.product();
    for (;;) {
      if (this.take('+')) value += this.product();
      else if (this.take('-')) value -= this.product();
      else return value;
    }
  }

  private product(): number {
    let value = this.factor();
    for (;;) {
      if (this.take('*')) value *= this.factor();
      else if (this.take('/')) value /= this.factor();
      else return value;
    }
  }

  private factor(): number {
    if (this.take('-')) return -this.factor();
    if (this.take('+')) return this.factor();
    if (this.take('(')) {
      const value = this.sum();
      if (!this.take(')')) throw new Error('A parenthesis is not closed');
      return value;
    }
    const number = Number(this.tokens[this.position++]);
    if (Number.isNaN(number)) throw new Error('A number is missing');
    return number;
  }

  private take(token: string): boolean {
    const isNext = this.tokens[this.position] === token;
    if (isNext) this.position++;
    return isNext;
  }
}
