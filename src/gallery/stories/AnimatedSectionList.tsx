export default { title: 'Animated Section List' }
