--- Something that happens, and those who want to know. Logic tells panels this way and never calls them.
local Signal = {}
Signal.__index = Signal

function Signal.New()
  return setmetatable({ listeners = {} }, Signal)
end

--- Returns the function that ends the listening.
function Signal:Listen(listener)
  local entry = { listener = listener }
  table.insert(self.listeners, entry)
  return function()
    entry.listener = nil
  end
end

--- Each listener runs as a routine: it may wait, and its error does not keep the others from hearing.
function Signal:Raise(...)
  local remaining = {}
  for _, entry in ipairs(self.listeners) do
    remaining[#remaining + 1] = entry.listener and entry
  end
  self.listeners = remaining
  for i = 1, #remaining do
    if remaining[i].listener then
      Routine.Start(remaining[i].listener, ...)
    end
  end
end

return Signal
