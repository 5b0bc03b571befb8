namespace Mrvn;

/// <summary>
/// Shows the dungeon's current objective in place of the hero's quests. A tap starts automatic play. This class contains what all kinds
/// have in common; <see cref="CsPanelDungeonQuest"/> adds what only some of them need, so both may handle the same events.
/// </summary>
public abstract partial class CsDungeonBoard : Page
{
    Toggle m_toggleDungeonQuest;

    /// <summary>When the run begins, on the real-time clock; 0 once it is in progress.</summary>
    float m_flStart;
    bool m_bRunning;

    protected override object[] Sources => [Hub, ToUI, Dungeons, CsMainQuestDungeonManager.Instance];

    static CsMainQuestDungeonManager MainQuestDungeons => CsMainQuestDungeonManager.Instance;
    static bool IsStory => UI.DungeonInNow == EnDungeon.MainQuestDungeon;

    protected override void InitializeUI()
    {
        m_toggleDungeonQuest = Get<Toggle>("ToggleDungeonQuest");
        m_toggleDungeonQuest.Changed.Set(OnValueChangedDungeon);
        m_trNpcDialog = Scenes.GetNode("Canvas/PanelQuest").Get("ImageDungeonNpcDialog");
    }

    protected override void EverySecond() => Redraw();

    [Hears(
        "EventDungeonChanged",
        "EventDungeonStartAutoPlay",
        "EventDungeonStopAutoPlay",
        "EventMainQuestDungeonStartAutoPlay",
        "EventMainQuestDungeonStopAutoPlay",
        "EventPrevContinentEnter"
    )]
    protected override void Draw()
    {
        var kind = CsDungeonKind.Now;
        m_toggleDungeonQuest.Node.Active = kind is { HasEntry: true };
        if (kind == null)
        {
            (m_bRunning, m_flStart, m_kindEntered) = (false, 0, null);
            HidePanels(); // after a lost connection, the hero is home without any event
            return;
        }
        m_toggleDungeonQuest.Interactable = m_bRunning && kind.PlaysByTap;
        GetLabel("ToggleDungeonQuest/TextAuto").Text = kind.AutoText;
        m_toggleDungeonQuest.SetSilently(IsStory ? MainQuestDungeons.Auto : Dungeons.Auto);
        if (m_bRunning && kind.Target is { } target && WordsOf(kind, target) is var (strTitle, strText))
            Write((Text("A13_TXT_00002", strTitle), strText));
        else
            Write((Text("A13_TXT_00004"), m_flStart > 0 ? Text("A13_TXT_00003", MathF.Ceiling(Math.Max(0, m_flStart - Time.Real))) : ""));
    }

    void Write((string Title, string Text) words)
    {
        (GetLabel("ToggleDungeonQuest/TextTitle").Text, GetLabel("ToggleDungeonQuest/TextTarget").Text) = words;
        GetLabel("ToggleDungeonQuest/TextTime").Text = "";
        Get<Node>("ToggleDungeonQuest/ImageTime").Active = false;
    }

    /// <summary>Some kinds insert numbers into the text.</summary>
    protected abstract (string Title, string Text) WordsOf(CsDungeonKind kind, IDungeonTarget target);

    /// <summary>Hides the additional panels that some kinds show.</summary>
    protected abstract void HidePanels();

    // Preparation

    void OnEventDungeonSetOut()
    {
        (m_bRunning, m_flStart, m_kindLeft) = (false, 0, null);
        ToIngame.OnEventDungeonEnter();
    }

    /// <summary>The hero has entered. One who joins late finds the run in progress.</summary>
    void OnEventDungeonArrived()
    {
        m_kindEntered = CsDungeonKind.Now?.Played;
        m_flStart = Time.Real + (m_kindEntered?.RemainingStartTime ?? 0);
        m_bRunning = m_kindEntered is { RemainingStartTime: <= 0 };
    }

    [Hears("EventDungeonStepStarted", "EventDungeonRunStarted")]
    void Go()
    {
        (m_bRunning, m_flStart) = (true, 0);
        if (CsDungeonKind.Now?.Target is IDungeonGuide { GuideContent: not "" } guide)
            OpenNpcDungeonGuide(guide.GuideTitle, guide.GuideContent, guide.GuideImageName);
    }

    // Automatic play

    void OnValueChangedDungeon(bool bOn)
    {
        if (bOn)
        {
            UI.PlayUISound(EnUISoundType.ToggleGroup);
            CsDungeonKind.StartAutoPlay();
        }
        else
            CsDungeonKind.StopAutoPlay(this);
        Redraw();
    }

    // Returning home

    CsDungeonKind? m_kindEntered;
    CsDungeonKind? m_kindLeft;

    /// <summary>
    /// Clears the board. Once the hero is back on the continent, the dungeon's page opens again, except for the fallen, who have to get up
    /// first, and abroad, where it can't be opened.
    /// </summary>
    void OnEventDungeonLeft()
    {
        m_kindLeft =
            m_kindEntered is { Tab: not EnSubMenu.Default } kind && MyHero.InitEntranceLocationParam == MyHero.Nation?.NationId
                ? kind
                : null;
        StopGuide();
        HidePanels();
    }

    void OnEventSceneLoadComplete(bool bChangeScene)
    {
        if (UI.DungeonInNow != EnDungeon.None || m_kindLeft is not { } kind)
            return;
        m_kindLeft = null;
        if (!CsIngameData.Instance.MyHeroDead)
            GoTo.Dungeon(kind);
    }
}
