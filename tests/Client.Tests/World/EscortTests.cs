/*
 * Checks how EscortProxy reads destinations, looks up copies in the global table and handles the
 * answer to ending an escort. Input arrives as "Escort" notifications or server messages; results
 * are read from the proxy and from counted notifications.
 */
using Client.Resources;
using Client.World;
using message;

namespace Client.Tests.World;

public sealed class EscortTests : MapTest
{
    public EscortTests() => Table(MetaDataConst.GLOBAL_PARAM, """ "__global": {"yaBiaoLuJling": ["1#2", "1#3#305", "1#x"]} """);

    private static EscortProxy Escort => ProxyUtil.EscortProxy!;

    [Theory]
    [InlineData("12|2|305|10|20", "invalid escortDst. escortDst.Length:5")]
    [InlineData("12|4|305|10|20|3", "invalid escortDst. escortDstStr:")]
    [InlineData("12|3|305|10|20|3", "invalid escortDst. escortDstStr:")]
    public void A_faulty_destination_does_not_block_the_good_one_and_a_repeated_one_changes_nothing(string faulty, string error)
    {
        Client.Send("Escort", "UpdateEscortDst", faulty);
        Client.AssertLogged(error);

        Client.Send("Escort", "UpdateEscortDst", "12|2|305|-10|20|3");
        // This names quest 12 again with other values, and the destination stored before must
        // survive it.
        Client.Send("Escort", "UpdateEscortDst", "12|1|2|0|0|0");

        Assert.Equivalent(new EscortDestination { QuestID = 12, CopyMetaID = 305, PosX = -10, PosZ = 20, ErrorRadius = 3 }, Escort.EscortDst);
        // All three table entries count, even "1#x". 305 is found in the second entry, while 2
        // gives -1 although "1#2" contains it.
        Assert.Equal((3, 2, -1), (Escort.GetCopyCount(), Escort.GetCopyIndex(305), Escort.GetCopyIndex(2)));
    }

    [Fact]
    public void A_refused_end_is_tried_again_five_times_and_an_accepted_one_stops_auto_play()
    {
        // Seven refusals give only five timers, so retrying stops at a limit, and none of them
        // stops the AI.
        for (int refusals = 0; refusals < 7; refusals++)
        {
            Receive(Escort, new S2C_EndEscort { error = new() { id = 1 } });
        }

        Assert.Equal((5, 0), (CountOf("Timer", "AddTimer"), CountOf("AI", "StopMasterAI")));

        Receive(Escort, new S2C_EndEscort());
        Assert.Equal(1, CountOf("AI", "StopMasterAI"));
    }
}
