// A module whose one function does nothing when it is called.
module.exports = { installUIRuntimeBindings() {} }
