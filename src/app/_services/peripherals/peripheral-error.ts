/** The messages of failures around Bluetooth and its devices. */
export enum PeripheralError {
  UNKNOWN_DEVICE_TYPE = 'unknowndevicetype',
  BT_PERMISSION_PROMPT = 'bt_permission_prompt',
  BT_PERMISSION_DENIED = 'bt_permission_denied',
  NOT_IN_BROWSER = 'bt_not_in_browser',
}
