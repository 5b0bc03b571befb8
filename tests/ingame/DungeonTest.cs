using ClientCommon;
using Mrvn;
using Server;
using Tests.Events;

namespace Tests.Ingame;

/// <summary>
/// Plays dungeons with complete clients: entering through the manager, winning, and returning home. A new kind needs just one more line in
/// <see cref="s_kinds"/>.
/// </summary>
public abstract class DungeonTest : SceneTest
{
    /// <summary>The kind, the difficulty or floor to play, and whether heroes can be revived there.</summary>
    static readonly (EnDungeon Dungeon, int Stage, bool Revival)[] s_kinds =
    [
        (EnDungeon.ExpDungeon, 1, true),
        (EnDungeon.GoldDungeon, 1, true),
        (EnDungeon.StoryDungeon, 1, true),
        (EnDungeon.ArtifactRoom, 1, false),
        (EnDungeon.OsirisRoom, 1, false),
        (EnDungeon.ProofOfValor, 1, false),
        (EnDungeon.WisdomTemple, 1, false),
        (EnDungeon.FieldOfHonor, 20, false),
        (EnDungeon.SoulCoveter, 2, true),
        (EnDungeon.TradeShip, 1, true),
        (EnDungeon.FearAltar, 1, true),
        (EnDungeon.AncientRelic, 1, true),
        (EnDungeon.DragonNest, 1, true),
        (EnDungeon.InfiniteWar, 1, true),
        (EnDungeon.AnkouTomb, 1, true),
        (EnDungeon.WarMemory, 1, true),
        (EnDungeon.RuinsReclaim, 1, true),
        (EnDungeon.EliteDungeon, 1, true),
        (EnDungeon.BiographyDungeon, 1, true),
    ];

    public static IEnumerable<object[]> Kinds => s_kinds.Select(kind => new object[] { kind.Dungeon, kind.Stage });
    public static IEnumerable<object[]> KindsWithRevival =>
        s_kinds.Where(kind => kind.Revival).Select(kind => new object[] { kind.Dungeon, kind.Stage });

    protected const string Result = "Canvas2/PanelDungeon/PopupResult";

    /// <summary>The ruins have a result window of their own.</summary>
    protected const string Cards = "Canvas2/PanelDungeon/PopupRuinsReclaimClear";

