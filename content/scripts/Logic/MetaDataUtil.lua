--- The data tables as scripts read them: lists of rows, by the table's name.
local json = require "cjson"

MetaDataUtil = { tables = {} }

--- The host calls this too, for the table that it needs before any other.
function MetaDataUtil.ParseMetaData(name, text)
  MetaDataUtil.tables[name] = json.decode(text)
end

--- Fills the compiled layer's store as well.
function MetaDataUtil.Load(name)
  LuaHelper.GetResManager():LoadMetaData(name, MetaDataUtil.ParseMetaData)
end

return MetaDataUtil
