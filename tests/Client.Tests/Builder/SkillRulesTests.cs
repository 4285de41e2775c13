/*
 * Checks that the build follows a skill through its table row, the animator and the templates, and
 * names the place of a mistake that would freeze or mute it. A complete set of sources is kept in
 * a dictionary and must build without a problem. Each case copies that set, spoils one file, and
 * expects exactly one message. Every build writes the whole set again, which also wipes out the
 * fault of the case before.
 */
using ContentBuilder;

namespace Client.Tests.Builder;

public sealed class SkillRulesTests : IDisposable
{
    /// <summary>
    /// These paths are both the keys of the sound set and the beginnings of the expected messages,
    /// so they must be spelt as the build prints them.
    /// </summary>
    private const string Animator = "art/thief.animator";
    private const string Thief = "bundles/Monster/Foe/Thief.template";
    private const string Cook = "bundles/Equipment/Clothes/Cook/Cook.template";
    private const string Skills = "tables/SkillMetaData.csv";

    private readonly HeadlessHost _host = new();

    // A thief with a blow and a skill of two cuts, and a cook with a combo.
    private readonly Dictionary<string, string> _sound = new()
    {
        [Animator] = """
            parameters: { Attack: bool, Skill1: bool }
            states:
              Idle: { clip: none }
              Attack: { clip: none }
              Skill1: { clip: none }
              Strike1: { clip: none }
            transitions:
              - { from: Idle, to: Attack, when: Attack }
              - { from: Idle, to: Skill1, when: Skill1 }
              - { from: Skill1, to: Strike1, at: 0.5 }
              - { from: Attack, to: Idle, at: 1 }
              - { from: Strike1, to: Idle, at: 1 }
            """,
        [Thief] = """
            Animator: { controller: art/thief.animator }
            EquipmentManager: { equipmentInfos: [{ name: Knife }] }
            AnimatorStateEventSystem:
              animatorStateEventSets:
                - state: Attack
                  damageEvents: [{ equipmentName: Knife, damageID: "60" }]
                - state: Skill1
                  damageEvents:
                    - { equipmentName: Knife, damageID: "61" }
                    - { equipmentName: Knife, damageID: "61", time: 0.4 }
            """,
        [Cook] = """
            Animator: { controller: art/thief.animator }
            Client.Players.Player:
            NormalAttack:
              moves: [{ name: Attack, skillId: 10 }]
            """,
        ["tables/MonsterMetaData.csv"] = "ID,model,attackID,Skill\n1,Foe/Thief,60,61",
        ["tables/RoleMetaData.csv"] = "ID,schoolName,att\n1,Cook,10",
        ["tables/DamageMetaData.csv"] = "damageID,correspondSkill\n60,60\n61,61",
        [Skills] = "skillID,firstAct,damageInterval,damageTimes\n10,Attack,,\n60,Attack,1,1\n61,Skill1;Strike1,1,2",
    };

    /// <summary>
    /// Only the borrowed file is there at first; it names the parameters that start an animator's
    /// states. The other sources are written before each build.
    /// </summary>
    private readonly FixturePackage _package = new FixturePackage().Borrow("shared/monsters/Skills.json");

    public void Dispose()
    {
        _package.Dispose();
        _host.Dispose();
    }

    [Fact]
    public void What_would_freeze_or_mute_a_skill_is_named_where_it_was_written()
    {
        (string File, string Good, string Bad, string Problem)[] faults =
        [
            (Skills, "Strike1", "Strike2", $"{Skills}:4: firstAct: the animator of {Thief} has no state \"Strike2\""),
            (Skills, "Skill1;Strike1", "Skill1;Attack", $"{Skills}:4: firstAct: in the animator of {Thief}, \"Attack\" does not follow \"Skill1\""),
            (Skills, "Skill1;Strike1", "Strike1", $"{Skills}:4: firstAct: shared/monsters/Skills.json names no parameter that starts \"Strike1\""),
            (Skills, "1,2", "1,1", $"{Skills}:4: damageTimes: {Thief} strikes 2 times within 1 s"),
            (Animator, "{ from: Strike1, to: Idle, at: 1 }", "{ from: Strike1, to: Skill1, at: 1 }", $"{Animator}:12: \"Strike1\" leads back to \"Skill1\" and never to \"Idle\""),
            (Animator, "{ from: Strike1, to: Idle, at: 1 }", "{ from: Strike1, to: Idle, when: Skill1 }", $"{Animator}:6: No way leads out of \"Strike1\""),
            (Animator, "{ from: Strike1, to: Idle, at: 1 }", "{ from: Strike1, to: Idle, at: 0.9 }", $"{Animator}:12: \"Strike1\" must not be left before its end"),
            (Animator, "to: Skill1, when: Skill1", "to: Skill1, when: Attack", $"{Animator}:5: No way leads from \"Idle\" to \"Skill1\" when \"Skill1\" is set"),
            (Thief, "damageID: \"60\"", "damageID: \"61\"", $"{Thief}:6: damageID: 61 is a blow of skill 61 (DamageMetaData, correspondSkill), but \"Attack\" is played by skill 60"),
            (Cook, "skillId: 10", "skillId: 60", $"{Cook}:4: skillId: 60 is not the combo's skill that plays \"Attack\", which is 10"),
        ];

        // No problem of any kind is allowed here, because the cases below count every message.
        Assert.Empty(ProblemsWith(_sound));
        Assert.All(faults, fault =>
        {
            // Guards the cases themselves: if a sound text is edited and the piece to replace is
            // gone, the replacement would change nothing, and this line says so first.
            Assert.Contains(fault.Good, _sound[fault.File]);
            // The copy keeps the shared set sound for the next case.
            var flawed = new Dictionary<string, string>(_sound) { [fault.File] = _sound[fault.File].Replace(fault.Good, fault.Bad) };
            // One mistake must give one message, so a rule may not add follow-up reports about the
            // same fault.
            Assert.StartsWith(fault.Problem, Assert.Single(ProblemsWith(flawed)));
        });
    }

    private string[] ProblemsWith(Dictionary<string, string> files)
    {
        // Unspoilt files are written as well, since one of them may still hold the previous case's
        // fault.
        files.ToList().ForEach(file => _package.Write(file.Key, file.Value));
        return [.. _package.Build().Problems.Select(problem => problem.Message)];
    }
}
