/** What people read of a health form's name. */
export const shortName = (formName: string) => formName.replace(/^HealthKit /, '')
