/*
 * Sends the wing commands and two queries about other heroes, and applies the answers. The
 * callbacks given to Command keep in fields what the handlers need later: the wing, the wing part
 * or the hero asked about. The queries also remember what the player had open or wished for, so
 * that an answer which comes too late is dropped. Wing handlers change MyHero before they notify
 * the Hub, and both enchant responses share ApplyWingEnchant.
 */
using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

// The hero's wings, and queries about other heroes.
public partial class CsCommandEventManager
{
    /// <summary>Whoever is this near to another hero has reached him.</summary>
    const float c_flBeside = 10;

    Guid m_guidHeroId;

    /// <summary>
    /// The player's wish when the position was asked for, or null if there was none. The handler
    /// compares it with the current wish.
    /// </summary>
    object? m_wish;
    /// <summary>
    /// The value of EscapeKey.Opened when the hero info was asked for. If it differs when the
    /// response arrives, the response is ignored.
    /// </summary>
    int m_nOpened;
    int m_nWingId;
    int m_nWingPartId;

    public bool SendHeroInfo(Guid guidHeroId) =>
        Command(new HeroInfoCommandBody { heroId = guidHeroId }, () => (m_guidHeroId, m_nOpened) = (guidHeroId, EscapeKey.Opened));

    /// <summary>The player's hero goes there.</summary>
    public void SendHeroPosition(Guid guidHeroId) =>
        Command(new HeroPositionCommandBody { heroId = guidHeroId }, () => m_wish = CsMyPlayer.Wish);

    public void SendWingEquip(int nWingId) => Command(new WingEquipCommandBody { wingId = nWingId }, () => m_nWingId = nWingId);

    /// <summary>
    /// Uses the same field as SendWingEnchantTotally, because both responses update the part
    /// through ApplyWingEnchant.
    /// </summary>
    public void SendWingEnchant(int nWingPartId) =>
        Command(new WingEnchantCommandBody { wingPartId = nWingPartId }, () => m_nWingPartId = nWingPartId);

    public void SendWingEnchantTotally(int nWingPartId) =>
        Command(new WingEnchantTotallyCommandBody { wingPartId = nWingPartId }, () => m_nWingPartId = nWingPartId);

    /// <summary>
    /// Only the wing is remembered. The piece type is sent but not needed again, as the response
    /// brings the changed slots.
    /// </summary>
    public void SendWingMemoryPieceInstall(int nWingId, int nWingMemoryPieceType) => Command(
        new WingMemoryPieceInstallCommandBody { wingId = nWingId, wingMemoryPieceType = nWingMemoryPieceType },
        () => m_nWingId = nWingId
    );

    /// <summary>The response doesn't say which hero it describes. It must not cover what the player has opened since.</summary>
    void OnEventResHeroInfo(int nReturnCode, HeroInfoResponseBody responseBody)
    {
        if (Succeeded(nReturnCode, "A15_ERROR_001", 1) && m_nOpened == EscapeKey.Opened)
            Hub.OnEventHeroInfo(new(m_guidHeroId, responseBody) { RankNo = responseBody.rankNo });
    }

    void OnEventResHeroPosition(int nReturnCode, HeroPositionResponseBody responseBody)
    {
        // "&&" binds before "||": the answer is dropped on failure, or if there is a wish now and
        // it isn't the remembered one. Asked under wish A, it is dropped under wish B, but
        // followed under A or when no wish is left.
        if (!Succeeded(nReturnCode) || CsMyPlayer.Wish is { } wish && !wish.Equals(m_wish))
            return;
        if (!responseBody.isLoggedIn)
        {
            Toast("A36_TXT_04020", EnToastType.Error);
            return;
        }
        // Only continents can be travelled to from elsewhere. The hero's own location is let
        // through first, so two heroes in the same place pass even if it isn't a continent.
        if (responseBody.locationId != MyHero.LocationId && CsGameData.Instance.GetContinent(responseBody.locationId) == null)
        {
            Toast("A36_TXT_INSIDE", EnToastType.Error);
            return;
        }
        // Translated once, because both the distance check and the call to the world need the
        // client's coordinates.
        var vtPosition = CsMrvnSession.Translate(responseBody.position);
        if (IsExpectedHere(responseBody, vtPosition))
        {
            Toast("A36_TXT_EXPECTED", EnToastType.Error);
            return;
        }
        // This handler shows no message of its own when entry is refused.
        if (!GoTo.MayEnter(responseBody.locationId))
            return;
        // Reuses the request for party calls, so the hero sets off in the same way for both.
        ToIngame.OnEventPartyCalled(responseBody.locationId, responseBody.locationParam, vtPosition);
        Hub.OnEventHeroPosition();
    }

