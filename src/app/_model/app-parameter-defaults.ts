/**
 * What holds before the first download and wherever the server leaves a key out. A key without a value here
 * is listed because the app asks for it.
 */
export const APP_PARAMETER_DEFAULTS: Readonly<Record<string, boolean | number | string | undefined>> = {
  // Photo documentation. A source is "CAMERA", "CAMERAROLL" or "DOCUMENTSCANNER"; several stand in a comma list.
  'photodoc.fab.source': 'CAMERA,DOCUMENTSCANNER',
  'photodoc.source.button1': 'CAMERA',
  'photodoc.source.button2': 'CAMERA',
  'photodoc.source.button3': 'CAMERA',
  'photodoc.planmarker.enabled': false,
  'photodoc.tagselection.gobacktolasttag': false,
  'photodoc.user-cancel-alert-show': false,

  // App shell and lists
  'kezmc.app.close-on-backbutton': true,
  'kezmc.component.datalist.third-row-font-color': 'medium', // colour name of the toolkit
  'kezmc.objectbased': false,
  'kezmc.statusbar.colorforstate': false,

  // Server link and outbox
  'kezmc.connection.timeout': 60_000, // milliseconds
  'kezmc.remoteaction.maxtransmission': 15, // queued actions sent in one run
  'kezmc.remoteaction.holdbackfilesdays': 30, // days
  'kezmc.service.remoteactionservice.notificationonfailure.enable': true,
  'kezmc.service.remoteactionservice.notificationonfailure.minimumage': 300_000, // milliseconds

  // Device services
  'kezmc.service.imageservice.scaling.maxwidth': 1280, // pixels; 0 leaves images unscaled
  'kezmc.service.imageservice.scaling.maxheight': 1280, // pixels; 0 leaves images unscaled
  'kezmc.service.imageservice.allow-editing': true,
  'kezmc.service.eventservice.no-listener-processed-event.show-warning': true,
  // The name of the parser for in-store codes that begin with "2".
  'kezmc.service.barcode-parser.custom-syscode-parser.ean-13-internal-use': undefined,
  'kezmc.location.enablehighaccuracy': false,
  'kezmc.location.enforcelocationactive': false,
  'kezmc.location.enforcedlocationmustbeprecise': false,
  'kezmc.location.waittimeout': 10_000, // milliseconds
  'kezmc.location.maxage': 10_000, // milliseconds
  'kezmc.location.track.distance-filter': 2000, // metres
  'kezmc.location.track.enabled': false,
  'kezmc.map.icon.user': 'circle-dot',
  'kezmc.map.icon.branch': 'handshake-simple',
  'kezmc.map.icon.job': 'hammer',
  'kezmc.map.icon.car': 'truck',
  'kezmc.map.icon-size.user': 15, // pixels
  'kezmc.map.icon-size.branch': 30,
  'kezmc.map.icon-size.job': 30,
  'kezmc.map.icon-size.car': 30,
  'kezmc.map.show-branch': true,
  'kezmc.map.show-job': true,
  'kezmc.map.show-job-branch': true,
  'kezmc.map.show-car': false,
  'kezmc.map.show-tourstops': true,
  'kezmc.map.show-tour': true,
  'kezmc.map.can-edit.branch': false,
  'kezmc.map.can-edit.job': false,

  // Navigation to a job
  'kezmc.navigate.alert-geodata-not-precise-or-manual': true,
  'kezmc.navigate.alert-geodata-not-manual': false,

  // Working time and remote-action steps
  'kezmc.workstart.allow.servicejobs': true,
  'kezmc.workstart.usecarselection': false,
  'kezmc.workstart.usedriverflag': false,
  'kezmc.workstart.preselectedcar': true,
  'kezmc.workstart.useteamconfirmation': false,
  'kezmc.force.lastknownlocation.preselected': false,
  'kezmc.dp-identification.preselectedcar': true,
  'kezmc.dpidentification.select-servicejob': false, // spelled unlike the key above, by the server too
  'kezmc.worktypeselect.showempselection': true,
  'kezmc.worktypeselect.usecustomworktypestate': false,
  'kezmc.tripgen.usedriverflag': false,
  'kezmc.tripgen.submitkm': false,
  'kezmc.tripgen.kmoptionalonstops': true,
  'kezmc.tripgen.submitpaidmeals': false,
  'kezmc.tripgen.overnightstaywithoutreceipt': false,
  'kezmc.remoteaction-step.hidecomment.sosj': false,
  'kezmc.remoteaction-step.hidecomment.eosj': false,
  'kezmc.remoteaction-step.hidecomment.cosj': false,
  'kezmc.remoteaction-step.hidecomment.depart': false,
  'kezmc.remoteaction-step.hidecomment.arrive': false,
  'kezmc.remoteaction-step.hidecomment.sow': false,
  'kezmc.remoteaction-step.hidecomment.eow': false,
  'kezmc.remoteaction-step.hidecomment.sop': false,
  'kezmc.remoteaction-step.hidecomment.eop': false,
  'kezmc.remoteaction-step.hidecomment.sowait': false,
  'kezmc.remoteaction-step.hidecomment.eowait': false,
  'kezmc.remoteaction-step.hidecomment.wtchange': false,
  'kezmc.remoteaction-step.hidecomment.eot': false,
  'kezmc.remoteaction-step.hidecomment.eotj': false,
  'kezmc.remoteaction-step.jobsection-select.allow-branch-sections.sow': false,
  'kezmc.remoteaction-step.jobsection-select.allow-branch-sections.sosj': false,
  'kezmc.remoteaction-step.jobsection-select.allow-branch-sections.cosj': false,
  'kezmc.remoteaction-step.showhomeofficeday.sow': false,
  'kezmc.remoteaction-step.showhomeofficeday.eow': false,
  'kezmc.remoteaction-step.externalstayonwtd.sow': false,
  'kezmc.remoteaction-step.externalstayonwtd.eow': false,
  'kezmc.remoteaction-step.driver-select.allow-private-trip': false,
  'kezmc.remoteaction-step.car-select.scanmode': false,
  'kezmc.remoteaction-step.car-select.continue-without-qr-delay': 5000, // milliseconds
  'kezmc.remoteaction-step.passenger-trip-end.show-on-eow': false,
  'kezmc.remoteaction-step.passenger-trip-end.allow-end': false,
  'kezmc.remoteaction-step.passenger-trip-end.end-default-active': false,
  'kezmc.remoteaction-step.passenger-trip-end.allow-eot': false,
  'kezmc.remoteaction-step.passenger-trip-end.eot-default-active': false,

  // Jobs, team and search
  'kezmc.job.allowunassign': false,
  'kezmc.job.allowtraveltosamesjob': false,
  'kezmc.sjob.manual_create_allowed': false,
  'kezmc.sjob.manual_create.mask': 'DEFAULT', // or "VESK", the form that composes an address
  'kezmc.servicejob-search.assign-to-favourites': false,
  'kezmc.teamchooser.basedonassignedsvemp': false,
  'kezmc.deficiencyticket.quickfinish.allow': false,
  'kezmc.deficiencyticket.quickfinish.needsconfirmation': true,

  // Tours and stops
  'kezmc.tour.btrip-generation': false,
  'kezmc.tourmode.multitourmode': false,
  'kezmc.tourmode.quicktour.needs-gps': false,
  'kezmc.tourmode.quicktour.finish.allow-edit': false,
  'kezmc.tourmode.deliveryfinish.split': false,
  'kezmc.tourmode.deliveryfinish.split-branch': 'recipientbranch', // or "branch" or "customerbranch"
  'kezmc.photodoc.tourstop.target-branch': 'recipientbranch', // or "branch" or "customerbranch"
  'kezmc.view.stop-menu.show-cashing-info': true,
  'kezmc.view.stop-menu.mark-last-reordered-item': false,
  'kezmc.view.stop-menu.concat-all-branches': true,
  'kezmc.view.day-preview.allow-past-days': false,
  'kezmc.view.day-preview.show-employees': false,
  'kezmc.view.day-preview.show-employees-borrowstatus': false,
  'kezmc.view.day-preview.required-dynforms.finished-icon': 'checkmark',
  'kezmc.view.servicejob-detail.show-all-orderitems': false,
  'kezmc.materialdeliveries.sort.desc': false,

  // Documents, plans and photos
  'kezmc.extfiles.allowdelete': false,
  'kezmc.extfiles.usedocumentviewer': true,
  'kezmc.extfiles.usenativedocumentviewer': true,
  'kezmc.extfiles.useexternaldocumentviewer': false,
  'kezmc.extfiles.externaldocumentviewer': undefined, // package name of the viewer app
  'kezmc.extfiles.enableshareoptionfordocumentviewer': true,
  'kezmc.extfiles.enablesimpleviewforplans': true,
  'kezmc.extfiles.showunreadindicator': true,
  'kezmc.planmarker.creation.allow-color-override': true,
  'kezmc.planmarker.zoom.pinch.enabled': true,
  'kezmc.planmarker.defaultopenassimpleview': false,
  'kezmc.photogallery.sortorder': 'DESC', // any other value shows the oldest first

  // Forms and goods
  'kezmc.dynform.formfields.radio.default-allow-empty-selection': false,
  'kezmc.formcontrols.matinfo.photodoc.show': true,
  'kezmc.formcontrols.matinfo.photodoc.allowcreate': true,
  'kezmc.formcontrols.matinfo.photodoc.maximages': 2, // read by nothing yet
  'kezmc.article-images.width': 600, // pixels
  'kezmc.orderitems.posidx.generate.prefix': 'app',
  'kezmc.orderitems.posidx.generate.startat': 10_000,

  // Payment terminal; read by nothing yet
  'kezmc.mp.mobilepaymentactive': false,
  'kezmc.mp.deeploggingterminal': false,
};
