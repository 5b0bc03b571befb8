namespace Mrvn;

/// <summary>Whom the hero strikes by himself.</summary>
public enum EnFoes
{
    /// <summary>Nobody. The player decides about each blow.</summary>
    Nobody,

    /// <summary>The enemy whom the player has clicked, and afterwards whoever attacks the hero.</summary>
    ThisOne,

    /// <summary>Whoever attacks the hero. His quest is over, but its monsters may not know that.</summary>
    Attackers,
    Everybody,

    /// <summary>What the quest asks for, and whoever attacks the hero in the meantime.</summary>
    OfQuest,
}

/// <summary>What has begun a fight. The switch is that of the battle mode.</summary>
public enum EnFightStarter { Hand, Switch, Quest }

/// <summary>
/// Whom the hero strikes, who has begun that, and with which skills he fights. The <see href="../README.md">guide</see> says what ends it.
/// </summary>
public sealed record CsFight
{
    public static CsFight None => new(EnFoes.Nobody, EnFightStarter.Hand, EnBattleMode.None);

    public static CsFight AgainstThisOne => new(EnFoes.ThisOne, EnFightStarter.Hand, EnBattleMode.Manual);

    /// <summary>Begun with the attack button.</summary>
    public static CsFight AgainstEverybody => new(EnFoes.Everybody, EnFightStarter.Hand, EnBattleMode.Manual);
    public static CsFight ForQuest => new(EnFoes.OfQuest, EnFightStarter.Quest, EnBattleMode.Auto);

    CsFight(EnFoes enFoes, EnFightStarter enStarter, EnBattleMode enMode) => (Foes, Starter, Mode) = (enFoes, enStarter, enMode);

    public EnFoes Foes { get; private init; }
    public EnFightStarter Starter { get; }
    public EnBattleMode Mode { get; private init; }

    /// <summary>How the hero fights on in a quest after a talk, work or a ride.</summary>
    public EnBattleMode QuestMode { get; private init; } = EnBattleMode.Auto;

    public bool IsForQuest => Foes == EnFoes.OfQuest;

    /// <summary>The hero doesn't look for others. The fight ends when nobody attacks him any more.</summary>
    public bool IsDefence => Foes is EnFoes.ThisOne or EnFoes.Attackers;

    /// <summary>What the player has chosen with the switch stays, and one quest continues the fight of another.</summary>
    public bool GivesWayToQuest => Starter != EnFightStarter.Switch && !IsForQuest;

    /// <summary>What the switch of the battle mode does. During a quest, it only changes how the hero fights, or lets him rest.</summary>
    public CsFight Switch(EnBattleMode enMode) =>
        IsForQuest ? this with { Mode = enMode, QuestMode = enMode == EnBattleMode.None ? EnBattleMode.Auto : enMode }
        : enMode == EnBattleMode.None ? None
        : new(EnFoes.Everybody, EnFightStarter.Switch, enMode);

    public CsFight Interrupt() => IsForQuest ? this with { Mode = EnBattleMode.None } : None;

    public CsFight EndQuest() => this with { Foes = EnFoes.Attackers };
}
