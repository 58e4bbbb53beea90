export default { title: 'Dropdown' }
