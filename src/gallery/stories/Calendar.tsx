export default { title: 'Calendar' }
