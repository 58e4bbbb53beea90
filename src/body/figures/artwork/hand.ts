/** Wrist and hand, which both figures share. The thumb points away from the body, as the palms are turned forward. */
export const HAND = {
  joints: {
    wristOut: '33.8,197.2',
    wristIn: '41,203.4',
    palmOut: '28.4,202.6',
    palmIn: '34.4,208.4',
    thumbWeb: '16.4,211.6',
    indexWeb: '12.4,219.6',
    middleWeb: '15.4,223.4',
    ringWeb: '19.8,224.6',
  },
  contour: [
    'wristOut palmOut 22,203.2 14,202.6 7.6,204 6.4,206.4 8.6,208 14.6,208.4 thumbWeb',
    'thumbWeb 9.6,215.6 2.4,220.2 1.2,222.4 3.2,223.6 8.6,221.4 indexWeb',
    'indexWeb 8,225 4.2,229.4 4.4,231.6 6.8,231.4 11,227.6 middleWeb',
    'middleWeb 12.6,228.4 11,231.4 12,232.8 14.2,231.8 17.4,228 ringWeb',
    'ringWeb 19,228 18.8,230.8 20.2,232 21.8,230.8 24.4,226 28.4,219.4 31.4,213 palmIn wristIn',
  ],
  borders: ['wristOut 38,199.6 wristIn', 'palmOut 32,204.6 palmIn'],
}
