export default { title: 'Swipeable Row' }
