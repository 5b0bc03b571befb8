/*
 * Describes one dungeon and leads into it, by a sweep, a direct entry or a search for other
 * players. Display sets the stage and whether the dungeon is closed, then draws; from there the
 * chosen stage goes to the kind with nearly every question, about lines, rewards, records and
 * entry. Draw starts with the stages, because they may change the stage that the later steps use.
 * It repeats each second and on events, so the steps have to hide again what no longer applies.
 * The challenge button goes through OnClickEnterDungeon and Enter, which decide between the ways
 * in.
 */
namespace Mrvn;

/// <summary>
/// The page of a dungeon: difficulties, requirements, rewards and the way in. Everything comes from its <see cref="CsDungeonKind"/>, so
/// this page has no code for specific dungeons.
/// </summary>
public partial class CsPopupDungeonInfo : CsDungeonInfo
{
    Template m_goToggleDifficulty;
    Template m_goRewardItem;
    /// <summary>
    /// The number of the chosen stage. DrawStages sets it again on each draw if the kind offers no
    /// choice.
    /// </summary>
    int m_nStage;
    /// <summary>
    /// Blocks sweeping and entry even if the kind would allow them. Display sets it, and
    /// OnEventTeamBattlefieldInfo replaces it when the answer arrives.
    /// </summary>
    bool m_bClosed;

    Toggle TeamSwitch => Get<Toggle>(Info("ToggleTeam"));

    static string Info(string strPath) => "ImageBackground/DungeonInfo/" + strPath;

    protected override void InitializeUI()
    {
        base.InitializeUI();
        Bind(Get<Button>(Info("ButtonSweep")), OnClickBesides);
        ButtonTip.Bind(Get<Button>(Info("ButtonPointRecord")));
        Bind(Get<Button>(Info("ButtonChallenge")), OnClickEnterDungeon);
        KeptToggle.Bind(TeamSwitch, "Label", "A144_TXT_00005", CsConfiguration.Instance.PlayerPrefsKeyPartyDungeonTeamInvitation);
    }

    /// <summary>
    /// Both fields must be set before the base call, which draws the page from them.
    /// </summary>
    public override void Display(CsDungeonKind kind)
    {
        (m_nStage, m_bClosed) = (kind.DefaultStage, kind.AskWhetherOpen());
        base.Display(kind);
    }

    /// <summary>The same by tab and card number, for callers outside the pages.</summary>
    public void DisplaySelectDungeonCartegory(int nDungeonIndex, CsSubMenu csSubMenu)
    {
        if (CsDungeonKind.CardsOn(csSubMenu.EnSubMenu).FirstOrDefault(kind => kind.Index == nDungeonIndex) is { } kind)
            Display(kind);
    }

    /// <summary>Opening hours and stamina change with time.</summary>
    protected override void EverySecond() => Redraw();

    [Hears("EventBagChanged", "EventDungeonChanged", "EventMyHeroLevelUp", "EventStaminaBuy")]
    protected override void Draw()
    {
        UI.SetImage(Get<Node>("ImageBackground"), $"GUI/PopupDungeon/bg_dungeon_{Kind.Picture}");
        GetLabel(Info("TextName")).Text = Kind.Title;
        GetLabel(Info("TextDesc")).Text = Kind.Description;
        Get<Node>(Info("TextDesc")).Active = Kind.Description != "";
        Get<Node>("ImageBackground/ButtonStamina").Active = Kind.ShowsStamina;
        // This has to come first: the lines, rewards, buttons and records below read the stage it
        // may set.
        DrawStages();
        DrawLines();
        DrawHours();
        DrawRewards();
        DrawButtons();
        DrawRecords();
    }

