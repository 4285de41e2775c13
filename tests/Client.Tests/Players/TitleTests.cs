/*
 * Checks that a title template is kept while references to it are counted and leaves the proxy
 * through a check command at zero.
 */
using Client.Players;
using Engine.Content;

namespace Client.Tests.Players;

public sealed class TitleTests
{
    [Fact]
    public void A_template_is_dropped_only_when_its_last_plate_has_let_go()
    {
        using var client = new TestClient().With(typeof(TitleProxy), typeof(TitleCommand));
        var titles = ProxyUtil.TitleProxy!;
        titles.AddTitlePrefab("Keeper", new Template(Node.CreateDormant("Keeper")));
        titles.AddTitlePrefabRef("Keeper");
        titles.AddTitlePrefabRef("Keeper");
        // Two references were added, so the first removal leaves one and the check keeps the
        // template; the second leaves none and the check drops it.
        foreach (bool isKept in new[] { true, false })
        {
            titles.RemoveTitlePrefabRef("Keeper");
            client.Send("Title", "CheckAndRemoveTitlePrefab");
            Assert.Equal(isKept, titles.GetTitlePrefab("Keeper", out _));
        }

        titles.RemoveTitlePrefabRef("Keeper");
        Faults.AssertSingle("[Noharm]The titlePrefabRef is not existed. titleName:Keeper");
    }
}
