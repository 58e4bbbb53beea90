export default { title: 'Table Drawer' }
