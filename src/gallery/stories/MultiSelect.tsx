export default { title: 'Multi Select' }
