/*
 * Names the events that state machines receive, each paired with a text. Every text repeats its
 * member's name exactly, capitals included as in KillALL, so renaming a member alone leaves its
 * text, and whatever matches on that text, as it was. The values are written out from 0 to 21, so
 * reordering the lines changes none of them.
 */
namespace Client.Ai;

/// <summary>The events that code and graphs send to state machines, by the text of each member.</summary>
public enum StateMachineEventEnum
{
    [StringValue("None")] None = 0,
    [StringValue("Finish")] Finish = 1,
    [StringValue("EnterDest")] EnterDest = 2,
    [StringValue("KillALL")] KillALL = 3,
    [StringValue("AnimFinish")] AnimFinish = 4,
    [StringValue("WaveFinish")] WaveFinish = 5,
    [StringValue("InputDone")] InputDone = 6,
    [StringValue("LevelPassed")] LevelPassed = 7,
    [StringValue("LevelNotPassed")] LevelNotPassed = 8,
    [StringValue("CombatSkillStart")] CombatSkillStart = 9,
    [StringValue("FinalSkillStart")] FinalSkillStart = 10,
    [StringValue("MorphSkillStart")] MorphSkillStart = 11,
    [StringValue("SwitchAutoMode")] SwitchAutoMode = 12,
    [StringValue("DialogEnd")] DialogEnd = 13,
    [StringValue("HitReact")] HitReact = 14,
    [StringValue("HitLift")] HitLift = 15,
    [StringValue("Death")] Death = 16,
    [StringValue("AtkTargetDeath")] AtkTargetDeath = 17,
    [StringValue("WantedEscape")] WantedEscape = 18,
    [StringValue("WantedExit")] WantedExit = 19,
    [StringValue("RollClick")] RollClick = 20,
    [StringValue("CutsceneFinish")] CutsceneFinish = 21,
}
