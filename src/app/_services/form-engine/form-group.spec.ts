import { Control } from './controls/control';
import { ControlGroup } from './controls/control-group';
import { restoreAsEntered } from './form-group';

it('takes back emptied answers, but not how an earlier visit would have booked them', () => {
  const group = new ControlGroup([
    ['remark', new Control('default')],
    ['amount', new Control(5)],
    ['formpi_sales', new Control(true)],
  ]);
  restoreAsEntered([], group, { remark: '', formpi_sales: false });
  expect(group.raw()).toEqual({ remark: '', amount: 5, formpi_sales: true });
});