    void DrawStages()
    {
        var stages = Kind.Stages;
        // If there is nothing to choose, the hero's level decides, and that may change while the page is open.
        if (stages.Count == 0)
            m_nStage = Kind.DefaultStage;
        Get<Node>("ImageBackground/Scroll View").Active = stages.Count > 0;
        // If no stage has the chosen number, null is passed and no stage is marked as chosen.
        Rows.Fill(
            Get<Node>("ImageBackground/Scroll View/Viewport/Content"),
            m_goToggleDifficulty,
            stages,
            DrawStage,
            stages.FirstOrDefault(stage => stage.Number == m_nStage),
            stage =>
        {
            m_nStage = stage!.Number;
            Redraw();
        });
    }

    static void DrawStage(Node entry, CsDungeonStage stage)
    {
        GetLabel(entry, "TextStep").Text = stage.Name;
        entry.Get("ImageComplete").Active = stage.IsDone;
        entry.Get("ImageLock").Active = stage.Lock != null;
        GetLabel(entry, "ImageLock/TextUnLockInfo").Text = stage.Lock ?? "";
        entry.Get<Toggle>().Interactable = stage.Lock == null;
    }

    /// <summary>Shows the lines that the dungeon kind provides and hides the others.</summary>
    void DrawLines()
    {
        // The keys are the names of the nodes under InfoList, and a name given twice would throw.
        var lines = Kind.Lines(m_nStage).ToDictionary();
        GetLabel(Info("InfoList/InfoCount/TextInfo")).Text = Kind.CountCaption;
        // Matches just when the kind has a company. The entry must be added before the loop, which
        // would otherwise hide the row.
        if (Kind.Company is var (strCaption, strHeroes))
            (GetLabel(Info("InfoList/InfoEnterMember/TextInfo")).Text, lines["InfoEnterMember"]) = (strCaption, strHeroes);
        // The assignment inside the condition is intended: it shows or hides the row and tells
        // whether there is a value to write.
        foreach (var line in Get<Node>(Info("InfoList")).Children)
            if (line.Active = lines.TryGetValue(line.Name, out var strValue))
                GetLabel(line, "TextValue").Text = strValue!;
        // This comes after the loop, which hides the ticket's row if it has no entry among the
        // lines. A page without such a row is left alone.
        if (Kind.Ticket is { } ticket && Find<Node>(Info("InfoList/InfoRequiredItem")) is { } row)
        {
            row.Active = true;
            UI.SetImage(row.Get("ImageIcon"), "GUI/Items/" + ticket.Image);
            GetLabel(row, "TextInfo").Text = ticket.Name;
            GetLabel(row, "TextValue").Text = Text("INPUT_SLASH", MyHero.GetItemCount(ticket.ItemId), 1);
        }
    }

    void DrawHours()
    {
        Get<Node>(Info("FrameTime")).Active = Kind.HoursToShow.Any();
        Rows.Fill(
            Get<Node>(Info("FrameTime/Scroll View/Viewport/Content")),
            UI.LoadAsset<Template>("GUI/PopupDungeon/TimeItem")!,
            Kind.HoursToShow,
            (item, hours) => (GetLabel(item, "Text").Text, item.Get("ImageNow").Active) = hours);
    }

    void DrawRewards()
    {
        // Experience is left out for a hero who can't learn, and if nothing remains the whole list
        // is hidden.
        CsDungeonReward[] rewards =
        [
            .. Kind.Rewards(m_nStage).Where(reward => !reward.IsNothing && (MyHero.CanLearn || reward.Place != "Exp")),
        ];
        Get<Node>(Info("RewardList")).Active = rewards.Length > 0;
        CsDungeonReward.Draw(Get<Node>(Info("RewardList/Viewport/Content")), m_goRewardItem, rewards);
    }

