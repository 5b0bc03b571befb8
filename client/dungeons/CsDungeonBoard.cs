namespace Mrvn;

/// <summary>
/// What the dungeon asks of the hero now, in place of his quests. A tap lets him play it by himself. This is what all kinds have in common;
/// <see cref="CsPanelDungeonQuest"/> adds what some of them have besides, and so both may hear the same events.
/// </summary>
public abstract partial class CsDungeonBoard : Page
{
    Toggle m_toggleDungeonQuest;

    /// <summary>Until then everybody gets ready, on the real-time clock; 0 when the run goes on.</summary>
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

    [Hears("EventDungeonChanged", "EventDungeonStartAutoPlay", "EventDungeonStopAutoPlay", "EventMainQuestDungeonStartAutoPlay", "EventMainQuestDungeonStopAutoPlay", "EventPrevContinentEnter")]
    protected override void Draw()
    {
        var kind = CsDungeonKind.Now;
        m_toggleDungeonQuest.Node.Active = kind is { HasEntry: true };
        if (kind == null)
        {
            (m_bRunning, m_flStart) = (false, 0);
            HidePanels();       // a lost connection brings the hero home without a word
            return;
        }
        m_toggleDungeonQuest.Interactable = m_bRunning;
        GetLabel("ToggleDungeonQuest/TextAuto").Text = kind.AutoText;
        m_toggleDungeonQuest.SetSilently(IsStory ? MainQuestDungeons.Auto || MainQuests.Auto : Dungeons.Auto);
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

    /// <summary>Some kinds have numbers in it.</summary>
    protected abstract (string Title, string Text) WordsOf(CsDungeonKind kind, IDungeonTarget target);

    /// <summary>What some kinds show beside it.</summary>
    protected abstract void HidePanels();

    // Getting ready

    void OnEventDungeonSetOut()
    {
        (m_bRunning, m_flStart) = (false, 0);
        ToIngame.OnEventDungeonEnter();
    }

    /// <summary>The hero stands inside; who comes later finds the run going on.</summary>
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

    // The hero plays by himself

    void OnValueChangedDungeon(bool bOn)
    {
        if (bOn)
        {
            UI.PlayUISound(EnUISoundType.ToggleGroup);
            if (IsStory)
                MainQuestDungeons.StartAutoPlay();
            else
                Dungeons.StartAutoPlay();
        }
        else
        {
            MainQuestDungeons.StopAutoPlay(this);
            MainQuests.StopAutoPlay(this);
            Dungeons.StopAutoPlay(this);
        }
        Redraw();
    }

    // Home again

    CsDungeonKind? m_kindEntered;
    CsDungeonKind? m_kindLeft;

    /// <summary>The board forgets the dungeon, and the player finds its page open when he is back on the road. Who was brought along by his party never had it open.</summary>
    void OnEventDungeonLeft()
    {
        m_kindLeft = m_kindEntered is { Tab: not EnSubMenu.Default } kind && !(kind.IsForSeveral && MyHero.Party?.Master is { } master && master.Id != MyHero.HeroId) ? kind : null;
        StopGuide();
        HidePanels();
    }

    void OnEventSceneLoadComplete(bool bChangeScene)
    {
        if (UI.DungeonInNow != EnDungeon.None || m_kindLeft is not { } kind)
            return;
        m_kindLeft = null;
        GoTo.Dungeon(kind);
    }
}
