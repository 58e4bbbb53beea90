export default { title: 'Button Group' }
