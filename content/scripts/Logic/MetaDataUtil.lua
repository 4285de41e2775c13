--- The data tables as the host hands them over: by the table's name, its rows by their keys as texts. Logic/Tables reads them.
local json = require "cjson"

MetaDataUtil = { tables = {} }

--- The host calls this too, for the table that it needs before any other.
function MetaDataUtil.ParseMetaData(name, text)
  MetaDataUtil.tables[name] = json.decode(text)
end

return MetaDataUtil
