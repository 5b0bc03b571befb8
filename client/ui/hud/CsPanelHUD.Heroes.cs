/*
 * Creates and updates the name plates above heroes. CreateHeroHUD gets or makes a plate named
 * after the hero's id, and UpdateHeroHUD fills in all of its parts; afterwards single events
 * change single parts of it. Those handlers find the plate through TryGetHero and do nothing if
 * the hero has none. Values for the player's own hero are mostly read from MyHero and the
 * managers, those of other heroes from the arguments of the events.
 */
using ClientCommon;

namespace Mrvn;

// Name plates of heroes. The plate of the player's hero is in a separate layer.
public partial class CsPanelHUD
{
    /// <summary>Titles up to this grade have no ornament.</summary>
    const int c_nPlainTitleGrade = 3;

    /// <summary>Ordinary guild members: their grade isn't shown beside the guild's name.</summary>
    const int c_nPlainMemberGrade = 4;

    const string c_strCommon = "GUI/Common/";

    /// <summary>
    /// Hides a title's background image while its node stays active.
    /// </summary>
    static readonly Color s_colorClear = Color.White with { A = 0 };

    static int OwnNationId => MyHero.Nation?.NationId ?? 0;

    bool IsOwn(Guid guidHeroId) => guidHeroId == MyHero.HeroId;

    /// <summary>
    /// The two layers hold different plates, so creating, finding and deleting must all choose the
    /// layer here; otherwise the own plate would be missed.
    /// </summary>
    Node HeroesOf(Guid guidHeroId) => IsOwn(guidHeroId) ? m_trMyHero : m_trHero;

    bool TryGetHero(Guid guidHeroId, out Node plate) => TryGet(HeroesOf(guidHeroId), guidHeroId.ToString(), out plate);

    [Hears("EventCreateHeroHUD")]
    Rect CreateHeroHUD(
        CsHeroBase csHeroBase,
        string? strGuildName,
        int nGuildMemberGrade,
        int nPickedSecretLetterGrade,
        int nPickedMysteryBoxGrade,
        bool bDistorting, bool bSafeMode, EnNationWarPlayerState enNationWarPlayerState, int nNoblesseId, int nTitleId)
    {
        var bOwn = IsOwn(csHeroBase.HeroId);
        var plate = GetPlate(HeroesOf(csHeroBase.HeroId), csHeroBase.HeroId.ToString(), m_goHeroHUD, out var bNew);
        // The own hero's letter and box come from the quest managers, so the grades passed in are
        // only used for others.
        if (bNew && bOwn)
            DisplayHeroQuest();
        else if (bNew)
        {
            // These handlers look the plate up by id, so they can only run after GetPlate. They
            // are skipped for a plate that already exists, whose icons are kept up to date by the
            // pick and completion events.
            OnEventHeroSecretLetterPickCompleted(csHeroBase.HeroId, nPickedSecretLetterGrade);
            OnEventHeroMysteryBoxPickCompleted(csHeroBase.HeroId, nPickedMysteryBoxGrade);
        }
        // For the player's own hero the distortion passed in is ignored in favour of the time
        // stored in MyHero.
        UpdateHeroHUD(
            plate,
            csHeroBase,
            strGuildName,
            nGuildMemberGrade,
            bOwn ? IsDistorted : bDistorting,
            bSafeMode,
            nNoblesseId,
            nTitleId
        );
        return plate.Rect;
    }

    /// <summary>
    /// Despite its name, RemainingDistortionTime is compared as a moment on the clock of Time.Real:
    /// with 130 stored and the clock at 100, 30 seconds remain and the hero is distorted.
    /// </summary>
    static bool IsDistorted => MyHero.RemainingDistortionTime - Time.Real > 0;

    void UpdateHeroHUD(
        Node trPlate,
        CsHeroBase csHeroBase,
        string? strGuildName,
        int nGuildMemberGrade,
        bool bDistorting,
        bool bSafeMode,
        int nNoblesseId,
        int nTitleId
    )
    {
        DisplayNoblesse(trPlate, nNoblesseId);
        // A hero without a nation counts as nation 0, which also selects the flag image.
        var nNationId = csHeroBase.Nation?.NationId ?? 0;
        ShowImage(trPlate.Get("Name/ImageNation"), c_strCommon + "ico_mini_nation" + nNationId);
        SetText(trPlate, "Name/Text", csHeroBase.Name, IsFriend(nNationId) ? UI.ColorWhite : s_colorHostile);
        DisplayRank(trPlate, csHeroBase.RankNo);
        // Distortion and safe mode share one icon.
        trPlate.Get("Name/ImageDistortion").Active = bDistorting || bSafeMode;
        ShowImage(trPlate.Get("Name/ImageWar"), GetWarIcon(csHeroBase.Level, nNationId));
        DisplayGuild(trPlate, strGuildName, nGuildMemberGrade);
        DisplayTitle(trPlate, nTitleId, bOwnBackground: true);
        // Has to stay last, because it overrides the name's colour and hides parts that the steps
        // above have just set.
        if (!IsOwn(csHeroBase.HeroId))
            HideInDungeon(trPlate);
    }

