/** A few codes of the organisation's list of injuries. */
export const injuryCodes = [
  { code: 'HNCX', bodyPart: 'Head', diagnosis: 'Concussion' },
  { code: 'SJAX', bodyPart: 'Shoulder', diagnosis: 'Acromioclavicular joint sprain' },
  { code: 'STCX', bodyPart: 'Shoulder', diagnosis: 'Rotator cuff tendinopathy' },
  { code: 'EJUX', bodyPart: 'Elbow', diagnosis: 'Ulnar collateral ligament sprain' },
  { code: 'WFSX', bodyPart: 'Wrist', diagnosis: 'Scaphoid fracture' },
  { code: 'LMXX', bodyPart: 'Lumbosacral', diagnosis: 'Lower back muscle strain' },
  { code: 'TMHX', bodyPart: 'Thigh', diagnosis: 'Hamstring strain' },
  { code: 'KJAX', bodyPart: 'Knee', diagnosis: 'Anterior cruciate ligament tear' },
  // Two diagnoses share a code.
  {
    code: 'KJAX',
    bodyPart: 'Knee',
    diagnosis: 'Anterior cruciate ligament tear with injury to the medial meniscus and chondral damage',
  },
  { code: 'QTAX', bodyPart: 'Lower leg', diagnosis: 'Achilles tendinopathy' },
  { code: 'AJLX', bodyPart: 'Ankle', diagnosis: 'Lateral ligament sprain' },
]
