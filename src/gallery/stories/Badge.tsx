export default { title: 'Badge' }
