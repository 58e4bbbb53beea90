export default { title: 'Time Select' }