    /// <summary>
    /// Friends are heroes of the player's own nation and of the one allied with it.
    /// </summary>
    static bool IsFriend(int nNationId) => nNationId == OwnNationId || nNationId == Allied(OwnNationId);

    static int Allied(int nNationId) => CsNationAllianceManager.Instance.GetNationAllianceId(nNationId);

    static void DisplayNoblesse(Node trPlate, int nNoblesseId)
    {
        trPlate.Get("WorldClass").Active = nNoblesseId != 0;
        if (nNoblesseId == 0)
            return;
        UI.SetImage(trPlate.Get("WorldClass/ImageWorldClass"), c_strCommon + "ico_mini_world_class_" + nNoblesseId);
        SetText(trPlate, "WorldClass/ImageWorldClass/Text", Data.GetNationNoblesse(nNoblesseId)?.Name);
    }

    /// <summary>
    /// Grade 0 means no guild and hides the line. An ordinary member, or a grade that isn't in the
    /// data, gets the guild's name alone; others get their grade's name as well.
    /// </summary>
    static void DisplayGuild(Node trPlate, string? strGuildName, int nGuildMemberGrade)
    {
        trPlate.Get("TextGuild").Active = nGuildMemberGrade != 0;
        if (nGuildMemberGrade != 0)
            SetText(
                trPlate,
                "TextGuild",
                Data.GetGuildMemberGrade(nGuildMemberGrade) is { MemberGrade: not c_nPlainMemberGrade } grade
                    ? Text("A58_TXT_01003", strGuildName, grade.Name)
                    : strGuildName
            );
    }

    /// <summary>
    /// With bOwnBackground the ornament is the title's own image, otherwise the common one of its
    /// grade, such as ico_hud_title_5 for grade 5. An unknown title id hides the whole element.
    /// </summary>
    static void DisplayTitle(Node trPlate, int nTitleId, bool bOwnBackground)
    {
        var title = Data.GetTitle(nTitleId);
        trPlate.Get("Title").Active = title != null;
        if (title == null)
            return;
        SetText(trPlate, "Title/Text", $"<color={title.TitleGrade.ColorCode}>{title.Name}</color>");
        var background = trPlate.Get<Image>("Title");
        var bOrnate = title.TitleGrade.Grade > c_nPlainTitleGrade;
        // The text is a child of the background's node, so a plain title makes the image
        // transparent; deactivating the node would hide the text too. Grade 3 is still plain,
        // grade 4 has an ornament.
        background.Color = bOrnate ? Color.White : s_colorClear;
        if (bOrnate)
            background.Sprite = UI.LoadAsset<Sprite>(
                c_strCommon + (bOwnBackground ? title.BackgroundImageName : "ico_hud_title_" + title.TitleGrade.Grade)
            );
    }

    /// <summary>In co-operative dungeons no name is shown as hostile. Where everyone fights everyone, only names are shown.</summary>
    static void HideInDungeon(Node trPlate)
    {
        if (CsDungeonKind.Now is not { } kind)
            return;
        // Tested first, so a kind that is both with friends and for several only gets the white
        // name and keeps its icons.
        if (kind.IsWithFriends)
            trPlate.Get<Label>("Name/Text").Color = UI.ColorWhite;
        else if (kind.IsForSeveral)
        {
            trPlate.Get<Label>("Name/Text").Color = s_colorHostile;
            foreach (
                var strPath in (ReadOnlySpan<string>)
                    ["WorldClass", "Name/ImageNation", "Name/ImageClass", "Name/ImageDistortion", "Name/ImageWar", "TextGuild", "Title"]
            )
                trPlate.Get(strPath).Active = false;
        }
    }

    void OnEventDeleteHeroHUD(Guid guidHeroId) => DeletePlate(HeroesOf(guidHeroId), guidHeroId.ToString());

    // Individual elements

    static void DisplayRank(Node trPlate, int nRankNo) =>
        ShowImage(trPlate.Get("Name/ImageClass"), nRankNo == 0 ? null : c_strCommon + "ico_mini_class_" + nRankNo);

    void DisplayRank(int nRankNo)
    {
        if (TryGetHero(MyHero.HeroId, out var plate))
            DisplayRank(plate, nRankNo);
    }

    void OnEventRankAcquire()
    {
        Log.Info($">>>OnEventRankAcquire<<< : {MyHero.RankNo}");
        DisplayRank(MyHero.RankNo);
    }

