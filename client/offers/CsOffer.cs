namespace Mrvn;

/// <summary>What the hero can do on the spot. When an offer ends, the remaining one with the lowest value takes its place.</summary>
public enum EnInteraction
{
    None,
    MainQuest,
    SecretLetter,
    MysteryBox,
    DimensionRaid,
    GuildAltarSpellInjection,
    GuildMission,
    Dungeon,
    TrueHeroQuest,
    SubQuest,
    GuildFarm,
    NpcDialog,
}

/// <summary>Something the player can start with the button beside the attack button while the hero is in the right place.</summary>
public abstract class CsOffer(EnInteraction enInteraction, params ReadOnlySpan<object> sources) : CsWork(sources)
{
    /// <summary>The hero is in the right place.</summary>
    bool m_bNear;
    bool m_bWanted;

    public EnInteraction Interaction => enInteraction;

    public virtual string Icon => "GUI/MainUI/ico_interaction_detail_2";

    /// <summary>Also available while riding a cart.</summary>
    public virtual bool IsForRiders => false;

    /// <summary>Where it is, for people and things that may stand beside each other.</summary>
    public virtual Vector3? Place => null;

    /// <summary>It counts as so many metres farther away than it is, because the player rather means something else.</summary>
    public virtual float Handicap => 0;

    /// <summary>The quest currently asks for it.</summary>
    protected virtual bool IsAsked => true;

    public bool IsOn => m_bWanted && IsAsked;

    public event Delegate<CsOffer>? EventChanged;

    /// <summary>The player has pressed the button.</summary>
    public abstract void Accept();

    /// <summary>The hero has entered or left the area.</summary>
    protected void Near(bool bNear)
    {
        m_bNear = bNear;
        Want(bNear);
    }

    protected override void Begin(string? strText, float flSeconds)
    {
        base.Begin(strText, flSeconds);
        Want(false);
    }

    /// <summary>Offers it again if the hero is still in the area.</summary>
    protected internal override void End()
    {
        base.End();
        Want(m_bNear);
    }

    internal void Forget()
    {
        (m_bNear, m_bWanted) = (false, false);
        base.End();
    }

    void Want(bool bWanted)
    {
        m_bWanted = bWanted;
        EventChanged?.Invoke(this);
    }

    /// <summary>Stops a hero whom the player is still steering, or has sent somewhere by a click.</summary>
    protected static void StandStill()
    {
        ToUI.OnEventJoystickReset();
        if (Data.MyHeroTransform is var hero && hero != null && hero.Find<CsMyPlayer>() is { State: CsHero.EnState.MoveByTouch } player)
            player.ChangeState(CsHero.EnState.Idle);
    }

    /// <summary>Shows a tutorial unless the player has already seen it.</summary>
    protected static void Teach(EnTutorialType enTutorialType)
    {
        if (CsConfiguration.Instance.GetTutorialKey(enTutorialType))
            Hub.OnEventReferenceTutorial(enTutorialType);
    }

    /// <summary>The hero is in another nation's territory.</summary>
    protected static bool IsAbroad => Data.MyHeroInfo is { Nation: { } nation } hero && hero.InitEntranceLocationParam != nation.NationId;
}
