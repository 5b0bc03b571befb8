/*
 * Passes changes of a hero's gear, costume, guild, title, creature, fishing and alliances on to
 * the hero objects that show them. Changes of the player's hero go through Mine and often carry no
 * details, which are then read from a manager such as CsCostumeManager. Those of another hero come
 * with his id and go through Other, which can hold them for his arrival. News that concerns all
 * other heroes at once goes through AllOthers, which reaches just those already in m_dicHeros.
 */
using System.Runtime.CompilerServices;
using ClientCommon;

namespace Mrvn;

// Equipment, name plates and companions of heroes.
public abstract partial class CsSceneIngame
{
    void OnEventEvtHeroMainGearEquip(SEBHeroMainGearEquipEventBody e) =>
        Other(e.heroId, hero => hero.NetEventHeroMainGearEquip(e.heroMainGear.id, e.heroMainGear.mainGearId, e.heroMainGear.enchantLevel));

    void OnEventEvtHeroMainGearUnequip(SEBHeroMainGearUnequipEventBody e) =>
        Other(e.heroId, hero => hero.NetEventHeroMainGearUnequip(e.heroMainGearId));

    void OnEventEvtHeroEquippedWingChanged(SEBHeroEquippedWingChangedEventBody e) =>
        Other(e.heroId, hero => hero.NetEventHeroEquippedWingChanged(e.wingId));

    // Costumes and artifacts

    void OnEventCostumeEquip(int nCostumeId, int nCostumeEffectId) =>
        Mine(hero => hero.NetEventCostumeEquip(nCostumeId, nCostumeEffectId), nameof(OnEventCostumeEquip));
    void OnEventCostumeUnequip() => Mine(hero => hero.NetEventCostumeUnequip(), nameof(OnEventCostumeUnequip));

    /// <summary>The effect may be for a costume that the hero isn't wearing.</summary>
    void OnEventCostumeEffectApply() =>
        Mine(
            hero => hero.NetEventCostumeEffectApply(CsCostumeManager.Instance.GetMyHeroCostumeEffectId()),
            nameof(OnEventCostumeEffectApply)
        );

    /// <summary>
    /// Equips instead of unequipping, with the costume and effect that CsCostumeManager holds when
    /// this runs. The manager must therefore have dealt with the expiry before the event is raised,
    /// or the hero would put on the old costume again.
    /// </summary>
    void OnEventCostumePeriodExpired() =>
        Mine(
            hero =>
                hero.NetEventCostumeEquip(
                    CsCostumeManager.Instance.GetMyHeroCostumeId(),
                    CsCostumeManager.Instance.GetMyHeroCostumeEffectId()
                ),
            nameof(OnEventCostumePeriodExpired)
        );
    void OnEventHeroCostumeEquipped(Guid guidHeroId, int nCostumeId, int nCostumeEffectId) =>
        Other(guidHeroId, hero => hero.NetEventCostumeEquip(nCostumeId, nCostumeEffectId));
    void OnEventHeroCostumeUnequipped(Guid guidHeroId) => Other(guidHeroId, hero => hero.NetEventCostumeUnequip());
    void OnEventHeroCostumeEffectApplied(Guid guidHeroId, int nCostumeEffectId) =>
        Other(guidHeroId, hero => hero.NetEventCostumeEffectApply(nCostumeEffectId));
    /// <summary>
    /// Both events end here because neither brings any details: the hero is just told that his
    /// artifact has changed.
    /// </summary>
    [Hears("EventArtifactEquip", "EventArtifactOpened")]
    void OnEventArtifactEquip() => Mine(hero => hero.NetEventArtifactEquip());
    void OnEventHeroEquippedArtifactChanged(Guid guidHeroId, int nArtifactNo) =>
        Other(guidHeroId, hero => hero.NetEventHeroEquippedArtifactChanged(nArtifactNo));

    // Guild

