using System.Globalization;

namespace Mrvn;

/// <summary>
/// Shown when the hero has died. In the open world he is revived in a safe place automatically after a while; in dungeons that option
/// becomes available after a while. Reviving on the spot is free a few times a day and costs gems after that.
/// </summary>
public partial class CsPopupRevive : HudPanel
{
    /// <summary>Nothing happens automatically.</summary>
    const float c_flDisarmed = -1;

    /// <summary>
    /// The number of a revival. After the player has declined to visit the shop, the price is capped at the price of that one.
    /// </summary>
    const int c_nLastPriceAfterShop = 30;

    Button m_buttonSaftyRevive;
    Label m_textSaftyReviveMove;
    Label m_textWatingTime;
    float m_flTime;
    float m_flRevivalWatingTime;
    EnReviveLocationType m_enReviveLocationType = EnReviveLocationType.Continent;

    protected override object[] Sources =>
        [Hub, Dungeons, CsGuildManager.Instance, CsNationWarManager.Instance, ToUI, CsMainQuestDungeonManager.Instance];

    static CsArtifact? Artifact => Data.GetArtifact(CsArtifactManager.Instance.ArtifactNo);
    static int FreeRevivals => Config.FreeImmediateRevivalDailyCount + (Artifact?.FreeImmediateRevivalAdditionalDailyCount ?? 0);
    static int FreeRevivalsLeft => FreeRevivals - MyHero.FreeImmediateRevivalDailyCount;

    static bool IsOpenLand(EnReviveLocationType enType) =>
        enType is EnReviveLocationType.Continent or EnReviveLocationType.UndergroundMaze or EnReviveLocationType.GuildTerritory;

    Node GetChoice(string strButton) => Get<Node>("ImageBackGround/ReviveList/" + strButton);

    protected override void InitializeUI()
    {
        var immediate = GetChoice("ButtonImmediateRevive");
        Bind(immediate.Get<Button>(), OnClickImmediateRevive);
        immediate.Get<Button>().Careful = true; // a press may still be meant for what was there before the fall
        GetLabel(immediate, "TextName").Text = Text("A35_TXT_00004");
        var count = GetLabel(immediate, "TextCount");
        count.Node.Active = FreeRevivalsLeft > 0;
        count.Text = Text("A35_TXT_00006", FreeRevivalsLeft, FreeRevivals);
    }

    public void DisplayRevive(EnReviveLocationType enReviveLocationType, string? strName)
    {
        Log.Info($"## DisplayRevive ## : {enReviveLocationType}");
        m_enReviveLocationType = enReviveLocationType;
        DisplayName(strName);
        m_textWatingTime = GetLabel("ImageBackGround/TextWatingTime");
        if (!Enum.IsDefined(enReviveLocationType) && Kind == null)
            m_flRevivalWatingTime = c_flDisarmed;
        else if (IsOpenLand(enReviveLocationType))
            InitializeContinent();
        else
            InitializeDungeonRevive();
    }

    void DisplayName(string? strName)
    {
        if (Find<Label>("ImageBackGround/TextDead") is not { } label)
            return;
        UI.SetFont(label);
        label.Text = string.IsNullOrEmpty(strName) ? Text("A35_TXT_00008") : Text("A35_TXT_00001", strName);
    }

    void InitializeContinent()
    {
        m_flRevivalWatingTime = Time.Real + Config.AutoSaftyRevivalWatingTime;
        UpdateWaitingTime();
        BindSaftyRevive(OnClickSaftyRevive, Text("A35_TXT_00005"));
        var war = GetChoice("ButtonContryRevive");
        GetLabel(war, "TextName").Text = Text("A70_BTN_00007");
        GetLabel(war, "TextMove").Text = Text("A70_BTN_00008");
        Bind(war.Get<Button>(), OnClickNationWarRevive);
        war.Active = IsAtWar;
    }

    void BindSaftyRevive(Action action, string strMove)
    {
        var button = GetChoice("ButtonSaftyRevive");
        m_buttonSaftyRevive = button.Get<Button>();
        Bind(m_buttonSaftyRevive, action);
        GetLabel(button, "TextName").Text = Text("A35_TXT_00003");
        m_textSaftyReviveMove = GetLabel(button, "TextMove");
        m_textSaftyReviveMove.Text = strMove;
    }

    /// <summary>
    /// The war is fought here, and the hero's nation has a camp. Attackers who fall at home have nothing to go back to, and defenders get
    /// up in their own village anyway.
    /// </summary>
    static bool IsAtWar
    {
        get
        {
            if (CsNationWarManager.Instance.GetMyHeroNationWarDeclaration() is not { } war)
                return false;
            Log.Info($"csNationWarDeclaration : {(EnNationWarDeclaration)war.Status}");
            return CsNationWarManager.Instance.IsAroundMyHero && war.TargetNationId != MyHero.Nation?.NationId;
        }
    }

    // Once a second

    protected override void Update()
    {
        if (Time.Now <= m_flTime + 1)
            return;
        m_flTime = Time.Now;
        if (!IsOpenLand(m_enReviveLocationType))
            UpdateDungeonRevive();
        else if (m_flRevivalWatingTime > c_flDisarmed && m_textWatingTime != null)
            UpdateContinentRevive();
    }