    [Hears("EventTitleLifetimeEnded", "EventDisplayTitleSet")]
    void DisplayTitle()
    {
        if (TryGetHero(MyHero.HeroId, out var plate))
            DisplayTitle(plate, CsTitleManager.Instance.DisplayTitleId, bOwnBackground: false);
    }

    [Hears("EventNationNoblesseAppointed", "EventNationNoblesseDismissed")]
    void DisplayNoblesse()
    {
        // Without a noblesse instance the id becomes 0, which hides the element.
        if (TryGetHero(MyHero.HeroId, out var plate))
            DisplayNoblesse(plate, MyHero.GetMyNationNoblesseInstance(MyHero.HeroId)?.NoblesseId ?? 0);
    }

    void DisplayDistortion(Guid guidHeroId, bool bOn)
    {
        if (TryGetHero(guidHeroId, out var plate))
            plate.Get("Name/ImageDistortion").Active = bOn;
    }

    void OnEventDistortionScrollUse() => DisplayDistortion(MyHero.HeroId, true);
    void OnEventDistortionCanceled() => DisplayDistortion(MyHero.HeroId, false);
    void OnEventEvtHeroDistortionStarted(SEBHeroDistortionStartedEventBody eventBody) => DisplayDistortion(eventBody.heroId, true);
    void OnEventEvtHeroDistortionFinished(SEBHeroDistortionFinishedEventBody eventBody) => DisplayDistortion(eventBody.heroId, false);
    void OnEventEvtHeroDistortionCanceled(SEBHeroDistortionCanceledEventBody eventBody) => DisplayDistortion(eventBody.heroId, false);

    // Letters and boxes carried by heroes

    [Hears(
        "EventSecretLetterPickCompleted",
        "EventMysteryBoxPickCompleted",
        "EventSecretLetterQuestComplete",
        "EventMysteryBoxQuestComplete"
    )]
    void DisplayHeroQuest()
    {
        DisplayHeroQuest(
            MyHero.HeroId,
            "ImageSecretLetter",
            "GUI/MainUI/ico_quest_scroll0",
            CsSecretLetterQuestManager.Instance.PickedLetterGrade
        );
        DisplayHeroQuest(MyHero.HeroId, "ImageMysteryBox", "GUI/MainUI/ico_quest_box0", CsMysteryBoxQuestManager.Instance.PickedBoxGrade);
    }

    /// <summary>
    /// The grade is appended to the sprite's path, so a letter of grade 2 shows ico_quest_scroll02.
    /// Grade 0 means that nothing is carried.
    /// </summary>
    void DisplayHeroQuest(Guid guidHeroId, string strImage, string strSprite, int nGrade)
    {
        if (!TryGetHero(guidHeroId, out var plate))
            return;
        var quest = plate.Get("Quest");
        ShowImage(quest.Get(strImage), nGrade == 0 ? null : strSprite + nGrade);
        // Letter and box share this container, so it stays visible while either icon is. It reads
        // their state and must follow ShowImage.
        quest.Active = quest.Get("ImageSecretLetter").Active || quest.Get("ImageMysteryBox").Active;
    }

    void OnEventHeroSecretLetterPickCompleted(Guid guidHeroId, int nGrade) =>
        DisplayHeroQuest(guidHeroId, "ImageSecretLetter", "GUI/MainUI/ico_quest_scroll0", nGrade);
    /// <summary>
    /// Completing the quest is handled as a pick of grade 0, which removes the icon.
    /// </summary>
    void OnEventHeroSecretLetterQuestCompleted(Guid guidHeroId) => OnEventHeroSecretLetterPickCompleted(guidHeroId, 0);
    void OnEventHeroMysteryBoxPickCompleted(Guid guidHeroId, int nGrade) =>
        DisplayHeroQuest(guidHeroId, "ImageMysteryBox", "GUI/MainUI/ico_quest_box0", nGrade);
    void OnEventHeroMysteryBoxQuestCompleted(Guid guidHeroId) => OnEventHeroMysteryBoxPickCompleted(guidHeroId, 0);

    // Speech bubbles

    void OnEventChattingMessageReceived(CsChattingMessage csChattingMessage)
    {
        // Bubbles appear only if the setting is exactly 1.
        if (Settings.GetInt(CsConfiguration.Instance.PlayerPrefsKeyChattingBubble) == 1)
            DisplayChattingMessage(csChattingMessage.Sender!.HeroId, csChattingMessage.ChattingMessage);
    }

    void DisplayChattingMessage(Guid guidHeroId, string strMessage)
    {
        // A message from a hero who has no plate gets no bubble.
        if (!TryGetHero(guidHeroId, out var plate))
            return;
        var bubble = plate.Get("MessageBubble");
        bubble.Active = false; // showing it again restarts its timer
        SetText(bubble, "ImageText/Text", strMessage);
        bubble.Active = true;
    }
}
