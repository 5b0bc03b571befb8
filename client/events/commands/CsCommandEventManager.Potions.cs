using ClientCommon;

namespace Mrvn;

// Items with a casting time, a cool-down or a duration: potions, the scroll that brings the hero home, and the one that hides it.
public partial class CsCommandEventManager
{
    int m_nInventorySlotIndex;

    /// <summary>The hero drinks automatically, so the player isn't told about refusals.</summary>
    bool m_bDrinksByItself;

    // All potions share the cool-down of one item, and all return scrolls the casting time and cool-down of another.
    static CsItem? PotionTimes => CsGameData.Instance.GetItem(CsUIData.Instance.HpPotionId);
    static CsItem? ReturnScrollTimes => CsGameData.Instance.GetItem(CsUIData.Instance.ReturnScrollId);

    public void SendHpPotionUse(int nInventorySlotIndex) => Command(
        new HpPotionUseCommandBody { inventorySlotIndex = nInventorySlotIndex },
        () => (m_nInventorySlotIndex, m_bDrinksByItself) = (nInventorySlotIndex, false)
    );

    public void DrinkHpPotionByItself(int nInventorySlotIndex)
    {
        if (CsDungeonKind.Now is { AllowsHelp: false } || !CanSend)
            return;
        SendHpPotionUse(nInventorySlotIndex);
        m_bDrinksByItself = true;
    }

    /// <summary>The hero must be able to stand still while reading.</summary>
    public void SendReturnScrollUse(int nInventorySlotIndex)
    {
        if (!CanSend)
            return;
        if (!ToIngame.OnEventReturnScrollUseStart())
            Toast("A55_TXT_02003", EnToastType.Error);
        else
            Command(
                new ReturnScrollUseCommandBody { inventorySlotIndex = nInventorySlotIndex },
                () => m_nInventorySlotIndex = nInventorySlotIndex
            );
    }

    public void SendReturnScrollUseCancel()
    {
        Tell(new CEBReturnScrollUseCancelEventBody());
        CsUIData.Instance.ReturnScrollRemainingCastTime = 0;
    }

    public void SendDistortionScrollUse(int nSlotIndex) =>
        Command(new DistortionScrollUseCommandBody { slotIndex = nSlotIndex }, () => m_nInventorySlotIndex = nSlotIndex);

    /// <summary>The hero sends the same command when he attacks, so <see cref="Handlers"/> has the handler for both.</summary>
    public void SendDistortionCancel() => Command<DistortionCancelResponseBody>(new DistortionCancelCommandBody(), (_, _) => { });

    void OnEventResHpPotionUse(int nReturnCode, HpPotionUseResponseBody responseBody)
    {
        if (nReturnCode != 0 && m_bDrinksByItself || !Succeeded(nReturnCode, "A02_ERROR_012", 3))
            return;
        MergeSlots(responseBody.changedInventorySlot);
        var nRecoveryHp = responseBody.hp - MyHero.Hp;
        MyHero.Hp = responseBody.hp;
        CsUIData.Instance.HpPotionRemainingCoolTime = Time.Real + (PotionTimes?.Value1 ?? 0);
        Hub.OnEventHpPotionUse(nRecoveryHp);
        ToIngame.OnEventHpPotionUse();
    }

    void OnEventResReturnScrollUse(int nReturnCode, ReturnScrollUseResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A02_ERROR_013", 4))
        {
            ToIngame.OnEventReturnScrollUseCancel(); // the hero has already begun to read
            return;
        }
        if (!CsIngameData.Instance.ReturnScroll)
            return; // the hero stopped reading before the response arrived, and the server knows
        CsUIData.Instance.ReturnScrollRemainingCastTime = Time.Real + (ReturnScrollTimes?.Value2 ?? 0);
        Hub.OnEventReturnScrollUseStart();
    }

    void OnEventEvtReturnScrollUseFinished(SEBReturnScrollUseFinishedEventBody eventBody)
    {
        CsUIData.Instance.ReturnScrollRemainingCoolTime = Time.Real + (ReturnScrollTimes?.Value1 ?? 0);
        CsUIData.Instance.ReturnScrollRemainingCastTime = 0;
        MergeSlots(eventBody.changedInventorySlot);
        MyHero.InitEntranceLocationParam = eventBody.targetNationId;
        Hub.OnEventReturnScrollUseFinished(eventBody.targetContinentId);
    }

    /// <summary>A hero who stopped reading by itself may already have begun the next scroll, which must not be cancelled.</summary>
    void OnEventEvtReturnScrollUseCancel(SEBReturnScrollUseCancelEventBody eventBody)
    {
        if (CsUIData.Instance.ReturnScrollRemainingCastTime == 0)
            return;
        CsUIData.Instance.ReturnScrollRemainingCastTime = 0;
        ToIngame.OnEventReturnScrollUseCancel();
    }

    void OnEventResDistortionScrollUse(int nReturnCode, DistortionScrollUseResponseBody responseBody)
    {
        if (!Succeeded(nReturnCode, "A56_ERROR_001", 3))
            return;
        (MyHero.DistortionScrollUseCountDate, MyHero.DistortionScrollDailyUseCount) = (
            responseBody.date,
            responseBody.distortionScrollDailyUseCount
        );
        MyHero.RemainingDistortionTime = responseBody.distortionRemainingTime;
        MergeSlots(responseBody.changedInventorySlot);
        Hub.OnEventDistortionScrollUse();
    }

    void OnDistortionCancel(int nReturnCode, DistortionCancelResponseBody responseBody)
    {
        if (Succeeded(nReturnCode))
            EndDistortion();
    }

    void OnEventEvtDistortionCanceled(SEBDistortionCanceledEventBody eventBody) => EndDistortion();

    static void EndDistortion()
    {
        MyHero.RemainingDistortionTime = 0;
        Hub.OnEventDistortionCanceled();
    }
}
