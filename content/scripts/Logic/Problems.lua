--- Turns the server's refusals into keys of the locales: ErrorId.NameTaken is "problem.NameTaken".
local Problems = {}

local keys = {}
for name, id in pairs(ErrorId) do
  keys[id] = "problem." .. name
end

--- Nil when the answer is no refusal.
function Problems.Of(answer)
  if answer.error and answer.error.id ~= ErrorId.None then
    return keys[answer.error.id] or "problem.ServerFault"
  end
end

return Problems
