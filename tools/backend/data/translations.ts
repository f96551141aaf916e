/** Texts that this company words differently, by language; the app lays them over its own. */
export const translations = {
  kezlabels: {
    de: { MENU: { ITEMS: { FORMS: { TITLE: 'Formulare' }, COMPANY: { TITLE: 'Alpenhof Haustechnik' } } } },
    en: { MENU: { ITEMS: { FORMS: { TITLE: 'Forms' }, COMPANY: { TITLE: 'Alpenhof Building Services' } } } },
    fr: {
      MENU: {
        ITEMS: { FORMS: { TITLE: 'Formulaires' }, COMPANY: { TITLE: 'Alpenhof Technique du bâtiment' } },
      },
    },
    it: { MENU: { ITEMS: { FORMS: { TITLE: 'Moduli' }, COMPANY: { TITLE: 'Alpenhof Impiantistica' } } } },
  },
};
