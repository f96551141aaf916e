/** How users reach the maker: made up, replace it before you ship. */
export const MAKER = {
  name: 'Nox Talvo',
  tagline: 'Software for service and logistics',
  street: 'Musterstrasse 1',
  town: '4000 Basel',
  phone: '+41 61 555 01 00',
  website: 'https://www.noxtalvo.example',
  tokenHelpPage: 'https://help.noxtalvo.example/kez-app/token',
};