    protected const string Prize = "RewardList/Viewport/Content/";

    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.UnOwnDia) = (Level, 100);
        Game.The<Inventory>().Give(hero, SampleWorld.Dungeons.Horn, 1, owned: true, 0);
        Game.The<Mounts>().Give(hero, SampleWorld.Ids.Mount.SnowStag);
        (hero.State<ArtifactRoom.Tower>().Current, hero.State<ArtifactRoom.Tower>().Best) = (Floor, Floor);
        hero.State<Biographies.Shelf>().Lives[2] = new() { biographyId = 2, quest = new() { questNo = 4 } };
    }

    /// <summary>The hero's, before he is created.</summary>
    protected int Level = 30, Floor = 1;

    /// <summary>The arena needs opponents to challenge.</summary>
    protected override Game Open() =>
        new(
            Setup with
            {
                Wild = new(),
                Champions = SampleWorld.Champions.All,
                Before = command =>
                {
                    if (command == Refused)
                        throw new Refusal(Refusal.NotAllowed);
                },
            }
        );

    /// <summary>The server refuses this command from now on.</summary>
    protected ClientCommandName Refused;

    protected SceneClient Me = null!;
    string[] _screen = [];

    protected Hero Hero => Game.People.Hero(Me.HeroId)!;

    /// <summary>Keeps the hero alive, whatever strikes it.</summary>
    protected bool IsUnhurt() => Game.Run(() => Hero.Sheet.Hp = 10 * Game.The<Growth>().MaxHpOf(Hero)) > 0;

    /// <summary>Biography dungeons have no card, and the hero's level is too high for the first story dungeon.</summary>
    protected static CsDungeonKind CardOf(EnDungeon dungeon) =>
        CsDungeonKind.Of(dungeon)!.Cards.FirstOrDefault(card => card.Lock == null) ?? CsDungeonKind.Of(dungeon)!;

    protected void Enter(EnDungeon dungeon, int stage, Action? whileSearching = null)
    {
        Me = Play("Ayla");
        Me.Do(() => CsCommandEventManager.Instance.SendMountEquip(SampleWorld.Ids.Mount.SnowStag));
        Settle(40);
        _screen = Me.Screen;
        Me.Do(() =>
        {
            var kind = CardOf(dungeon);
            if (kind.IsForSeveral)
                kind.Search(false, stage);
            else
                kind.Enter(stage);
        });
        Steps(5);
        Me.Do(() => whileSearching?.Invoke());
        Until(
            () => Hero.Place is { IsContinent: false } && Me.Stands && CsDungeonKind.Of(dungeon) == Me.Do(() => CsDungeonKind.Now),
            seconds: 40
        );
    }

    /// <summary>Leads the hero into the last room before a boss who makes an entrance.</summary>
    protected void ReachBoss()
    {
        const int lastRoom = 4, difficulty = 3;
        Me = Play("Ayla");
        Game.Run(() => Hero.State<Runs.Records>().Kinds["StoryDungeon2"] = new() { Cleared = { [difficulty - 1] = 1 } });
        Me.Do(() => CsDungeonManager.Instance.SendContinentExitForStoryDungeonEnter(2, difficulty));
        Until(() => Hero.Place is { IsContinent: false } && Me.Stands, seconds: 40);
        Until(() =>
        {
            GoToThem();
            if (Hero.Place!.Monsters.Count == 0)
                return false;
            Settle(); // the client may still show the previous room
            if (Me.Do(() => CsDungeonManager.Instance.StoryDungeonStep!.Step) == lastRoom)
                return true;
            KillAll();
            return false;
        }, seconds: 120);
    }

    protected void KillAll() => KillAll(Hero);

    /// <summary>Kills all monsters with one hit until the result is shown.</summary>
    protected void Win()
    {
        var isMet = false;
        Until(() =>
        {
            Assert.True(Hero.Place is { IsContinent: false }, $"Nobody has shown the result.\n{string.Join("\n", Me.Errors)}");
            GoToThem();
            isMet |= Hero.Place!.Monsters.Count + Hero.Place.Copies.Count > 0;
            KillAll();
            PassHours();
            return Me.Shown(Result) || Me.Shown(Cards);
        }, seconds: 300);
        Assert.True(isMet, "There was nothing to fight");
    }

    /// <summary>
    /// For a battle that only ends with its time limit: advances the server's clock, but not so far that the connection times out.
    /// </summary>
    protected void PassHours()
    {
        if (CsDungeonKind.Of(EnDungeon.InfiniteWar) == Me.Do(() => CsDungeonKind.Now))
            Clock.Pass(10 * Frame);
    }

    protected void LeaveResult()
    {
        if (Me.Shown(Cards))
        {
            Me.Tap(Cards + "/FrameTop/RewardCardList/Card2/ImageButtonBack");
            Steps(5);
            Me.Tap(Cards + "/ButtonExit");
        }
        else
            Me.Tap(Result + "/ButtonExit");
    }

    /// <summary>
    /// In some dungeons, monsters only appear after the hero has walked on, which auto-play does, or opened chests, which it leaves to the
    /// player.
    /// </summary>
    protected void GoToThem()
    {
        if (Hero.Place?.Monsters.Count != 0 || FindsChest(Me))
            return;
        if (Me.Do(() => CsMyPlayer.Is(hero => hero.IsStateIdle) ? CsDungeonManager.Instance.DragonNestStep : null) is { } chamber)
            Me.Walk(new(chamber.TargetXPosition, chamber.TargetYPosition, chamber.TargetZPosition)); // auto-play only shows the way
        else
            Me.Do(() => CsDungeonManager.Instance.StartAutoPlay());
    }

    /// <summary>Clicks on a chest of the ruins, if there is one and the hero is free.</summary>
    internal static bool FindsChest(SceneClient client) => client.Do(() =>
    {
        var chest = Scenes.FindFirst<CsRuinsReclaimObject>();
        if (chest != null && CsMyPlayer.Is(hero => hero.IsStateIdle))
            CsTouchInfo.Instance.OnEventClickByTouch(default, chest.Node, false);
        return chest != null;
    });

    protected void IsHome(Vector3 before)
    {
        Until(() => Hero.Place is { IsContinent: true } && Me.Stands, seconds: 60);
        Assert.True(Vector3.Distance(before, Me.Position) < 1, $"{before} {Me.Position}");
        Assert.Equal(
            (EnDungeon.None, true, false),
            Me.Do(() =>
                (CsUIData.Instance.DungeonInNow, Scenes.GetNode("Canvas").Get<Canvas>().TakesInput, CsIngameData.Instance.MyHeroDead)
            )
        );
        Assert.False(Me.Shown(Result));
        Assert.Empty(Me.Errors);
    }

    /// <summary>
    /// Checks that the screen looks as it did before, except that the hero may still be offered what he has won, and may have used up the
    /// entries of a dungeon with a shortcut.
    /// </summary>
    protected void NothingIsLeft()
    {
        Steps(40);
        Assert.Equal(
            "",
            string.Join(
                ",",
                Me.Screen.Except(_screen)
                    .Where(more => !more.EndsWith("PopupQuickUse"))
                    .Select(more => "+ " + more)
                    .Concat(_screen.Except(Me.Screen).Where(less => !less.Contains("DungeonEnterShortCut")).Select(less => "- " + less))
            )
        );
    }
}
