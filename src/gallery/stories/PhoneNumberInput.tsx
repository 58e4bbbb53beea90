export default { title: 'Phone Number Input' }
