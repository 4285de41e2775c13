--- Rows of the data tables, which are named without "MetaData". An empty cell is nil, and the keys of a map are texts.
--- A change of language replaces every row, so keep ids and not rows.
local MetaDataUtil = require "Logic/MetaDataUtil"
local Texts = require "Core/Texts"
local names = require "Config/Tables"

local Tables = {}

local function rowsOf(name)
  return MetaDataUtil.tables[name .. "MetaData"] or error(("the table '%s' is not loaded"):format(name), 3)
end

-- This fills the compiled layer's store as well.
local function load()
  for _, name in ipairs(names) do
    LuaHelper.GetResManager():LoadMetaData(name .. "MetaData", MetaDataUtil.ParseMetaData)
  end
end

function Tables.Start()
  load()
  Texts.Changed:Listen(load)
end

--- Nil if there is none. A table with two key columns takes both.
function Tables.Row(name, key, secondKey)
  return rowsOf(name)[secondKey and key .. "#" .. secondKey or tostring(key)]
end

--- A new list, in the order of the keys.
function Tables.All(name)
  local rows, keys = rowsOf(name), {}
  for key in pairs(rows) do
    keys[#keys + 1] = key
  end
  table.sort(keys, function(a, b) return #a == #b and a < b or #a < #b end)
  for place, key in ipairs(keys) do
    keys[place] = rows[key]
  end
  return keys
end

function Tables.Global()
  return rowsOf("GlobalParam").__global
end

return Tables
