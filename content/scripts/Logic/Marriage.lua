--- The hero's marriage: record is the server's, or nil. One proposes to the other half of a team of two.
local Fields = require "Core/Fields"
local Hero = require "Logic/Hero"
local Invitations = require "Logic/Invitations"
local Notifications = require "Core/Notifications"
local Prompts = require "Ui/Prompts"
local Signal = require "Core/Signal"

local Marriage = { Changed = Signal.New() }

local MILLISECONDS_A_DAY = 24 * 60 * 60 * 1000

local isParting

local function onRecord(record)
  if Marriage.record and record.marriageId == 0 and not isParting then
    Invitations.Announce("spouse.parted", Marriage.record.spouseName)
  end
  Marriage.record = record.marriageId ~= 0 and record or nil
  Notifications.Send("Master", "UpdateMasterMarriageInfo", Fields.Join(Int64.Text(record.spouseGuid), record.spouseName))
  Marriage.Changed:Raise()
end

local function onProposal(offer)
  local function wording() return not Marriage.record and "spouse.proposal" end
  Invitations.Put(wording, { offer.suitorName }, function(agrees)
    Network.Send("C2S_MarriageProposal", { suitorGuid = offer.suitorGuid, result = agrees })
  end)
end

-- It comes when the other has answered, which may take longer than a request is waited for.
local function onAnswer(answer)
  if not Prompts.Refused(answer) and not answer.promised then
    Invitations.Announce "spouse.declined"
  end
end

function Marriage.TitleText()
  return Marriage.record and TitleUtil.GetMarriageTitleText(Hero.job, Marriage.record.spouseName) or ""
end

--- Whole days.
function Marriage.Days()
  return math.floor(math.max(0, tonumber(ServerDateTime.GetTimeMillis()) - tonumber(Marriage.record.marriageTime)) / MILLISECONDS_A_DAY)
end

function Marriage.Propose(name)
  Network.Send "C2S_MarriageApply"
  Prompts.Tip("company.asked", name)
end

function Marriage.Divorce()
  isParting = true

  -- The other may have parted while this was asked.
  Network.Ask("ApplyDivorce", { marriageId = (Marriage.record or {}).marriageId }, function(answer)
    isParting = false
    Prompts.Refused(answer)
  end)
end

function Marriage.Reset()
  Marriage.record, isParting = nil, false
end

function Marriage.Start()
  Network.Listen("S2C_SyncMarrage", onRecord)
  Network.Listen("S2C_MarriageProposal", onProposal)
  Network.Listen("S2C_MarriageApply", onAnswer)
end

return Marriage
