-- What crosses by value: 64-bit integers, vectors, rotations, colours and rectangles.
local _, shared = ...
local ffi = require "ffi"
local int64, uint64 = ffi.typeof "int64_t", ffi.typeof "uint64_t"

function shared.newInt64()
  return int64()
end

function shared.newUInt64()
  return uint64()
end

function shared.isUnsigned(value)
  return ffi.istype(uint64, value)
end

--- Ids as texts, which unlike 64-bit integers can be the keys of a table.
Int64 = {}

function Int64.Text(value)
  return type(value) == "number" and ("%.0f"):format(value) or (tostring(value):gsub("U?LL$", ""))
end

function Int64.Parse(text)
  local sign, digits = text:match "^(-?)(%d+)$"
  if not digits then
    error(("'%s' is no whole number"):format(text), 2)
  end
  local value = uint64()
  for digit in digits:gmatch "." do
    value = value * 10 + tonumber(digit)
  end
  return sign == "-" and -int64(value) or value
end

local function define(name, fields, defaults)
  local class = {}
  class.__index = class

  function class.New(...)
    local value = {}
    for i, field in ipairs(fields) do
      value[field] = select(i, ...) or defaults and defaults[field] or 0
    end
    return setmetatable(value, class)
  end

  function class.__eq(a, b)
    for _, field in ipairs(fields) do
      if a[field] ~= b[field] then
        return false
      end
    end
    return true
  end

  function class.__tostring(value)
    local texts = {}
    for i, field in ipairs(fields) do
      texts[i] = ("%.7g"):format(value[field])
    end
    return ("(%s)"):format(table.concat(texts, ", "))
  end

  _G[name] = setmetatable(class, { __call = function(_, ...) return class.New(...) end })
  return class
end

local function defineVector(name, fields, defaults)
  local class = define(name, fields, defaults)

  -- Field by field; a plain number counts for every field.
  local function operator(combine)
    return function(a, b)
      local value = {}
      for _, field in ipairs(fields) do
        value[field] = combine(tonumber(a) or a[field], tonumber(b) or b[field])
      end
      return setmetatable(value, class)
    end
  end
  class.__add = operator(function(a, b) return a + b end)
  class.__sub = operator(function(a, b) return a - b end)
  class.__mul = operator(function(a, b) return a * b end)
  class.__div = operator(function(a, b) return a / b end)
  class.__unm = operator(function(a) return -a end)

  function class.Dot(a, b)
    local sum = 0
    for _, field in ipairs(fields) do
      sum = sum + a[field] * b[field]
    end
    return sum
  end

  function class.Length(value)
    return math.sqrt(value:Dot(value))
  end

  function class.Lerp(from, to, share)
    return from + (to - from) * share
  end
end

defineVector("Vector2", { "x", "y" })
defineVector("Vector3", { "x", "y", "z" })
defineVector("Vector4", { "x", "y", "z", "w" })
defineVector("Color", { "r", "g", "b", "a" }, { a = 1 })
define("Quaternion", { "x", "y", "z", "w" }, { w = 1 })
define("Rect", { "x", "y", "width", "height" })

--- From "#RRGGBB" or "#RRGGBBAA".
function Color.Parse(text)
  local r, g, b, a = text:match "^#(%x%x)(%x%x)(%x%x)(%x?%x?)$"
  if not r then
    error(("'%s' is no colour"):format(text), 2)
  end
  return Color(tonumber(r, 16), tonumber(g, 16), tonumber(b, 16), tonumber(a, 16) or 255) / 255
end
