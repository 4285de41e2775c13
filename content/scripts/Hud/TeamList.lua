--- The teammates with their health, and the button that follows the leader. It is there only while there is a team.
local Classes = require "Config/Classes"
local Icons = require "Ui/Icons"
local Neighbours = require "Logic/Neighbours"
local Team = require "Logic/Team"

local TeamList = require("Ui/Widget").Define "TeamList"

local ROW, MARGINS, BUTTON = 42, 14, 40

function TeamList:OnOpen()
  self:OnClick("Box/Follow", Team.ToggleFollowing)
  self:Listen(Team.Changed, self.Refresh)
  self:Listen(Neighbours.Changed, self.Refresh)
  self:Refresh()
end

function TeamList:Refresh()
  local others, follows = Team.Others(), Team.isFollowing or Team.CanFollow()
  self:Show("Box", #others > 0)
  for place = 1, Team.CAPACITY - 1 do
    local row, member = "Box/Member" .. place, others[place]
    self:Show(row, member)
    if member then
      local isNear = Neighbours.IsInSight(member.teamerId)
      Icons.Show(self:Get(row .. "/Emblem", Image), "class_" .. (Classes[member.characterType] or Classes[1]).id:lower())
      self:Show(row .. "/Crown", member.isLeader)
      self:SetText(row .. "/Name", isNear and "team.near" or "team.far", member.teamerName, member.teamerLevel)
      self:Get(row .. "/Name", Text).Color = Color.Parse(isNear and "#fbf7ee" or "#b4b0aa")
      self:Get(row .. "/Health/Fill", Image).FillAmount = member.teamerCurHp / math.max(member.teamerMaxHp, 1)
    end
  end
  self:Show("Box/Follow", follows)
  self:SetText("Box/Follow/Label", Team.isFollowing and "team.stopFollowing" or "team.follow")
  local box = self:Get("Box", UiRect)
  box.Size = Vector2(box.Size.x, #others * ROW + MARGINS + (follows and BUTTON or 0))
end

return TeamList
