/*
 * Tests how a view picks among its scan configurations and how a code passes between views. A bare
 * subclass writes the calls of its hooks to a shared log and declines values that start with "no".
 * The helper that opens a form empties the log, renders one such view per field and returns a
 * function that sends scans; the tests then compare the log.
 */
import { ChangeDetectionStrategy, Component, inputBinding } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { CodeId } from '../../../../plugins/nox-peripherals/src/definitions';
import { TestForm } from '../../../testing/form-fields';
import { AppParameterService } from '../../_services/app-parameter/app-parameter.service';
import { BarcodeParser } from '../../_services/barcode-parser/barcode-parser';
import { EventService } from '../../_services/event/event.service';
import { KEZEventMessageType, KEZEventSourceType } from '../../_services/event/kez-event';
import { HapticsService } from '../../_services/haptics/haptics.service';
import { ToastService } from '../../_services/toast/toast.service';
import { ScanConfigAwareFormFieldComponent } from './scan-config-aware-form-field.component';

const log: string[] = [];

@Component({ selector: 'app-scanning', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
class ScanningComponent extends ScanConfigAwareFormFieldComponent {
  /**
   * The result becomes that of the hook: true ends the base class's loop over the configurations,
   * false lets the next one try.
   */
  private note(action: string, value: string): boolean {
    log.push(`${this.formField().name} ${action} ${value}`);
    return !value.startsWith('no');
  }
  protected async customEventTriggered(value: string) {
    return this.note('custom', value);
  }
  protected async updateEventTriggered(value: string) {
    return this.note('update', value);
  }
  protected async appendEventTriggered(value: string) {
    return this.note('append', value);
  }
  protected async notifyProcessedEventByOtherListenerTriggerd() {
    log.push(`${this.formField().name} other`);
  }
}

const config = (action: string, ...conditions: string[]) =>
  `<scanConfig><action>${action}</action>${conditions.join('')}</scanConfig>`;

async function open(xml: string) {
  // The array outlives a test, so entries of an earlier one have to go.
  log.length = 0;
  const form = await TestForm.open(xml, {
    providers: [
      { provide: AppParameterService, useValue: { appParameters$: { value: undefined } } },
      { provide: HapticsService, useValue: {} },
      { provide: ToastService, useValue: {} },
      { provide: BarcodeParser, useValue: [] },
    ],
  });
  const shown = form.fields.map((field) => {
    const inputs = { formField: field, formGroup: form.group, dynFormState: form.state };
    const bindings = Object.entries(inputs).map(([name, value]) => inputBinding(name, () => value));
    return TestBed.createComponent(ScanningComponent, { bindings });
  });
  // The views register after their first render: a scan sent sooner would find no listener.
  await Promise.all(shown.map((fixture) => fixture.whenStable()));
  const scan = (message: string, codeId = CodeId.QR) =>
    TestBed.inject(EventService)
      .sendEvent({
        message,
        source: {
          objId: undefined,
          type: KEZEventSourceType.SCANNER,
          contentType: { kind: KEZEventMessageType.CODE, codeId },
        },
      })
      .catch(() => log.push('nobody'));
  return { form, shown, scan };
}

it('hands a code to the first configuration that fits and takes it', async () => {
  const { scan } = await open(
    `<field name="a" type="text">${config('custom')}${config('CUSTOM')}
     ${config('UPDATEFIELD', '<contentPrefix>no</contentPrefix>')}
     ${config('APPENDFIELD', '<codeType>CODE128</codeType>', '<codeType>MSI</codeType>')}</field>`,
  );
  await scan('yes');
  // Custom declines "no1"; the update gets "1", without its prefix, and takes it.
  await scan('no1');
  // CODE128 lets the append have its turn too. It gets "nono" whole, as its configuration has no
  // prefix, and declines like the others.
  await scan('nono', CodeId.CODE128);
  // There is one "custom" per scan though two configurations ask for it: the action in lower case
  // has no entry in the map of actions and is passed over.
  expect(log).toEqual([
    'a custom yes',
    ...['a custom no1', 'a update 1'],
    ...['a custom nono', 'a update no', 'a append nono', 'nobody'],
  ]);
});

it('asks the field of the highest priority first, and only those on the screen', async () => {
  const { shown, scan } = await open(
    `<field name="a" type="text"/><field name="b" type="text">${config('CUSTOM')}</field>
     <field name="c" type="text" eventPriority="5">${config('CUSTOM')}</field>`,
  );
  await scan('1');
  expect(log).toEqual(['c custom 1', 'b other', 'a other']);
  shown[2]?.destroy();
  await scan('2');
  // The first three entries are of the first scan. Destroying c ended its registration, so b is
  // now asked and c hears nothing.
  expect(log.slice(3)).toEqual(['b custom 2', 'a other']);
});
