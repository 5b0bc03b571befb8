/*
 * Sends a hero on journeys and disturbs them between departure and arrival, with delay, refusal or
 * a lost connection. SetOut starts the first half; a null Place on the server marks the time in
 * between, and Arrive waits until the server has placed the hero and the client stands. Refuse is
 * called before commands and rejects one arrival while _trouble asks for it. The main test runs
 * each way with each trouble, and the others cover carts in the gate and a hero expelled from his
 * guild on the way. Trouble and Lag are set only after the preparations, which must succeed
 * undisturbed.
 */
using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Ingame;

/// <summary>
/// Every journey has two halves, with the loading of the place in between. Whatever happens to the second half, the hero must end up where
/// the server says, and the player must be able to continue.
/// </summary>
public sealed class TroubledWaysTests : BusyHero
{
    /// <summary>
    /// The commands of the second half. Those that lead back, or to the first place after a login, are never refused here.
    /// </summary>
    static readonly string[] s_arrivals = ["Enter", "PortalExit"],
        s_others = ["ContinentExit", "PortalEnter", "PrevContinentEnter", "HeroInitEnter"];

    /// <summary>
    /// Stays empty during the preparations, so Refuse lets their commands pass.
    /// </summary>
    string _trouble = "";
    bool _isRefused;

    protected override Game Open() => new(Setup with { Wild = new(), Before = Refuse });

    void Refuse(ClientCommandName command)
    {
        var name = command.ToString();
        // Names are matched by parts: ArtifactRoomEnter contains Enter and none of the exceptions,
        // so it is refused, while HeroInitEnter and PortalEnter pass.
        if (_trouble != "refused" || _isRefused || !s_arrivals.Any(name.Contains) || s_others.Any(name.Contains))
            return;
        // Noted before the throw, so only the first arrival is refused and the way back or a
        // second attempt gets through. The test also reads it to see that the refusal took place.
        _isRefused = true;
        throw new Refusal(Refusal.NotAllowed);
    }

    protected override void Prepare(Hero hero)
    {
        base.Prepare(hero);
        hero.Sheet.OwnDia = 1000;
    }

    /// <summary>Tells the server that the hero is standing there.</summary>
    void Put(PDVector3 at) => Game.Run(() => Game.The<Movement>().Put(MyHero, at, 0));

    /// <summary>
    /// Starts the journey and returns at once; callers wait for the null Place themselves. Both
    /// chapter ways fall to the last case, which leaves the continent for the main quest dungeon.
    /// </summary>
    void SetOut(string way)
    {
        var portal = Data.portals.First(portal => portal.continentId == MyHero.Sheet.ContinentId);
        var envoy = Data.npcs.First(npc => npc.continentId == MyHero.Sheet.ContinentId);
        Settle(); // nothing that he reported before is on its way
        // The server is told that the hero stands at the portal or the envoy, since he has not
        // walked there.
        if (way is "gate" or "gate by cart") Put(new(portal.xPosition, portal.yPosition, portal.zPosition));
        if (way == "envoy") Put(new(envoy.xPosition, envoy.yPosition, envoy.zPosition));
        Me.Do(way switch
        {
            "gate" => () => CsGameEventToUI.Instance.OnEventPortalEnter(portal.portalId),
            "gate by cart" => () => CsCartManager.Instance.SendCartPortalEnter(portal.portalId),
            "envoy" => () => CsCommandEventManager.Instance.SendNationTransmission(envoy.npcId, MyHero.Sheet.NationId % 3 + 1),
            "scroll" => () => Use(Ids.Item.ReturnScroll),
            "revival" => () => CsCommandEventManager.Instance.SendContinentSaftyRevive(),
            "island" => () => CsGuildManager.Instance.SendContinentExitForGuildTerritoryEnter(),
            "revival on the island" => () => CsGuildManager.Instance.SendGuildTerritoryRevive(),
            "vault" => () => CsDungeonKind.Of(EnDungeon.GoldDungeon)!.Cards.First(card => card.Lock == null).Enter(1),
            "maze" => () => CsDungeonKind.Of(EnDungeon.UndergroundMaze)!.Enter(1),
            "company" => () => CsDungeonKind.Of(EnDungeon.SoulCoveter)!.Search(false, 1),
            _ => (Action)(() => CsMainQuestDungeonManager.Instance.ContinentExit()),
        });
    }

