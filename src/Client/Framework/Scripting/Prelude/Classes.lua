-- Exported classes as scripts see them, and the place where the host's failures become script errors.
local host, shared = ...
local error, rawequal, setmetatable, tostring = error, rawequal, setmetatable, tostring

local failure = {}
shared.failure = failure
shared.handles = setmetatable({}, { __mode = "v" })

-- Always reached by a tail call, so that level 2 is the script that has asked.
local function results(first, ...)
  if rawequal(first, failure) then
    error((...), 2)
  end
  return first, ...
end

function shared.raising(hostFunction)
  return function(...)
    return results(hostFunction(...))
  end
end

function shared.traceback(message)
  return debug.traceback(tostring(message), 2)
end

--- False for nil and for a destroyed node, component or asset.
function alive(value)
  return value ~= nil and host.isAlive(value)
end

local function newEvent(add, remove, owner)
  local function operation(change)
    return function(_, handler)
      if owner then
        return results(change(owner, handler))
      end
      return results(change(handler))
    end
  end
  return { Add = operation(add), Remove = operation(remove) }
end

-- The metatable of a class's objects or, for the static members, of its own table.
local function newMetatable(name, members, isStatic)
  local methods, getters, setters, adders, removers = unpack(members)
  for key, method in pairs(methods) do
    methods[key] = shared.raising(method)
  end

  local function index(self, key)
    local method, get = methods[key], getters[key]
    if method then
      return method
    elseif get and isStatic then
      return results(get())
    elseif get then
      return results(get(self))
    elseif adders[key] then
      return newEvent(adders[key], removers[key], not isStatic and self)
    end
    error(("%s has no member '%s'"):format(name, tostring(key)), 2)
  end

  local function newIndex(self, key, value)
    local set = setters[key]
    if not set then
      error(("%s has no member '%s' that can be set"):format(name, tostring(key)), 2)
    elseif isStatic then
      return results(set(value))
    end
    return results(set(self, value))
  end

  return { __index = index, __newindex = newIndex, __metatable = name }, methods
end

function shared.defineClass(name, statics, members, constants)
  local classMetatable, functions = newMetatable(name, statics, true)
  local class = constants or {}
  for key, method in pairs(functions) do
    class[key] = method
  end
  function classMetatable.__call(_, ...)
    return (functions.New or error(name .. " can't be made by scripts", 2))(...)
  end
  function classMetatable.__tostring()
    return name
  end

  local metatable = newMetatable(name, members, false)
  metatable.__gc = host.release
  metatable.__tostring = shared.raising(host.describe)

  -- Of two types with one name the first keeps it; the generator lists marked types first.
  if name ~= "Object" and rawget(_G, name) == nil then
    rawset(_G, name, class)
  end
  return setmetatable(class, classMetatable), metatable
end
