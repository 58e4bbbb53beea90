export default { title: 'Search Bar' }