    void FallDown()
    {
        Game.Run(() => MyHero.Sheet.Hp = 0);
        Fall();
    }

    void Arrive() => Until(() => MyHero.Place != null && Me.Stands, 90);

    public static TheoryData<string, string> Ways
    {
        get
        {
            // Twelve ways with three troubles each make 36 cases.
            var all = new TheoryData<string, string>();
            foreach (
                var way in (string[])
                    [
                        "gate",
                        "gate by cart",
                        "envoy",
                        "scroll",
                        "revival",
                        "island",
                        "revival on the island",
                        "vault",
                        "maze",
                        "company",
                        "chapter",
                        "chapter by cart",
                    ]
            )
                foreach (var trouble in (string[])["slow", "refused", "lost"])
                    all.Add(way, trouble);
            return all;
        }
    }

    [Theory, MemberData(nameof(Ways))]
    public void After_any_journey_client_and_server_agree_on_the_place_and_the_player_can_continue(string way, string trouble)
    {
        if (way.StartsWith("chapter"))
        {
            // The quest becomes one that leads into a dungeon. This happens before Begin, so that
            // the hero starts with the changed data.
            var quest = Data.mainQuests.Single(quest => quest.mainQuestNo == 30);
            (quest.type, quest.targetDungeonId) = (Data.mainQuests.First(chapter => chapter.targetDungeonId > 0).type, Ids.Dungeon.Shore);
        }
        Begin(level: 30, (SupplySupportFacts.Order, 1), (Ids.Item.ReturnScroll, 1));
        Me.Do(() => CsGuildManager.Instance.SendGuildCreate("Beacon"));
        Steps(60);
        if (way.EndsWith("by cart"))
        {
            DriveSupplies();
            Me.Do(() => Player.SetAutoPlay(null)); // it would lead him on through the next gate
        }
        if (way == "revival on the island")
        {
            // The island is reached without trouble first, because the journey under test is the
            // revival there.
            SetOut("island");
            Until(() => Game.The<GuildTerritory>().IsInside(MyHero) && Me.Stands, 60);
        }
        if (way.StartsWith("revival")) FallDown();

        // The usual delay is kept, to be restored after the arrival; only the slow case raises it
        // to 40.
        var near = Lag;
        (_trouble, Lag) = (trouble, trouble == "slow" ? 40 : near);
        SetOut(way);
        Until(() => MyHero.Place == null, 90);
        if (trouble == "lost")
        {
            // The connection breaks a few steps after the server has taken the hero from his old
            // place, thus between the halves.
            Steps(4);
            Reconnect(Me);
            Steps(30);
        }
        Arrive();
        Lag = near;
        Steps(90);
        // Shows that the refused cases really met a refusal and that the others met none.
        Assert.Equal(trouble == "refused", _isRefused);
        // Only a refusal may be explained to the player in a dialog. It is closed here because he
        // has to be able to walk afterwards.
        if (Me.Shown("PanelModal/CommonModal"))
        {
            Assert.True(_isRefused);
            Tap("PanelModal/CommonModal/Buttons/Button1");
        }
        // A hero whose revival was interrupted may still be fallen. He revives now, which can be
        // another journey, so the arrival is awaited again.
        if (Me.Shown("PopupRevive"))
        {
            Tap("PopupRevive/ImageBackGround/ReviveList/ButtonSaftyRevive");
            Steps(30);
            Arrive();
            Steps(90);
        }

        var place = MyHero.Place!;
        if (place.IsContinent)
        {
            // The server's continent and the scene named in its data must be those that the client
            // has loaded.
            Assert.Equal(
                (place.ContinentId, Data.continents.Single(land => land.continentId == place.ContinentId).sceneName),
                (Me.Hero.LocationId, Ask(() => CsIngameData.Instance.Scene!.Node.Name))
            );
            // Views can be enjoyed only at home.
            var hasView = Continents.NationShownTo(MyHero) == MyHero.Sheet.NationId
                && Data.sceneryQuests.Any(view => view.continentId == place.ContinentId);
            // Works both ways: the area must appear where there is a view and be absent where
            // there is none.
            Until(() => Me.Children("Area").Any(area => area.Name == "SceneryArea") == hasView);
        }
        // The first five ways end on a continent whatever happens. The others reach their goal
        // only when they are merely slow: a slow vault gives false, a refused or lost one true. A
        // lost connection during the revival on the island is the exception, as the hero stays on
        // the island.
        var isOnLand = way is "gate" or "gate by cart" or "envoy" or "scroll" or "revival"
            || trouble != "slow" && (way, trouble) != ("revival on the island", "lost");
        Assert.Equal(isOnLand, place.IsContinent);
        Assert.Equal(Game.The<Carts>().IsDriving(MyHero), Ask(() => CsCartManager.Instance.IsMyHeroRidingCart));
        Assert.True(Ask(() => Scenes.GetNode("MainUI/Canvas").Get<Canvas>() is { TakesInput: true, Rect.Alpha: 1 }));
        // A walk on the client must move the hero on the server too; this shows that his reports
        // are accepted again after the journey.
        var from = MyHero.Position;
        Me.Walk(Me.Position + new Vector3(2, 0, 0));
        Until(() => MyHero.Position.DistanceTo(from) > .5f);
    }

