/**
 * An outline that `readOutline` turns into a tree under VXXX. Two blanks make one level, so VASI
 * belongs to VASX, and its texts must stay exactly as entries store them.
 */
export const disabledAthletes = `
VXXX = Disabled Athlete Injuries/ Illnesses ( where specifically due to that disability
  VAXX = Amputee athlete injury/ illness
    VASX = Stump injury/ illness
      VASI = Infection of stump
      VASS = Stump skin breakdown/ pressure sore
      VASZ = Other stump problem not otherwise specified
  VWXX = Spinal cord injured athlete injury/ illness
    VWAX = Autonomic dysreflexia
    VWSX = Pressure sores
    VWUX = Urinary problem in spinal cord injured athlete
      VWUR = Urinary retention/ incontinence
      VWUI = Urinary tract infection in spinal cord injured athlete
  VZXX = Other disabled athlete injury/ illness
`