    /// <summary>
    /// The other hero's client is still loading the next place. Whoever already stands where he was seen last, or will appear, would go
    /// there again and again.
    /// </summary>
    static bool IsExpectedHere(HeroPositionResponseBody there, Vector3 vtPosition) =>
        there.placeInstanceId == default
        && (there.locationId, there.locationParam) == (MyHero.LocationId, MyHero.InitEntranceLocationParam)
        && CsMyPlayer.Is(hero => hero.IsTargetInDistance(vtPosition, c_flBeside));

    void OnEventResWingEquip(int nReturnCode, WingEquipResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode))
            return;
        // The response is not asked which wing it was; the id comes from SendWingEquip.
        MyHero.EquippedWingId = m_nWingId;
        Hub.OnEventWingEquip();
        // The views are told first and the world second. Both find the new EquippedWingId already
        // set.
        ToIngame.OnEventWingEquip();
    }

    void OnEventResWingEnchant(int nReturnCode, WingEnchantResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A22_ERROR_001", 1))
            return;
        ApplyWingEnchant(
            responseBody.changedEnchant,
            responseBody.wingStep,
            responseBody.wingLevel,
            responseBody.wingExp,
            responseBody.addedWing
        );
        MergeSlots(responseBody.changedInventorySlots);
        ApplyStrength(responseBody.maxHp);
        Hub.OnEventWingEnchant();
    }

    void OnEventResWingEnchantTotally(int nReturnCode, WingEnchantTotallyResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode))
            return;
        // Takes the same steps as the single enchant; the response has the final values, so
        // nothing has to be added up.
        ApplyWingEnchant(
            responseBody.changedEnchant,
            responseBody.wingStep,
            responseBody.wingLevel,
            responseBody.wingExp,
            responseBody.addedWing
        );
        MergeSlots(responseBody.changedInventorySlots);
        ApplyStrength(responseBody.maxHp);
        Hub.OnEventWingEnchantTotally();
    }

    /// <summary>
    /// Step, level and exp replace the hero's values. The part comes from m_nWingPartId and is
    /// skipped if the hero doesn't have it, but the other values are still written.
    /// </summary>
    void ApplyWingEnchant(PDHeroWingEnchant enchant, int nStep, int nLevel, int nExp, PDHeroWing? addedWing)
    {
        MyHero.GetHeroWingPart(m_nWingPartId)?.UpdateHeroWingEnchant(enchant);
        (MyHero.WingStep, MyHero.WingLevel, MyHero.WingExp) = (nStep, nLevel, nExp);
        // An enchant may bring a new wing; null means that it didn't.
        if (addedWing != null)
            MyHero.AddHeroWing(addedWing);
    }

    /// <summary>The first wing is equipped automatically, unless another command is pending.</summary>
    void OnEventEvtWingAcquisition(SEBWingAcquisitionEventBody eventBody)
    {
        // The wing has to be in the hero's list before listeners are told and before it is
        // equipped.
        MyHero.AddHeroWing(eventBody.wing);
        MyHero.UpdateBattlePower(false);
        Hub.OnEventWingAcquisition();
        // Id 0 means that no wing is worn. If wing 5 comes first, it is equipped; when wing 6
        // follows, EquippedWingId is 5 and nothing is sent.
        if (MyHero.EquippedWingId == 0)
            SendWingEquip(eventBody.wing.wingId);
    }

    void OnEventResWingMemoryPieceInstall(int nReturnCode, WingMemoryPieceInstallResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A118_ERROR_001", 2))
            return;
        // The response describes the wing's new step and slots but m_nWingId says which wing they
        // belong to.
        MyHero.UpdateHeroWing(m_nWingId, responseBody.memoryPieceStep, responseBody.changedWingMemoryPieceSlots);
        MergeSlots(responseBody.changedInventorySlots);
        ApplyStrength(responseBody.maxHP, responseBody.hp);
        Hub.OnEventWingMemoryPieceInstall();
    }
}
