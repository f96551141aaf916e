/** Fields of the detail views that differ from the app's own choice; a view that is absent here keeps it. */
export const maskDefinitions = {
  branchdetail: {
    name: { visible: true, order: 1 },
    address: { visible: true, order: 2, customaction: 'OPENSMAP' },
    phonenumber: { visible: true, order: 3 },
    mail: { visible: true, order: 4, appremapping: 'email', labelremapping: 'email', customaction: 'ISMAIL' },
    web: { visible: true, order: 5 },
    contactperson: { visible: true, order: 6 },
    contactpersonmobilenumber: { visible: true, order: 7 },
    contactpersonfax: { visible: false, order: 8 },
  },
  servicejobcreate: {
    name: { visible: true, order: 1 },
    description: { visible: true, order: 2 },
    branchselect: { visible: true, order: 3 },
  },
};