    [Fact]
    public void A_cart_whose_driver_urges_it_on_at_the_gate_passes_through_and_stays_fast()
    {
        // Long enough that the speed has not run out by the time of arrival.
        Data.gameConfig.cartHighSpeedDuration = 60;
        Begin(level: 30, (SupplySupportFacts.Order, 1));
        DriveSupplies();
        var gate = Data.portals.First(portal => portal.continentId == MyHero.Sheet.ContinentId);
        Settle();
        Lag = 15;
        // Server and client both move the cart to the gate, the client by the warp below. The
        // acceleration is sent just before that, so with the delay it is still under way when the
        // cart enters.
        Put(new(gate.xPosition, gate.yPosition, gate.zPosition));
        Me.Do(() =>
        {
            Player.SetAutoPlay(null);
            CsCartManager.Instance.SendCartAccelerate();
            Player.Node.Get<Agent>().Warp(new(gate.xPosition, gate.yPosition, gate.zPosition));
        });
        Until(() => MyHero.Place == null);
        Arrive();
        Settle();
        // The data holds the speed in hundredths of what the player's move speed uses.
        Assert.Equal(Data.gameConfig.cartHighSpeed / 100, Ask(() => Player.GetHeroMoveSpeed()));
    }

    [Theory, InlineData("in between"), InlineData("in the next place"), InlineData("on arrival")]
    public void A_driver_whose_time_runs_out_in_the_gate_arrives_on_foot(string when)
    {
        Begin(level: 30, (SupplySupportFacts.Order, 1));
        DriveSupplies();
        Lag = 15;
        SetOut("gate by cart");
        // The scene is null while the old place is gone and the new one is not yet loaded. The
        // other two cases wait longer, first for the new scene and then for the hero's transform
        // in it.
        Until(() => Ask(() => CsIngameData.Instance.Scene == null));
        if (when != "in between") Until(() => Ask(() => CsIngameData.Instance.Scene != null));
        // The time must run out before the server has placed the hero, or the case would test
        // something else.
        Assert.Null(MyHero.Place);
        if (when == "on arrival") Until(() => Ask(() => CsGameData.Instance.MyHeroTransform != null));
        Game.Run(() =>
        {
            // The default time lies far in the past. The cart is taken back on the server and the
            // client gets the event by hand, with its gold unchanged.
            MyHero.State<SupplySupports.Run>().Until = default;
            Game.The<Carts>().TakeBack(MyHero);
        });
        Me.Hear(new SEBSupplySupportQuestFailEventBody { gold = Me.Hero.Gold });
        Arrive();
        Steps(90);
        Assert.Equal((false, false), Ask(() => (CsCartManager.Instance.IsMyHeroRidingCart, Player.IsTransformationStateCart())));
    }

