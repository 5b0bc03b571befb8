namespace Mrvn;

/// <summary>Work in the guild's field.</summary>
public sealed class CsOfferGuildFarm() : CsOffer(EnInteraction.GuildFarm, Manager)
{
    static CsGuildManager Manager => CsGuildManager.Instance;

    public override Vector3? Place => Data.GuildFarmQuest?.TargetGuildTerritoryNpc?.Position;

    public override void Accept()
    {
        StandStill();
        Manager.FarmInteraction();
    }

    void OnEventFarmInteractionArea(bool bEnter) => Near(bEnter);
    void OnEventGuildFarmQuestInteractionStart() =>
        Begin(Data.GuildFarmQuest?.InteractionText, Data.GuildFarmQuest?.InteractionDuration ?? 0);

    [Hears("EventGuildFarmQuestInteractionCanceled", "EventMyHeroGuildFarmQuestInteractionCancel")]
    void OnStopped() => End();

    void OnEventGuildFarmQuestInteractionCompleted()
    {
        End();
        Near(false);
    }
}

/// <summary>
/// Spells at the guild altar, cast one after another until the daily limit is reached. The button only appears to resume after an
/// interruption.
/// </summary>
public sealed class CsOfferGuildAltar() : CsOffer(EnInteraction.GuildAltarSpellInjection, Manager)
{
    static CsGuildManager Manager => CsGuildManager.Instance;
    static bool IsFull => Manager.GuildMoralPoint >= (Data.GuildAltar?.DailyHeroMaxMoralPoint ?? 0);

    public override void Accept()
    {
        StandStill();
        Manager.SendGuildAltarSpellInjectionMissionStart();
    }

    void OnEventGuildAltarSpellInjectionMissionStart() => Begin(Say("A68_TXT_00006"), Data.GuildAltar?.SpellInjectionDuration ?? 0);

    void OnEventGuildAltarSpellInjectionMissionCompleted()
    {
        Leave();
        if (!IsFull && !CsMyPlayer.Is(hero => hero.IsAutoPlaying)) // the player may have sent him elsewhere
            Manager.WhenFree(() => Manager.SendGuildAltarSpellInjectionMissionStart());
    }

    [Hears("EventGuildAltarSpellInjectionMissionCanceled", "EventMyHeroGuildAltarSpellInjectionMissionCancel")]
    void OnStopped()
    {
        End();
        Near(Manager.AltarEnter);
    }

    void OnEventGuildAltarGoOut(bool bAltar)
    {
        if (!bAltar)
            Near(false);
    }

    void OnEventGuildAltarDefenseMissionStart() => Near(false);

    void OnEventGuildAltarDonate()
    {
        if (IsFull)
            Near(false);
    }

    void Leave()
    {
        End();
        Near(false);
    }
}

/// <summary>The spirit that a guild mission asks for. It is a continent object with an area of its own.</summary>
public sealed class CsOfferGuildMission() : CsOffer(EnInteraction.GuildMission, CsGuildManager.Instance)
{
    public override void Accept() => CsContinentObjectManager.Instance.ContinentObjectInteractionStart();

    void OnEventGuildSpiritArea(bool bEnter) => Near(bEnter);
    void OnEventGuildMissionComplete() => Near(false);

    /// <summary>When the mission is abandoned beside the spirit, no event follows when the hero leaves its area.</summary>
    void OnEventUpdateMissionState()
    {
        if (CsGuildManager.Instance.GuildMission is not { Type: (int)EnMissionType.GuildSpirit })
            Near(false);
    }
}
