/*
 * Handles the altar of fear on the dungeon panel: the results, and two buttons that come and go.
 * One button leads to the monster with the relic, and shows from the monster's appearance until it
 * is killed or the kill fails. The other opens the collection after a relic was found, and
 * disappears when pressed or after a set time. The panel doesn't select the monster itself; it
 * tells the manager, which passes the click on to the scene.
 */
using ClientCommon;

namespace Mrvn;

public partial class CsPanelDungeon
{
    /// <summary>
    /// Takes only the first of the three values the event carries, the experience. The people shown
    /// come from Company, not from the event's list of heroes.
    /// </summary>
    void OnEventFearAltarClear(long lExp) => Ended(new(true) { People = Company, Rewards = [CsDungeonReward.Exp(lExp)] });

    void OnEventFearAltarFail() => Ended(new(false));

    // The altar of fear: the monster with the relic, and relics that were found

    void InitializeHalidom()
    {
        Bind(Get<Button>("Buttons/ButtonTargetHalidomMonster"), Dungeons.OnEventClickFearAltarTargetHalidomMonsterTargetButton);
        Bind(Get<Button>("Buttons/ButtonShowHalidomCollection"), () =>
        {
            // Hidden on the first press, without waiting for the timer; when the timer runs out
            // later, it merely hides the button once more.
            ShowHalidomButton("ButtonShowHalidomCollection", false);
            Hub.OnEventOpenPopupHalidomCollection(false);
        });
    }

    /// <summary>
    /// The name becomes part of a node path, so it has to match a child of "Buttons" exactly.
    /// </summary>
    void ShowHalidomButton(string strButton, bool bShow) => Get<Node>("Buttons/" + strButton).Active = bShow;

    void OnEventFearAltarWaveStart(PDFearAltarMonsterInstance[] aMonster, PDFearAltarHalidomMonsterInstance? halidomMonster)
    {
        // Many waves may come without this monster; then neither the message nor the button is
        // wanted.
        if (halidomMonster == null || Data.FearAltar is not { } altar)
            return;
        // The text of the altar is a format string that takes the lifetime as {0}.
        Hub.OnEventToastMessage(EnToastType.Normal, string.Format(altar.HalidomMonsterSpawnText, altar.HalidomMonsterLifetime));
        ShowTargetButton(halidomMonster);
    }

    /// <summary>A hero who arrives late is led to the monster as well. How long it will stay is unknown.</summary>
    void OnEventFearAltarEnter(
        Guid guidPlaceInstanceId,
        PDVector3 position,
        float flRotationY,
        PDHero[] aHero,
        PDMonsterInstance[] aMonster
    )
    {
        // The list mixes all monsters of the place, so the right one is picked out by its type. No
        // message is shown, only the button.
        foreach (var halidomMonster in aMonster.OfType<PDFearAltarHalidomMonsterInstance>())
            ShowTargetButton(halidomMonster);
    }

    void ShowTargetButton(PDFearAltarHalidomMonsterInstance halidomMonster)
    {
        // The label is set before the button appears, so the name of an earlier monster is never
        // seen on it. An unknown monster gets an empty name.
        GetLabel("Buttons/ButtonTargetHalidomMonster/TextName").Text = Data.GetMonsterInfo(halidomMonster.monsterId)?.Name ?? "";
        ShowHalidomButton("ButtonTargetHalidomMonster", true);
    }

    /// <summary>
    /// Killed or not, the monster can no longer be a target, so both outcomes lead here.
    /// </summary>
    [Hears("EventFearAltarHalidomMonsterKill", "EventFearAltarHalidomMonsterKillFail")]
    void OnHalidomMonsterGone() => ShowHalidomButton("ButtonTargetHalidomMonster", false);

    void OnEventFearAltarHalidomAcquisition(int nHalidomId)
    {
        if (Data.FearAltar?.GetFearAltarHalidom(nHalidomId) is not { } halidom)
            return;
        Hub.OnEventToastMessage(
            EnToastType.Normal,
            Text("A116_TXT_00009", halidom.FearAltarHalidomLevel.HalidomLevel, halidom.FearAltarHalidomElemental.Name)
        );
        UI.SetImage(Get<Node>("Buttons/ButtonShowHalidomCollection/ImageIcon"), "GUI/PopupHalidomCollection/" + halidom.ImageName);
        ShowHalidomButton("ButtonShowHalidomCollection", true);
        // Ends the timer of the relic before. With a display time of 5 seconds and a second relic
        // found after 3, the old timer would otherwise hide the button 2 seconds later instead of
        // 5.
        Stop(m_halidom);
        m_halidom = Run(HideHalidomButton());
    }

    /// <summary>
    /// The timer that hides the collection button; null until the first relic is found.
    /// </summary>
    Routine? m_halidom;

    IEnumerator<Wait> HideHalidomButton()
    {
        // Only started after the altar's data was found, which is why it is taken as present here.
        yield return Wait.RealSeconds(Data.FearAltar!.HalidomDisplayDuration);
        ShowHalidomButton("ButtonShowHalidomCollection", false);
    }

    void HideHalidomButtons()
    {
        ShowHalidomButton("ButtonTargetHalidomMonster", false);
        ShowHalidomButton("ButtonShowHalidomCollection", false);
    }
}
