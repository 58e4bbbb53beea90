export default { title: 'Radio Button Select' }
