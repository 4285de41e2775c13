using Engine.Interaction;
using message;
using Message;

namespace Play.Tests.Combat;

public sealed class ClassTests
{
    // What the combo and the four skills do to one victim ahead, in order: a damage row and its number of hits.
    private static readonly string[] Blows =
    [
        "1001 1002 1003 1011×2 1012 1021 1022 1031 1041 1042×3",
        "2001 2002 2003 2011×6 2021 2031×4 2032 2041",
        "3001 3002 3003 3011 3021×2 3022 3031 3032 3041",
        "4001×2 4003 4011 4021 4031 4041",
    ];

    public static TheoryData<int, int, float> Conditions()
    {
        TheoryData<int, int, float> all = [];
        for (int job = 1; job <= 4; job++)
        {
            all.Add(job, 15, 0);
            all.Add(job, 30, 0.2f);
            all.Add(job, 60, 0);
        }

        return all;
    }

    [Theory]
    [MemberData(nameof(Conditions))]
    public void Every_blow_lands_as_often_as_it_is_meant_to_and_its_number_is_the_health_that_goes(int job, int frameRate, float delay)
    {
        using var bout = new Bout(new() { Class = job }, frameRate, delay);
        var post = bout.Post(0, 1.9f);

        InputFeed.SetKey(Key.J, true);
        bout.Game.RunUntil(() => bout.Game.Body.Animator!.CurrentState().Is("Attack3"));
        InputFeed.SetKey(Key.J, false);
        bout.Game.Run(1.5f);
        Array.ForEach([Key.Digit1, Key.Digit2, Key.Digit3, Key.Digit4], bout.Cast);
        bout.Game.Run(1);

        var hits = bout.Hits.Select(hit => hit.targetInfos.Single()).Where(hit => hit.targetId == post.Id && hit.damageId[0] != '5');
        Assert.Equal(Blows[job - 1], string.Join(' ', hits.CountBy(hit => hit.damageId).Select(row => row.Value > 1 ? $"{row.Key}×{row.Value}" : row.Key)));
        Assert.Empty(bout.Refusals);
        Assert.All(bout.Game.Heard.OfType<S2C_CastSkillResult>(), result => Assert.Equal(0, result.error?.id ?? 0));

        // Also the ticks of bleeding and burning, which the server announces.
        var taken = bout.Game.Heard.OfType<S2C_RoleHPChange>().Where(change => change.targetId == post.Id).Select(change => (int)-change.blood);
        Assert.Equal(taken.Order(), bout.Numbers.Where(number => number.targetType == Client.Combat.DamageWaveConfig.ENEMY).Select(number => (int)number.damage).Order());
    }
}
