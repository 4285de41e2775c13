--- Something that happens, and those who want to know. Logic tells panels this way and never calls them.
local Signal = {}
Signal.__index = Signal

function Signal.New()
  return setmetatable({ entries = {} }, Signal)
end

--- Returns the function that ends the listening.
function Signal:Listen(listener)
  local entry = { listener = listener }
  table.insert(self.entries, entry)
  return function()
    entry.listener = nil
    for place, other in ipairs(self.entries) do
      if other == entry then
        return table.remove(self.entries, place)
      end
    end
  end
end

--- Each listener runs as a routine: it may wait, and its error does not keep the others from hearing.
function Signal:Raise(...)
  for _, entry in ipairs { unpack(self.entries) } do
    if entry.listener then
      Routine.Start(entry.listener, ...)
    end
  end
end

return Signal