    [Fact]
    public void A_driver_who_gets_off_in_the_gate_finds_his_cart_behind_it()
    {
        Begin(level: 30, (SupplySupportFacts.Order, 1));
        DriveSupplies();
        Me.Do(() => Player.SetAutoPlay(null)); // it would lead him back to the cart
        SetOut("gate by cart");
        // Sent directly after the entry into the gate, so the server has both commands before the
        // journey goes on.
        Me.Do(() => CsCartManager.Instance.SendCartGetOff());
        Until(() => MyHero.Place == null);
        Arrive();
        Steps(90);
        Assert.False(Ask(() => CsCartManager.Instance.IsMyHeroRidingCart));
        // The button appears only if the cart came along; tapping it must seat him on both sides.
        Tap("Canvas/PanelSkill/ButtonCartGetOn");
        Until(() => Ask(() => Player.IsTransformationStateCart()) && Game.The<Carts>().IsDriving(MyHero));
    }

    [Theory, InlineData("island"), InlineData("island after a lost connection"), InlineData("home")]
    public void A_hero_expelled_from_the_guild_on_the_way_to_its_island_returns_home(string to)
    {
        var bo = Enter("Bo"); // the server hears the guild master first
        Game.Run(() => (Game.People.Hero(bo.HeroId)!.Sheet.Level, Game.People.Hero(bo.HeroId)!.Sheet.OwnDia) = (30, 1000));
        bo.Ask<GuildCreateResponseBody>(new GuildCreateCommandBody { guildName = "Beacon" });
        Begin(level: 30);
        bo.Ask<GuildInviteResponseBody>(new GuildInviteCommandBody { heroId = Me.HeroId });
        Settle(5);
        Me.Do(() => CsGuildManager.Instance.SendGuildInvitationAccept(CsGuildManager.Instance.HeroGuildInvitationList[0].Id));
        Settle(5);
        SetOut("island");
        // The home case and the lost connection both start from the island, so the hero must have
        // arrived there first.
        if (to != "island")
            Until(() => Game.The<GuildTerritory>().IsInside(MyHero) && Me.Stands, 60);
        if (to == "home")
            Me.Do(() => CsGuildManager.Instance.SendGuildTerritoryExit());
        if (to.EndsWith("connection"))
            Reconnect(Me);
        Until(() => MyHero.Place == null);
        // The old scene is remembered, because a scene that is not null could still be the one
        // being left.
        var left = Ask(() => CsIngameData.Instance.Scene);
        Until(() => Ask(() => CsIngameData.Instance.Scene != null && CsIngameData.Instance.Scene != left));
        // The place has loaded and asks the server to enter, but the guild master is faster.
        Lag = int.MaxValue;
        // With the largest delay the client's request to enter is held back while the master's
        // command goes through. The small delay set afterwards releases it, and by then the hero
        // is no longer a member.
        Steps(5);
        bo.Ask<GuildMemberBanishResponseBody>(new GuildMemberBanishCommandBody { targetMemberId = Me.HeroId });
        Lag = 1;
        Steps(30);
        Arrive();
        Steps(60);
        Assert.True(MyHero.Place!.IsContinent);
        Assert.Empty(Me.Errors);
    }
}
