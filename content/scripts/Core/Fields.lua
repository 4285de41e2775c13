--- Compiled code and scripts exchange short lists as texts: "65537|1250|Reed".
local Fields = {}

--- Returns each field as a text.
function Fields.Split(text)
  local fields = {}
  for field in (text .. "|"):gmatch "([^|]*)|" do
    fields[#fields + 1] = field
  end
  return unpack(fields)
end

--- Returns each field as a number.
function Fields.Numbers(text)
  local fields = { Fields.Split(text) }
  local count = #fields
  for place = 1, count do
    fields[place] = tonumber(fields[place])
  end
  return unpack(fields, 1, count)
end

function Fields.Join(...)
  return table.concat({ ... }, "|")
end

return Fields