    void OnEventGuildCreate() => UpdateMyGuild();
    void OnEventGuildInvitationAccept() => UpdateMyGuild();
    void OnEventGuildApplicationAccepted() => UpdateMyGuild();
    void OnEventGuildMasterTransfer() => UpdateMyGuild();
    void OnEventGuildExit(int nContinentId) => UpdateMyGuild();
    void OnEventGuildBanished(int nContinentId) => UpdateMyGuild();

    /// <summary>
    /// C# fills in strNews with the name of the calling method, so OnEventGuildExit logs
    /// "OnEventGuildExit". A helper put in between would log its own name instead.
    /// </summary>
    void UpdateMyGuild([CallerMemberName] string strNews = "") => Mine(hero => hero.NetMyGuildHUDUpdate(), strNews);

    /// <summary>
    /// For news that names the member concerned. The name plate is updated if that is the player's
    /// hero; otherwise the two log lines are all that happens. Mine gets no text, as that would log
    /// the event a third time.
    /// </summary>
    void UpdateMyGuild(Guid guidConcerned, [CallerMemberName] string strNews = "")
    {
        Note($"1. {strNews}");
        Note($"2. {strNews}   MyHero = {IsMine(guidConcerned)}");
        if (IsMine(guidConcerned))
            Mine(hero => hero.NetMyGuildHUDUpdate());
    }

    void OnEventHeroGuildInfoUpdated(Guid guidHeroId, Guid guidGuildId, string strGuildName, int nGuildMemberGrade)
    {
        Note(nameof(OnEventHeroGuildInfoUpdated));
        // The player's hero isn't normally in m_dicHeros, so without this check Other would hand
        // his update to m_heroArrivals. His own name plate is updated through UpdateMyGuild.
        if (!IsMine(guidHeroId))
            Other(guidHeroId, hero => hero.NetHeroGuildInfoUpdated(guidGuildId, strGuildName, nGuildMemberGrade));
    }

    /// <summary>
    /// Just the appointee's id counts here, so the player's name plate isn't updated when he is the
    /// one who appoints.
    /// </summary>
    void OnEventGuildAppointed(
        Guid guidAppointerId,
        string strAppointerName,
        int nAppointerGrade,
        Guid guidAppointeeId,
        string strAppointeeName,
        int nAppointeeGrade
    ) => UpdateMyGuild(guidAppointeeId);
    void OnEventGuildMasterTransferred(Guid guidTransfererId, string strTransfererName, Guid guidTransfereeId, string strTransfereeName) =>
        UpdateMyGuild(guidTransfereeId);

    // Titles

    void OnEventDisplayTitleSet() => Mine(hero => hero.NetEventDisplayTitleChange(), nameof(OnEventDisplayTitleSet));
    /// <summary>
    /// The title's id isn't passed on: the player's hero is told of a change without details, while
    /// another hero gets the id of the new title.
    /// </summary>
    void OnEventTitleLifetimeEnded(int nTitleId) => Mine(hero => hero.NetEventDisplayTitleChange(), nameof(OnEventTitleLifetimeEnded));
    void OnEventHeroDisplayTitleChanged(Guid guidHeroId, int nTitleId) =>
        Other(guidHeroId, hero => hero.NetEventHeroDisplayTitleChange(nTitleId), nameof(OnEventHeroDisplayTitleChanged));

    // Companions

    void OnEventCreatureParticipate()
    {
        // The event doesn't say which creature it is, so the manager is asked. If it has none for
        // that id, nothing happens.
        if (CsCreatureManager.Instance.GetHeroCreature(CsCreatureManager.Instance.ParticipatedCreatureId) is { } creature)
            Mine(hero => hero.NetEventCreatureParticipated(creature.Creature));
    }

