namespace Mrvn;

/// <summary>How the hero arrives at the next continent.</summary>
public enum EnMyHeroEnterType
{
    InitEnter, PrevContinent, ReturnScroll, Revival, Portal, ContinentTransmission, NationTransmission, SaftyAreaEnter,
    GuildCallTransmission, NationWarJoin, NationWarTransmission, NationWarNpcTransmission, NationWarRevive,
    NationWarCallTransmission, NationCallTransmission,
}
