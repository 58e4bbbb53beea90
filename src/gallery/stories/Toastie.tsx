export default { title: 'Toastie' }
