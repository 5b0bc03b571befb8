/*
 * InitializeHints looks up the buttons and binds their clicks once. DrawHints then works out from
 * the current state which of them are visible, and has DrawPreview and DrawNationWar do the same
 * for the next feature and the war. Nothing is remembered between two draws, so it must run again
 * whenever the level, the quest or the war changes, and for the war's clock to advance.
 */
namespace Mrvn;

// Below the menus: notifications, the next feature to unlock, blessings, and the nation's war.
public partial class CsPanelMenuTop
{
    const string c_strBless = "GUI/MainUI/PopupBless";
    const float c_flFaded = 0.5f;

    Button m_buttonHelper;
    Node m_trNationWar;
    Node m_trPreview;

    /// <summary>
    /// The running war if there is one, otherwise the last, whose result may still be on offer.
    /// Null if there is neither.
    /// </summary>
    static CsNationWarDeclaration? War =>
        CsNationWarManager.Instance.IsNaionWar()
            ? CsNationWarManager.Instance.MyNationWarDeclaration
            : CsNationWarManager.Instance.GetLastNationWar();

    void InitializeHints()
    {
        m_buttonHelper = Get<Button>("ButtonHelper");
        Bind(m_buttonHelper, () => Popup.Open<CsPopupHelper>("GUI/MainUI/PopupHelper", this));
        Bind(Get<Button>("ButtonBless"), () => Popup.Open<CsPopupBless>(c_strBless));
        m_trNationWar = Get<Node>("ButtonNationWar");
        Bind(m_trNationWar.Get<Button>(), OnClickNationWar);
        m_trPreview = Get<Node>("ButtonPreview");
        Bind(m_trPreview.Get<Button>(), () => Popup.Open<CsPopupContentOpenPreview>("GUI/MainUI/PopupContentOpenPreview", this));
        GetLabel("ButtonPreview/Text").Text = Text("A94_TXT_00003");
    }

    void DrawHints()
    {
        m_buttonHelper.Node.Active = MyHero.Level >= Config.GuideActivationRequiredHeroLevel;
        // The button can be pressed, and has its notice, only if it is visible and there is
        // something to show. Otherwise it stays in place at half opacity.
        m_buttonHelper.Interactable = m_buttonHelper.Get<Node>("ImageNotice").Active = m_buttonHelper.Node.Active && CsPopupHelper.HasAny;
        m_buttonHelper.Node.Rect.Alpha = m_buttonHelper.Interactable ? 1 : c_flFaded;
        Get<Node>("ButtonBless").Active = CsUIData.HasPage(c_strBless) && CsPopupBless.HasAny;
        DrawPreview();
        DrawNationWar();
    }

    // The next feature to unlock

    void DrawPreview()
    {
        var next =
            CsDungeonKind.Now is { HasMoneyBuffs: true } || MyHero.Level < Config.MenuContentOpenPreviewRequiredHeroLevel
                || CsGuildManager.IsOnIsland && MyHero.RemainingDistortionTime > Time.Real // the mist's clock is in its place there
                ? null
                : CsPopupContentOpenPreview.Next;
        m_trPreview.Active = next != null;
        if (next == null)
            return;
        UI.SetImage(m_trPreview.Get("ImageIcon"), "GUI/Common/" + next.ImageName);
        // Progress counts from the quest after the last unlock. If that needed quest 10 and the
        // next needs 20, nFirst is 11 and nWhole is 10; during quest 15, nDone is 4. Without an
        // earlier unlock it counts from 0.
        var nFirst = CsPopupContentOpenPreview.Last is { } last ? last.RequiredMainQuestNo + 1 : 0;
        // At least 1, so that the slider has a range and Clamp never gets a maximum below its
        // minimum.
        var nWhole = Math.Max(1, next.RequiredMainQuestNo + 1 - nFirst);
        var nDone = Math.Clamp((MainQuests.MainQuest?.MainQuestNo ?? nFirst) - nFirst, 0, nWhole);
        var slider = m_trPreview.Get<Slider>("Slider");
        (slider.Min, slider.Max, slider.Value) = (0, nWhole, nDone);
        GetLabel(m_trPreview, "Slider/TextProgress").Text = Text("INPUT_SLASH", nDone, nWhole);
    }

    // The war: shown while it lasts, and to participants as long as its result is available

    void DrawNationWar()
    {
        // Without a war the status is null, which matches neither case below and hides the button.
        // nNow is in seconds since midnight, like the times of the war that it is compared with.
        var (enStatus, nNow) = ((EnNationWarDeclaration?)War?.Status, MyHero.CurrentDateTime.TimeOfDay.TotalSeconds);
        var bOn = enStatus == EnNationWarDeclaration.Current;
        // The result is offered only to those who took part, on the day of the war and until the
        // display time ends. War can't be null there, because its status was End.
        m_trNationWar.Active =
            Data.NationWar is { } war
            && !IsInDungeon
            && MyHero.Level >= Config.PvpMinHeroLevel
            && Data.GetContinent(MyHero.LocationId) != null
            && (bOn ? MenuButtons.IsOffered(EnMainMenu.NationWar, EnSubMenu.NationWarInfo)
                : enStatus == EnNationWarDeclaration.End
                    && CsNationWarManager.Instance.NationWarJoined
                    && War!.Time.Date == MyHero.CurrentDateTime.Date
                    && nNow <= war.ResultDisplayEndTime
        );
        var label = GetLabel(m_trNationWar, "Text");
        label.Node.Active = bOn;
        // Data.NationWar is checked again because bOn depends only on the declaration. With 600
        // seconds between nNow and EndTime, the clock shows ten minutes.
        if (bOn && Data.NationWar != null)
            label.Text = Times.Clock(Data.NationWar.EndTime - nNow);
    }

    static void OnClickNationWar()
    {
        if (War is not { } war)
            return;
        // The button is visible only during a war or while its result is available, so a status
        // other than Current leads to the result.
        if (war.Status == (int)EnNationWarDeclaration.Current)
            Hub.OnEventPopupOpen(EnMainMenu.NationWar, EnSubMenu.NationWarInfo, null);
        else
            Hub.OnEventOpenPopupNationWarResult();
    }
}
