--- Turns the server's refusals into keys of the locales: ErrorId.NameTaken is "problem.NameTaken".
local Texts = require "Core/Texts"

local Problems = {}

local keys = {}
for name, id in pairs(ErrorId) do
  keys[id] = "problem." .. name
end

--- Nil when the answer is no refusal. The values that fill the sentence's gaps follow the key.
function Problems.Of(answer)
  local refusal = answer.error or answer.erroMsg
  if refusal and refusal.id ~= ErrorId.None then
    local key = keys[refusal.id] or "problem.ServerFault"
    return Texts.Has(key) and key or "problem.Refused", unpack(refusal.errParams)
  end
end

return Problems
