/** The goods in the vehicle. */
export abstract class StockService {
  /** In kilograms. */
  abstract getCorrectionWeight(orderItems: { getCurrentWeight(): number }[]): number;
}
