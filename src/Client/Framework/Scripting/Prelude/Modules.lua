-- Where code comes from: the host's script files, and the C modules of the system.
local host, shared = ...
local read = shared.raising(host.read)

-- Through ffi a script would reach far more than the exported classes, and an error in a finalizer
-- of its own would be raised inside whatever call of the host happens to allocate.
package.loaded.ffi, package.preload.ffi, newproxy = nil, nil, nil

-- Nothing is taken from the folder in which the program happens to be started.
package.path = ""
package.cpath = (";" .. package.cpath):gsub(";[^/;][^;]*", ""):sub(2)

local function compile(path)
  local code = read(path)
  if code then
    local chunk, problem = loadstring(code, "@" .. path:gsub("%.lua$", "") .. ".lua")
    return chunk or error(problem, 0)
  end
end

package.loaders[2] = function(name)
  return compile((name:gsub("%.", "/"))) or ("\n\tno script '%s'"):format(name)
end

function shared.doFile(path)
  local chunk = compile(path) or error(("There is no script '%s'."):format(path), 0)
  return chunk()
end
dofile = shared.doFile

function shared.openModule(name)
  if not pcall(require, name) then
    host.inform(("The script module '%s' is not installed."):format(name))
  end
end

function shared.preloadModule(name)
  local file = package.searchpath(name, package.cpath)
  package.preload[name] = file and package.loadlib(file, "luaopen_" .. name:gsub("%.", "_"))
end

function shared.defineModule(name, functions)
  for key, hostFunction in pairs(functions) do
    functions[key] = shared.raising(hostFunction)
  end
  package.loaded[name] = functions
end

local paths = setmetatable({}, {
  __index = function(known, name)
    local path = {}
    for key in name:gmatch "[^.]+" do
      path[#path + 1] = key
    end
    known[name] = path
    return path
  end,
})

function shared.callByName(name, ...)
  local path = paths[name]
  local found = rawget(_G, path[1])
  for i = 2, #path do
    found = type(found) == "table" and found[path[i]]
  end
  if type(found) == "function" then
    return found(...)
  end
  host.warn(("There is no script function '%s'."):format(name))
end

function print(...)
  local texts = {}
  for i = 1, select("#", ...) do
    texts[i] = tostring((select(i, ...)))
  end
  host.inform(table.concat(texts, "\t"))
end
