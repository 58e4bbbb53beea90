/** Wrist and hand, which both figures share. The thumb points away from the body, as the palms are turned forward. */
export const HAND = {
  joints: {
    wristOut: '33.6,197.4',
    wristIn: '41,203.2',
    palmOut: '28.6,202.4',
    palmIn: '34.8,208.4',
    thumbWeb: '17.3,209.1',
    indexWeb: '14.4,217.5',
    middleWeb: '17.2,221',
    ringWeb: '21.5,222.7',
  },
  lines: [
    'wristOut palmOut 22.1,202.6 16.4,201.9 11,201.6 8,202.3 7.6,203.9 9.5,205.2 13.7,206.2 16.8,207.4 thumbWeb 15,212 11.9,214.5 6.9,217.5 2.3,220.1 1.5,221.8 3.1,222.7 7.7,220.9 12,218.6 indexWeb',
    'indexWeb 11,220.9 5.7,225.8 4.1,228.4 5,230 6.9,229.8 11.3,225.9 15,222.5 middleWeb',
    'middleWeb 15.6,223.8 11.9,229.1 10.9,231.7 12.1,233 14.1,232.4 17.1,228.4 19.7,224.8 ringWeb',
    'ringWeb 20.6,225.6 19.4,229.1 19.1,231.5 20.3,232.7 22.1,231.7 23.8,227.6 26.3,223.2 29.5,219.3 32.4,214.3 palmIn wristIn',
    'wristOut 38.2,199.4 wristIn',
    'palmOut 32.4,204.4 palmIn',
  ],
}
