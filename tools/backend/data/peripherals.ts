/** Bluetooth devices of the login user. */
export const peripherals = [
  {
    id: 1,
    label: 'Scanner 3',
    name: 'Netum C750',
    description: 'Ladezone',
    type: 'PT_SCANNER_NETUM',
    mac: '',
    softwareid: '',
    lookupname: 'NETUM',
    istestdevice: false,
  },
  {
    id: 2,
    label: 'Terminal 1',
    name: 'Zahlterminal',
    description: 'BS 210 501',
    type: 'PT_PAYMENT_SIX',
    mac: '',
    softwareid: '25000001',
    lookupname: '',
    istestdevice: true,
  },
];