    void OnEventCreatureParticipationCancel() => Mine(hero => hero.NetEventCreatureParticipationCanceled());
    void OnEventHeroCreatureParticipated(Guid guidHeroId, int nCreatureId) =>
        Other(guidHeroId, hero => hero.NetEventCreatureParticipated(Data.GetCreature(nCreatureId)));
    void OnEventHeroCreatureParticipationCanceled(Guid guidHeroId) =>
        Other(guidHeroId, hero => hero.NetEventCreatureParticipationCanceled());

    // Fishing

    /// <summary>Riders dismount at the water. Drivers don't, or they would lose their carts on the way.</summary>
    void OnEventFishingZone(bool bEnter, int nSpotId)
    {
        if (bEnter && m_csPlayer != null && m_csPlayer.IsTransformationStateMount())
            m_csPlayer.NetEventFishingZoneEnter();
    }

    void OnEventMyHeroFishingStart(Node trArea) => Mine(hero => hero.NetEventFishingStart(trArea));

    /// <summary>A hero who moved on before the server's approval arrived no longer holds the rod.</summary>
    void OnEventFishingStart() => Mine(hero =>
    {
        // In the Fishing state nothing is left to do, so the hero must have entered it before the
        // approval comes. Otherwise the manager is told to cancel.
        if (hero.State != CsHero.EnState.Fishing)
            CsFishingQuestManager.Instance.FishingCancel();
    });

    void OnEventFishingCanceled() => Mine(hero => hero.NetEventFishingStop());

    void OnEventFishingCastingCompleted(bool bLevelup, long lExp, bool bBaitEnable)
    {
        // With bait left the hero's state isn't touched and he fishes on. Without it he stops just
        // as after a cancellation.
        if (!bBaitEnable)
            OnEventFishingCanceled();
    }

    /// <summary>
    /// The event names no fishing area, so the hero gets null where the player's own gets trArea.
    /// </summary>
    void OnEventHeroFishingStarted(Guid guidHeroId) => Other(guidHeroId, hero => hero.NetEventFishingStart(null));
    void OnEventHeroFishingCanceled(Guid guidHeroId) => Other(guidHeroId, hero => hero.NetEventFishingStop());
    void OnEventHeroFishingCompleted(Guid guidHeroId) => Other(guidHeroId, hero => hero.NetEventFishingStop());

    // Alliances turn enemies into friends and back.

    void OnEventNationAllianceApplicationAccept(CsNationAlliance csNationAlliance) =>
        ChangeSides(hero => hero.NetEventNationAllianceConcluded());
    void OnEventNationAllianceConcluded(CsNationAlliance csNationAlliance) =>
        ChangeSides(hero => hero.NetEventNationAllianceConcluded());
    void OnEventNationAllianceBreak() => ChangeSides(hero => hero.NetEventNationAllianceBroken());
    void OnEventNationAllianceBroken() => ChangeSides(hero => hero.NetEventNationAllianceBroken());

    void ChangeSides(Action<CsOtherPlayer> action, [CallerMemberName] string strNews = "")
    {
        AllOthers(action, strNews);
        // Carts get their tags anew after the heroes have been told, so SetTag runs when the
        // heroes in view have already handled the change.
        foreach (var cart in Data.ListCartObjectInfo)
            cart.GetCartObject().SetTag();
    }

    [Hears("EventEvtNationNoblesseAppointment", "EventEvtNationNoblesseDismissal")]
    void OnNationNoblesseChanged() => AllOthers(hero => hero.NetEventNationNoblesseChanged());

    /// <summary>
    /// Heroes who are still on their way aren't told, since nothing goes to m_heroArrivals. They
    /// have to arrive with the new state.
    /// </summary>
    protected void AllOthers(Action<CsOtherPlayer> action, string? strNews = null)
    {
        Note(strNews);
        // Works on a copy, so that an action may add heroes to m_dicHeros or remove them without
        // disturbing the loop.
        Array.ForEach(m_dicHeros.Values.ToArray(), action);
    }

    void OnEventHeroJobChanged(Guid guidHeroId, int nJobId) => Other(guidHeroId, hero => hero.NetEventHeroJobChanged(nJobId));
}
