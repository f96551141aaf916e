/** Messages of failures in fields whose alerts `FormFieldErrorHandler` knows. */
export enum FormFieldError {
  /** The form names an article that is not in the article master. */
  INACTIVE_MATERIAL_FOUND = 'inactivematerialfound',
}
