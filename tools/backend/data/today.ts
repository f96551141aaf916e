/** Local time of today, or of a day before or after, in epoch milliseconds: the company's day never gets old. */
export function today(hour: number, minute = 0, daysLater = 0): number {
  const time = new Date();
  time.setDate(time.getDate() + daysLater);
  return time.setHours(hour, minute, 0, 0);
}
