using Client.Ai;

namespace Play.Tests.Ai;

/// <summary>What the tests of auto-play keep looking at.</summary>
internal static class AutoPlay
{
    public static MasterAIType Mode => ProxyUtil.AIProxy!.MasterAIType;

    public static bool IsOff => ProxyUtil.AIProxy!.MasterAIState == PlayerAIState.MANUAL;

    extension(Game game)
    {
        public Vector3 Position => game.Body.Transform.Position;

        /// <summary>Whom the hero has killed, as the server says.</summary>
        public int Kills => game.Heard.OfType<message.S2C_CreatureDie>().Count(death => death.srcObjectID == game.OnServer.Id);

        public message.S2C_CopyEnd? Verdict => game.Heard.OfType<message.S2C_CopyEnd>().LastOrDefault();

        public float DistanceTo(Vector3 point) => (game.Position - point).Flat.Length();
    }
}
