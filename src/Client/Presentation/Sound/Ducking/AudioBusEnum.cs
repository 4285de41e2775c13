namespace Client.Presentation;

/// <summary>The buses of the mixer. Each is called there as it is here, unless it names another text.</summary>
public enum AudioBusEnum
{
    [StringValue("NO BUS")]
    NoBus,
    Monkey,
    MonkeySkill,
    MonkeySkillHit,
    MonkeyAttackHit,
    MonkeyArmorAttackHit,
    ZiXia,
    ZiXiaSkill,
    ZiXiaSkillHit,
    ZiXiaAttackHit,
    ZiXiaArmorAttackHit,
    Minion,
    HumanMinionDeath,
    BeastMinionDeath,
    FemaleMinionDeath,
    Boss,
    Global,
}

internal static class AudioBusNames
{
    public static string BusName(this AudioBusEnum bus) => CommonFunc.GetStringValue(bus) ?? bus.ToString();
}
