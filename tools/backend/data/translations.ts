/** Texts that the company words itself; the app lays them over its own. */

const LANGUAGES = ['de', 'en', 'fr', 'it'] as const;

/**
 * The order must match LANGUAGES, because a text is picked by the language's index there. A
 * further language needs an entry in both and a word at the same place in every list, which the
 * fixed length makes the compiler demand.
 */
type Words = readonly [de: string, en: string, fr: string, it: string];

/**
 * The keys become those of MENU.ITEMS, where each text is wrapped in an object with the member
 * TITLE.
 */
const TITLES: Readonly<Record<string, Words>> = {
  FORMS: ['Formulare', 'Forms', 'Formulaires', 'Moduli'],
  COMPANY: [
    'Alpenhof Haustechnik',
    'Alpenhof Building Services',
    'Alpenhof Technique du bâtiment',
    'Alpenhof Impiantistica',
  ],
};

/**
 * These shared texts stand above OBJECTS because it reads them while the module loads. A change to
 * one shows wherever it is used: NAME, for instance, labels both jobs and customers.
 */
const NAME: Words = ['Name', 'Name', 'Nom', 'Nome'];
const DESCRIPTION: Words = ['Beschreibung', 'Description', 'Description', 'Descrizione'];
const EMAIL: Words = ['E-Mail', 'Email', 'E-mail', 'E-mail'];
const PHONE: Words = ['Telefon', 'Phone', 'Téléphone', 'Telefono'];
const MOBILE: Words = ['Mobiltelefon', 'Mobile phone', 'Portable', 'Cellulare'];
const ADDRESS: Words = ['Adresse', 'Address', 'Adresse', 'Indirizzo'];
const CONTACT: Words = ['Kontaktperson', 'Contact person', 'Personne de contact', 'Persona di contatto'];
/**
 * Serves as the supervisor of a job and as the assignee of a ticket, so the wording has to suit
 * both.
 */
const SUPERVISOR: Words = ['Zuständig', 'In charge', 'Responsable', 'Responsabile'];

/** What the detail views call an object and its members; they have no other texts for them. */
const OBJECTS: Readonly<Record<string, Readonly<Record<string, Words>>>> = {
  'kez/ServiceJob': {
    OBJECTLABEL: ['Auftrag', 'Job', 'Mandat', 'Ordine'],
    name: NAME,
    description: DESCRIPTION,
    projectnumber: ['Projekt', 'Project', 'Projet', 'Progetto'],
    projsupervisor: ['Projektleitung', 'Project manager', 'Chef de projet', 'Capoprogetto'],
    supervisor: SUPERVISOR,
    employee: ['Mitarbeitende', 'Employee', 'Collaborateur', 'Collaboratore'],
    contactinfo: ['Kontakt', 'Contact', 'Contact', 'Contatto'],
    phonenumber: PHONE,
    email: EMAIL,
    location: ADDRESS,
    branchname: ['Kunde', 'Customer', 'Client', 'Cliente'],
    additionalinfotext: ['Hinweis', 'Note', 'Remarque', 'Nota'],
    alternativcontactperson: CONTACT,
  },
  'kez/Branch': {
    OBJECTLABEL: ['Kunde', 'Customer', 'Client', 'Cliente'],
    name: NAME,
    location: ADDRESS,
    inetaddress: ['Website', 'Website', 'Site web', 'Sito web'],
    email: EMAIL,
    phone: PHONE,
    defaultperson: CONTACT,
    defaultpersonprimaryphone: PHONE,
    defaultpersonmobile: MOBILE,
    defaultpersonemail: EMAIL,
  },
  'kez/DeficiencyTicket': {
    OBJECTLABEL: ['Mangel', 'Defect', 'Défaut', 'Difetto'],
    title: ['Titel', 'Title', 'Titre', 'Titolo'],
    description: DESCRIPTION,
    casenumber: ['Nummer', 'Number', 'Numéro', 'Numero'],
    casenumberwithprefix: ['Fall', 'Case', 'Cas', 'Caso'],
    status: ['Stand', 'Status', 'État', 'Stato'],
    priority: ['Priorität', 'Priority', 'Priorité', 'Priorità'],
    completiondate: ['Zu erledigen bis', 'Due', 'Échéance', 'Scadenza'],
    latestcompletiondate: ['Spätestens', 'At the latest', 'Au plus tard', 'Al più tardi'],
    external: ['Extern', 'External', 'Externe', 'Esterno'],
    creator: ['Gemeldet von', 'Reported by', 'Signalé par', 'Segnalato da'],
    assignee: SUPERVISOR,
    pin: ['Ort auf dem Plan', 'Place on the plan', 'Lieu sur le plan', 'Posizione sul piano'],
    owner: ['Auftrag', 'Job', 'Mandat', 'Ordine'],
    reason: ['Grund', 'Reason', 'Motif', 'Motivo'],
    exttype: ['Art', 'Kind', 'Type', 'Tipo'],
  },
};

/**
 * Keeps the keys and swaps each list of words for its text in one language. wrap gives the result
 * its shape, since menu items need an object and members a bare text: index 2 turns FORMS into {
 * TITLE: 'Formulaires' }.
 */
function inLanguage<T>(words: Readonly<Record<string, Words>>, language: number, wrap: (text: string) => T) {
  // An index beyond the list gives an empty text instead of undefined.
  return Object.fromEntries(Object.entries(words).map(([key, texts]) => [key, wrap(texts[language] ?? '')]));
}

/**
 * Built once, when the module loads, by turning the tables around: they are kept by key and then
 * language, but read by language first. The German word for a customer's phone, 'Telefon', ends up
 * under kezlabels, de, OBJECTS, kez/Branch, phone.
 */
export const translations = {
  kezlabels: Object.fromEntries(
    LANGUAGES.map((language, index) => [
      language,
      {
        MENU: { ITEMS: inLanguage(TITLES, index, (TITLE) => ({ TITLE })) },
        OBJECTS: Object.fromEntries(
          Object.entries(OBJECTS).map(([objRef, words]) => [
            objRef,
            inLanguage(words, index, (text) => text),
          ]),
        ),
      },
    ]),
  ),
};