    void DrawButtons()
    {
        var bOpen = Kind.CanEnter(m_nStage) && !m_bClosed;
        TeamSwitch.Node.Active = Kind.HasTeamSwitch;
        Get<Node>(Info("ButtonSweep")).Active = Kind.Besides != null || Kind.CanSweep(m_nStage);
        // A kind with an extra page uses its caption; otherwise the text depends on whether a free
        // sweep is left.
        GetLabel(Info("ButtonSweep/Text")).Text = Kind.Besides?.Text ?? Text(FreeSweepsLeft > 0 ? "A13_BTN_00001" : "A13_BTN_00002");
        Get<Button>(Info("ButtonSweep")).Meaning = FreeSweepsLeft > 0;
        // The extra page can be opened while the dungeon is closed, but a sweep needs it open.
        UI.DisplayButtonInteractable(Get<Button>(Info("ButtonSweep")), Kind.Besides != null || bOpen);
        GetLabel(Info("ButtonChallenge/Text")).Text = Text(
            Kind.IsMatching ? "A40_BTN_00002"
            : Kind.IsForSeveral ? "A40_BTN_00001"
            : "A13_BTN_00003"
        );
        // While matching, the button stays usable even if entry is closed, because it then opens
        // the matching popup.
        UI.DisplayButtonInteractable(Get<Button>(Info("ButtonChallenge")), bOpen || Kind.IsMatching);
    }

    /// <summary>The button sweeps the dungeon, or opens the extra page of kinds that can't be swept.</summary>
    void OnClickBesides()
    {
        if (Kind.Besides is { } besides)
            besides.Open();
        else
            AskSweep(m_nStage);
    }

    void OnClickEnterDungeon()
    {
        // Matching comes first, so a player already searching isn't asked for a ticket. With no
        // plays left, a kind that has a ticket asks before using one; otherwise the hero goes
        // straight on.
        if (Kind.IsMatching)
            Hub.OnEventOpenPopupMatching();
        else if (Kind.Plays is ( <= 0, _) && Kind.Ticket is { } ticket)
            Hub.OnEventConfirm(Text("PUBLIC_TICKET_USE", ticket.Name), Text("PUBLIC_BTN_YES"), Enter, Text("PUBLIC_BTN_NO"), null, true);
        else
            Enter();
    }

    void Enter()
    {
        // Kinds for one hero are entered directly; the others start a search. Without a party the
        // master's id is null and differs from the hero's, so he searches alone, like a member who
        // isn't the leader. A leader brings the party if the switch is on, and is asked if it is
        // off or missing.
        if (!Kind.IsForSeveral)
            Kind.Enter(m_nStage);
        else if (!Kind.TakesParties || MyHero.Party?.Master?.Id != MyHero.HeroId)
            Search(false);
        else if (Kind.HasTeamSwitch && TeamSwitch.On)
            Search(true);
        else
            Popup.Open<CsPartyDungeonModal>("GUI/PopupDungeon/PartyDungeonModal", this)!.Ask(Search);
    }

    void Search(bool bParty) => Kind.Search(bParty, m_nStage);

    void OnEventDungeonSwept() => Hub.OnEventToastMessage(EnToastType.Normal, Text("A17_TXT_00011"));

    /// <summary>
    /// One reason is enough to close the dungeon. The member limit counts as full when reached: 30
    /// of 30 is closed, 29 is not.
    /// </summary>
    void OnEventTeamBattlefieldInfo(bool bIsEnterableTime, bool bIsOpened, bool bIsFinished, int nMemberCount) =>
        m_bClosed = !bIsEnterableTime || !bIsOpened || bIsFinished || nMemberCount >= Data.TeamBattlefield!.EnterMaxMemberCount;

    void OnEventTeamBattlefieldInfoFail() => Hub.OnEventGoBackDungeonCartegoryList();

    // Records

    void DrawRecords()
    {
        // A kind without records returns null. The button is then hidden, and both calls of Write
        // clear the labels.
        var records = Kind.Records(m_nStage);
        Get<Node>(Info("ButtonPointRecord")).Active = records != null;
        Write("Server", records?.Server);
        Write("My", records?.Mine);

        void Write(string strWhose, (string Name, int Point)? record)
        {
            GetLabel(Info($"ButtonPointRecord/ButtonClose/ImageBackground/Text{strWhose}Name")).Text = record?.Name ?? "";
            GetLabel(Info($"ButtonPointRecord/ButtonClose/ImageBackground/Text{strWhose}PointValue")).Text = record?.Point.ToString("#,##0")
                ?? "";
        }
    }
}