    void UpdateContinentRevive()
    {
        UpdateWaitingTime();
        if ((int)(m_flRevivalWatingTime - Time.Real) <= 0)
            SaftyRevive();
    }

    /// <summary>
    /// The options belong to different managers, but only one can be chosen: while any of them is waiting for an answer, the rest is
    /// blocked.
    /// </summary>
    bool HasChosen => Sources.OfType<CsManager>().Append(CsCommandEventManager.Instance).Any(manager => manager.WaitResponse);

    void UpdateWaitingTime() => m_textWatingTime.Text = Text("A35_TXT_00002", Math.Max(0, (int)(m_flRevivalWatingTime - Time.Real)));

    // In a safe place

    void OnClickSaftyRevive() => SaftyRevive();

    public void SaftyRevive()
    {
        if (HasChosen)
            return;
        m_flRevivalWatingTime = c_flDisarmed;
        switch (m_enReviveLocationType)
        {
            case EnReviveLocationType.Continent: CsCommandEventManager.Instance.SendContinentSaftyRevive(); break;
            case EnReviveLocationType.UndergroundMaze: Dungeons.SendUndergroundMazeRevive(); break;
            case EnReviveLocationType.GuildTerritory: CsGuildManager.Instance.SendGuildTerritoryRevive(); break;
        }
    }

    /// <summary>Only heroes fighting on foreign territory have a war camp.</summary>
    void OnClickNationWarRevive()
    {
        if (HasChosen || CsNationWarManager.Instance.GetMyHeroNationWarDeclaration() is not { } war)
            return;
        if (
            war.Status == (int)EnNationWarDeclaration.Current
            && war.TargetNationId == MyHero.InitEntranceLocationParam
            && war.TargetNationId != MyHero.Nation?.NationId
        )
            CsNationWarManager.Instance.SendNationWarRevive();
        else
            SaftyRevive();
    }

    // On the spot

    static int LastPrice => Data.PaidImmediateRevivalList.Select(price => price.RevivalCount).DefaultIfEmpty().Max();

    /// <summary>The price of the next paid revival today.</summary>
    static CsPaidImmediateRevival? GetPrice(int nLast) =>
        Data.GetPaidImmdiateRevival(Math.Min(nLast, MyHero.PaidImmediateRevivalDailyCount + 1));

    void OnClickImmediateRevive()
    {
        if (FreeRevivalsLeft > 0)
            ImmediateRevive();
        else
            AskToPay(LastPrice);
    }

    void ImmediateRevive()
    {
        if (HasChosen)
            return;
        m_flRevivalWatingTime = c_flDisarmed;
        CsCommandEventManager.Instance.SendImmediateRevive();
    }

    void AskToPay(int nLast)
    {
        if (GetPrice(nLast) is { } price)
            Ask(Text("A35_TXT_03002", price.RequiredDia.ToString(CultureInfo.InvariantCulture)), OnClickPaidImmediateRevive, null);
    }

    void Ask(string strMessage, Action yes, Action? no)
    {
        Hub.OnEventConfirm(strMessage, Text("PUBLIC_BTN_YES"), yes, Text("PUBLIC_BTN_NO"), no, true);
        CsPanelModal.AskOnlyWhile(() => this != null);
    }

    void OnClickPaidImmediateRevive()
    {
        if (GetPrice(LastPrice) is not { } price)
            return;
        if (MyHero.Dia >= price.RequiredDia)
            ImmediateRevive();
        else
            Ask(Text("A35_TXT_03005"), OnClickDiacharge, OnClickDiachargeCancel);
    }

    /// <summary>Restarts the timer, so that the hero isn't revived elsewhere while the player looks at the prices.</summary>
    void OnClickDiacharge()
    {
        if (m_flRevivalWatingTime > c_flDisarmed)
            m_flRevivalWatingTime = Time.Real + Config.AutoSaftyRevivalWatingTime;
        Hub.OnEventOpenPopupCharging(false);
    }

    void OnClickDiachargeCancel() => AskToPay(Math.Min(LastPrice, c_nLastPriceAfterShop));

    // The hero has been revived or is somewhere else

    [Hears(
        "EventImmediateRevive",
        "EventContinentSaftyRevive",
        "EventUndergroundMazeRevive",
        "EventGuildTerritoryEnterForGuildTerritoryRevival",
        "EventNationWarRevive")]
    public void ClosePopup() => ClosePopup(bGetsUp: true);

    /// <summary>After a reconnect the hero is still dead, and the player is asked again.</summary>
    void OnEventSceneLoadComplete(bool bChangeScene) => ClosePopup(!CsIngameData.Instance.MyHeroDead);

    void ClosePopup(bool bGetsUp)
    {
        var panel = Node.Parent!;
        Hub.OnEventVisibleMainUI(bGetsUp);
        Node.DestroyNow();
        panel.Active = panel.Children.Length > 0; // the offline reward may still be shown there
    }
}
