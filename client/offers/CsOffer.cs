namespace Mrvn;

/// <summary>What the hero can do right where it stands. Of several, the lower number goes first.</summary>
public enum EnInteraction { None, MainQuest, SecretLetter, MysteryBox, DimensionRaid, GuildAltarSpellInjection, GuildMission, Dungeon, TrueHeroQuest, SubQuest, GuildFarm, NpcDialog }

/// <summary>A work that the player begins with the button beside the attack, while the hero stands at the right place.</summary>
public abstract class CsOffer(EnInteraction enInteraction, params ReadOnlySpan<object> sources) : CsWork(sources)
{
    /// <summary>The hero stands where it can be done.</summary>
    bool m_bNear;
    bool m_bWanted;

    public EnInteraction Interaction => enInteraction;

    public virtual string Icon => "GUI/MainUI/ico_interaction_detail_2";

    /// <summary>Who sits on a cart can do it too.</summary>
    public virtual bool IsForRiders => false;

    /// <summary>The quest asks for it now.</summary>
    protected virtual bool IsAsked => true;

    public bool IsOn => m_bWanted && IsAsked;

    public event Delegate<CsOffer>? EventChanged;

    /// <summary>The player has pressed the button.</summary>
    public abstract void Accept();

    /// <summary>The hero has come near, or has left.</summary>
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

    /// <summary>It may begin anew, if the hero still stands there.</summary>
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

    /// <summary>A lesson that the player hasn't seen yet.</summary>
    protected static void Teach(EnTutorialType enTutorialType)
    {
        if (CsConfiguration.Instance.GetTutorialKey(enTutorialType))
            Hub.OnEventReferenceTutorial(enTutorialType);
    }

    /// <summary>The hero is on the ground of another nation.</summary>
    protected static bool IsAbroad => Data.MyHeroInfo is { Nation: { } nation } hero && hero.InitEntranceLocationParam != nation.NationId;
}
