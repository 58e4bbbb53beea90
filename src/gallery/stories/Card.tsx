export default { title: 'Card' }
