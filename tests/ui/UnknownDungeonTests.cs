/*
 * Adds a dungeon kind with the number 999 and checks that the main screen can show it from arrival
 * to departure. CellarKind supplies the row of data, the text for the area and a sender that just
 * writes down which request was made, so that a test can compare what the client wanted to send.
 * Both tests start with Arrive, which puts the hero into the dungeon and raises the events of the
 * manager in order, and then they read the panels of the screen by their paths.
 */
using Mrvn;

namespace Tests.Views;

/// <summary>A kind of dungeon that the client doesn't know. It is found just because this class exists; no card leads there.</summary>
public sealed class CellarKind() : CsDungeonKind((EnDungeon)999, strCalledBy: "Cellar")
{
    sealed class Cellar : IDungeonWithRevival, IDungeonForSeveral, IDungeonPlace, IDungeonTarget
    {
        public string Name => "The cellar";
        public string SceneName => "Cellar";
        public int StartDelayTime => 5;
        public int LimitTime => 90;
        public int ExitDelayTime => 10;
        public int SafeRevivalWaitingTime => 3;
        public float X => 0;
        public float Z => 0;
        public float XSize => 50;
        public float ZSize => 50;
        public string TargetTitle => "Casks";
        public string TargetContent => "Leave none";
    }

    static readonly Cellar s_row = new();

    /// <summary>The manager of this kind.</summary>
    public sealed class Talk
    {
        /// <summary>
        /// The tests compare the complete list, so it must be empty when a test starts.
        /// </summary>
        public List<string> Sent { get; } = [];
        /// <summary>
        /// Sender hands this object out untyped and nothing here calls these two methods directly.
        /// Their names contain the "Cellar" that is passed as strCalledBy, so rename them only
        /// together.
        /// </summary>
        public void SendCellarAbandon() => Sent.Add("abandon");
        public void SendCellarRevive() => Sent.Add("revive");
    }

    protected override object Sender => CsSingleton<Talk>.GetInstance();
    public override IDungeon Row => s_row;
    public override IEnumerable<CsDungeonKind> Cards => [];
    public override (string?, string?) Area => ("Below the inn", Title);
    public override bool IsAgainstHeroes => true;
}

/// <summary>No panel has a list of dungeons, so a new kind works everywhere.</summary>
public sealed class UnknownDungeonTests : HudTest
{
    static CsDungeonManager Dungeons => CsDungeonManager.Instance;

    static Node Bar => Panel("Canvas/PanelMenuTop");

    static Node Board => Panel("Canvas/PanelDungeonQuest/ToggleDungeonQuest");

    static string Map => Read(Panel("Canvas/PanelMiniMap"), "ImageName/TextName");

    static List<string> Told() => CsSingleton<CellarKind.Talk>.GetInstance().Sent;

    void Do(Action act, int steps = 12)
    {
        App.Do(act);
        Steps(steps);
    }

    void Arrive()
    {
        // Location and play are set before the events are raised, so that whoever handles an event
        // already finds the hero in the dungeon.
        Do(() =>
        {
            (Hero.LocationId, Dungeons.DungeonPlay) = (999, (EnDungeonPlay)999);
            Dungeons.OnEventDungeonArrived();
            Dungeons.HeardElsewhere();
            ToUI.OnEventSceneLoadComplete(false);
        }, 40);
        Do(Dungeons.OnEventDungeonStepStarted);
    }

    [Fact]
    public void Every_panel_supports_an_unknown_kind_of_dungeon()
    {
        var (home, places) = (Data.ContinentList[0], new List<string>());
        Hub.EventToastChangeArea += (_, kind, name, _) => places.Add($"{kind}, {name}");
        Arrive();
        Picture("unknown-dungeon");
        // The toast joins both parts of Area, while the map shows the title alone.
        Assert.Equal(("Below the inn, The cellar", "The cellar"), (places[^1], Map));
        Assert.Equal(
            ("Casks", "Leave none", true),
            (Read(Board, "TextTitle"), Read(Board, "TextTarget"), Board.Get<Toggle>().Interactable)
        );
        // LimitTime is 90 seconds, and Do has let some frames pass since the step started, so the
        // timer has left 01:30 and is somewhere in the twenties.
        Assert.StartsWith("01:2", Read(Bar, "Timer/Text"));
        Assert.False(Panel("Canvas/PanelQuest/QuestPartyPanel/Quest").Active);
        var rival = App.Do(() =>
            ToUI.OnEventCreateHeroHUD(
                new(Guid.NewGuid(), "Ysolde", 1, 1, 30, 10, 10, 0),
                "Night Watch",
                4,
                0,
                0,
                false,
                false,
                default,
                0,
                0
            )!.Node
        );
        // IsAgainstHeroes is true for this kind, so the other hero gets a colour of his own, and
        // "-" hides the guild name "Night Watch" that was passed in.
        Assert.Equal((Color.Of(187, 32, 27), "-"), (rival.Get<Label>("Name/Text").Color, Read(rival, "TextGuild")));

        Tap(Bar.Get("ButtonList/ButtonExit"));
        AnswerYes();
        Assert.Equal(["abandon"], App.Do(Told));

        // The state changes before the events of leaving are raised, in the same order as in
        // Arrive.
        Do(() => (Dungeons.DungeonPlay, Hero.LocationId) = (EnDungeonPlay.None, home.LocationId));
        Do(() => { Dungeons.OnEventDungeonLeft(home.ContinentId, false); ToUI.OnEventSceneLoadComplete(false); });
        Assert.Equal((home.Name, false, false), (Map, Board.Active, Bar.Get("Timer").Active));
    }

    [Fact]
    public void A_hero_who_dies_there_can_revive_there()
    {
        Arrive();
        var popup = App.Do(() =>
        {
            var layer = Panel("Canvas2/PanelPopup");
            layer.Active = true;
            var made = Assets.Get<Template>("GUI/MainUI/PopupRevive").Create(layer, "PopupRevive").Get<CsPopupRevive>();
            made.DisplayRevive(CsDungeonKind.Now!.ReviveLocation, "");
            return made;
        });
        var safe = popup.Get<Node>("ImageBackGround/ReviveList/ButtonSaftyRevive");
        // SafeRevivalWaitingTime is 3, so the button is still locked one frame after the popup has
        // opened and can be tapped after the longer wait.
        Steps(1);
        Assert.False(safe.Get<Button>().Interactable);
        Until(4.5f);
        Tap(safe);
        Assert.Equal(["revive"], App.Do(Told));
    }
}
