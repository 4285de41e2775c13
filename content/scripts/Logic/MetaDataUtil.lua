--- The data tables as scripts read them: lists of rows, by the table's name.
local json = require "cjson"

MetaDataUtil = {}
local tables = {}

--- The host calls this too, for the table that it needs before any other.
function MetaDataUtil.ParseMetaData(name, text)
  tables[name] = json.decode(text)
end

--- Fills the compiled layer's store as well.
function MetaDataUtil.Load(name)
  LuaHelper.GetResManager():LoadMetaData(name, MetaDataUtil.ParseMetaData)
end

function MetaDataUtil.Rows(name)
  return tables[name] or error(("the table '%s' is not loaded"):format(name), 2)
end

return MetaDataUtil
