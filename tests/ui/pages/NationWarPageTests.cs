/*
 * Runs a whole nation war between a client and its server, and then the moments where the war
 * meets other activities: talks, dungeons, calls, journeys and a lost connection. Soon puts the
 * start two minutes ahead; Declare makes the hero ruler and declares war on nation 2, and BeginWar
 * also waits for the invitation, which it leaves unanswered. Me.Hear gives the client news
 * directly, while Game.Run changes the server. Mine, HolderOf and Fell work on the server's hero
 * and the place where he is, so he must have joined the war before a post can fall.
 */
using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;
using Tests.Ingame;
using WebCommon;

namespace Tests.Views;

/// <summary>
/// A war from the player's point of view: declared on the map of nations, joined through the prompt, followed on the war map, fought, and
/// its result read.
/// </summary>
public sealed class NationWarPageTests : PageTest
{
    const string Board = "NationWarInfo/", Declaration = "PopupDeclaration/ImageBackground/";

    /// <summary>
    /// An initializer runs before the constructor of the base class, so the changed data is there
    /// even if that constructor already reads it.
    /// </summary>
    protected override WPDGameDatas Data { get; } = Soon();
    /// <summary>
    /// An empty list of herds keeps wild monsters out of the hero's way to the posts.
    /// </summary>
    protected override Game Open() => new(Setup with { Wild = new() { Herds = [] } });

    /// <summary>The war starts two minutes after the test, and its soldiers do hardly any damage.</summary>
    internal static WPDGameDatas Soon()
    {
        var data = World.Build();
        // Noon plus two minutes is 12:02, the time that the page of declared wars must show later.
        NationWars.Schedule(data.nationWar, new(2026, 5, 4, 12, 0, 0, TimeSpan.Zero), minutes: 2);
        // Takes in every monster row from the first soldier's number upwards, so a monster added
        // with a higher number becomes harmless as well.
        foreach (var fighter in data.monsters.Where(row => row.monsterId >= NationWarFacts.Soldier(1)))
            fighter.physicalOffense = 1;
        return data;
    }

    protected override void Prepare(Hero hero) => (hero.Sheet.Level, hero.Sheet.Gold, hero.Sheet.OwnDia) = (25, 100_000, 300);

    [Fact]
    public void A_ruler_declares_a_war_and_wins_it()
    {
        // Five gifts put the hero on the throne, and only then can he declare a war.
        for (var i = 0; i < 5; i++)
        {
            Me.Do(() => CsCommandEventManager.Instance.SendNationDonate(3));
            Settle(5);
        }
        Open(EnMainMenu.Nation, EnSubMenu.NationDiplomacy);
        Until(() => Me.Shown("Diplomacy"));
        Settle(3);
        Picture("diplomacy");
        Tap("Diplomacy/NationWarFrame/ButtonDeclaration");
        Tap(Declaration + "ImageNationWar/ToggleNation2");
        Picture("declaration");
        // None of the declarations has been used so far; the tap below spends the first.
        Assert.Equal("3 / 3", Read(Declaration + "FrameNation/DeclarationInfo/DeclarationCount/TextValue"));
        Tap(Declaration + "FrameNation/DeclarationInfo/ButtonNationWarDeclaration");
        Assert.False(Me.Shown("PopupDeclaration"));
        Assert.Equal("2026/05/04 12:02", Read("Diplomacy/NationWarFrame/Scroll View/Viewport/Content/NationWarDate0/TextDate"));
        Picture("declared");
        Me.Do(() => Hub.OnEventCloseAllPopup());

        // The war is two minutes away, so the limit of 150 is longer than that and long frames
        // shorten the wait.
        Until(() => Me.Shown("PopupNationWarAttend"), 150, LongFrame);
        Settle(3);
        Picture("war-prompt");
        Tap("PopupNationWarAttend/ImageBackground/ImageAttend/ButtonAttend");
        // The war is fought in the land of the nation it was declared on, so arriving means nation
        // 2 on the server as well as standing on the client.
        Until(() => Me.Stands && Game.People.Hero(Me.HeroId)!.Place?.NationId == 2, 60);
        Steps(40);
        Picture("war-land");
        Tap("ButtonNationWar");
        Until(() => Me.Shown("NationWarInfo"));
        Settle(5);
        Picture("war-board");
        // The post at position 1 still has its full shield, and the command buttons are there
        // because this hero is the ruler.
        Assert.Equal(
            ("Shield 100 %", true),
            (Read(Board + "ImageBgNationWar/ImagePosition1/TextDamage"), Me.Shown(Board + "NationButtons"))
        );

        // Sets the eastern wizard as common target, with a double click that doesn't send the hero anywhere. Then the hero walks there,
        // revives at the war camp and goes through the broken wall.
        Tap(Board + "NationButtons/ButtonNationConvergingAttack");
        Me.Tap(Board + "ImageBgNationWar/ImagePosition2/TextName");
        TapTooSoon(Board + "ImageBgNationWar/ImagePosition2/TextName");
        // The second press must not count as an order to walk to the post. Such an order closes
        // the page, as the next tap shows, so the mark can only be seen if the page has stayed.
        Assert.True(Me.Shown(Board + "ImageBgNationWar/ImageConvergingAttack"));
        Tap(Board + "ImageBgNationWar/ImagePosition6/ButtonMove");
        Assert.False(Me.Shown("NationWarInfo"));
        Assert.Equal("Wizard of the East", Read("PanelNationWar/ImageNationWarMonster/TextTargetMonster"));
        Until(() => Vector3.Distance(Me.Position, new(0, 0, -46)) < 8, 30);
        Open(EnMainMenu.Minimap, EnSubMenu.MinimapArea);
        Until(() => Me.Shown("MapArea"));
        Settle(3);
        Picture("war-map");
        Me.Do(() => Hub.OnEventCloseAllPopup());
        // The hero falls on the server only, and the client then asks to be revived. Health above
        // 0 together with the position near the camp shows that the request was carried out and
        // that he wasn't simply standing there.
        Game.Run(() => Mine.Sheet.Hp = 0);
        Me.Do(() => CsNationWarManager.Instance.SendNationWarRevive());
        Until(() => Me.Stands && Mine.Sheet.Hp > 0 && Vector3.Distance(Me.Position, new(1, 1.5f, -62)) < 4, 30);

        // Post 7 is the wall. Its fall brings the news and lets the guide appear, and the talk
        // with him below has to wait for both.
        Fell(7);
        Until(() => Read("PanelToast/NationWarGuide/Text").Contains("wall has fallen"));
        Until(() => Me.Do(() => CsNationWarManager.Instance.AppearNpc));
        // Puts the server's hero next to the guide, so that the talk started on the client finds
        // him in the right spot.
        Game.Run(() => Mine.Position = new(-26, .7f, 18));
        Me.Do(() => CsNationWarManager.Instance.NationWarNpcDialog());
        Settle(5);
        Picture("war-guide");
        Until(() => Me.Shown("PanelDialog/Frame/Button1"), 30);
        Tap("PanelDialog/Frame/Button1");
        // The first choice of the dialog carries the hero past the wall, so he turns up far from
        // where the guide stands.
        Until(() => Me.Stands && Vector3.Distance(Me.Position, new(56, .7f, 4)) < 5, 30);
        Fell(2);
        Steps(60);
        Picture("war-news");
        // The second wizard falls here and post 1 last, because its fall decides the war and opens
        // the result.
        Fell(3);
        Fell(1);
        Until(() => Me.Shown("PopupNationWarResult/ImageBackground/NationWarResult"));
        Steps(1);
        // News of the battle must give way to the result, which is checked after just one step.
        Assert.False(Me.Shown("PanelToast/NationWarGuide"));
        Settle(9);
        Picture("war-result");
        Assert.Equal(
            ("200", "Merit"),
            (
                Read(Result + "NationWarRewardAcquire/NationWarRewardExploit/TextValue"),
                Read(Result + "NationWarRewardAcquire/NationWarRewardExploit/Text")
            )
        );
        Assert.False(Me.Shown(Result + "NationWarRewardHeroObjective/HeroObjectiveReward2"));
        // The window has two pages: the first close leads from the rewards to the ranking, and the
        // second one closes the window.
        Tap("PopupNationWarResult/ImageBackground/ButtonClose");
        Picture("war-ranking");
        // Counts the posts that fell by this hero's hand: 7, 2, 3 and 1.
        Assert.Equal("Wins 4", Read("PopupNationWarResult/ImageBackground/NationWarRanking/MyHeroNationWarObjective/TextMyHeroKillCount"));
        Tap("PopupNationWarResult/ImageBackground/ButtonClose");
        Assert.False(Me.Shown("PopupNationWarResult"));

        // The result can be viewed again, even if the next war has already been declared.
        Me.Hear(
            new SEBNationWarDeclarationEventBody
            {
                nationWarDeclaration = new()
                {
                    declarationId = Guid.NewGuid(),
                    nationId = 3,
                    targetNationId = 1,
                    time = new(2026, 5, 5, 0, 0, 0, TimeSpan.Zero),
                },
            }
        );
        Tap("ButtonNationWar");
        Until(() => Me.Shown("PopupNationWarResult/ImageBackground/NationWarResult"));
        Tap("PopupNationWarResult/ImageBackground/ButtonClose");
        // The defender must still be nation 2 of the finished war. In the war that has just been
        // announced, the hero's own nation would defend.
        Assert.Equal("Tidewatch", Read("PopupNationWarResult/ImageBackground/NationWarRanking/ImageNationDefense/Text"));
        Tap("PopupNationWarResult/ImageBackground/ButtonClose");
        Assert.Empty(Me.Errors);
        Assert.Empty(Log);
    }

    /// <summary>
    /// Reads the scene of whichever client is current, so it has to be used inside Me.Do, and only
    /// while the hero is in a scene.
    /// </summary>
    static CsMyPlayer Player => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>();

    /// <summary>
    /// Sends the hero to the first NPC on another continent. The way is therefore long enough that
    /// he is still walking when the test goes on. First throws if there is no such NPC.
    /// </summary>
    static void Walk() =>
        CsGameEventToIngame.Instance.OnEventNpcAutoMove(
            1,
            CsGameData.Instance.NpcInfoList.First(npc =>
                npc.ContinentId is not 0 && npc.ContinentId != CsGameData.Instance.MyHeroInfo!.LocationId
            )
        );
    /// <summary>
    /// Opens a dialog on the client alone, without an NPC nearby or a word from the server.
    /// </summary>
    static void Talk() => Hub.OnEventNpcTalk(new(Ids.Npc.Marn, "Marn", "Sit down, this takes a while.", []));
    static void FollowStory() => CsMainQuestManager.Instance.StartAutoPlay();

    /// <summary>
    /// Returns with the invitation open, so each test decides whether to accept it, decline it or
    /// leave it.
    /// </summary>
    void BeginWar()
    {
        Declare();
        Until(() => Me.Shown("PopupNationWarAttend"), 150, LongFrame);
    }

    /// <summary>
    /// Does the same as the pages in the first test, but through the managers. The gifts must come
    /// first, as the declaration needs a ruler.
    /// </summary>
    void Declare()
    {
        for (var i = 0; i < 5; i++)
        {
            Me.Do(() => CsCommandEventManager.Instance.SendNationDonate(3));
            Steps(6);
        }
        Me.Do(() => CsNationWarManager.Instance.SendNationWarDeclaration(2));
    }

    [Fact]
    public void An_invitation_to_the_war_waits_only_until_a_talk_is_over()
    {
        Declare();
        // The talk starts before the war does, so the dialog is already open when the invitation
        // is due.
        Me.Do(Talk);
        // Waits for the war itself and not for the window, and then a few steps more, so that a
        // missing invitation means that it was held back and not that it was still to come.
        Until(() => Me.Do(() => CsNationWarManager.Instance.IsNaionWar()), 150, LongFrame);
        Steps(10);
        Assert.False(Me.Shown("PopupNationWarAttend"));
        Tap("PanelDialog/Frame/ButtonCancel");
        Until(() => Me.Shown("PopupNationWarAttend"));
    }

    [Fact]
    public void A_hero_called_into_a_dungeon_is_no_longer_asked_to_join_the_war()
    {
        BeginWar();
        // Only the client hears that the hero is leaving for the dungeon. That alone must withdraw
        // the open invitation and keep the later call from being shown.
        Me.Hear(new SEBContinentExitForInfiniteWarEnterEventBody());
        Steps(2);
        Assert.False(Me.Shown("PopupNationWarAttend"));
        Me.Hear(new SEBNationWarCallEventBody { callerName = "Bo", callerNoblesseId = 1 });
        Steps(2);
        Assert.False(Me.Shown("PanelTimerModal/NationModal"));
    }

    [Fact]
    public void A_hero_who_follows_the_rulers_call_to_the_war_is_not_asked_to_join_it_as_well()
    {
        const string invitation = "PopupNationWarAttend", call = "PanelTimerModal/NationModal";
        // Bo has to be in the game before the war begins, or he wouldn't get the invitation that
        // the call is to make needless.
        var bo = Play("Bo");
        BeginWar();
        Steps(15);
        Tap(invitation + "/ImageBackground/ImageAttend/ButtonAttend");
        Until(() => Me.Stands && Mine.Place?.NationId == 2, 60);
        Me.Do(() => CsNationWarManager.Instance.SendNationWarCall());
        Until(() => bo.Shown(call));
        // Both windows are open at once here, so the check at the end proves that following the
        // call has closed the other one.
        Assert.True(bo.Shown(invitation));
        bo.Tap(call + "/Buttons/Button1");
        // Compares the place itself and not just the nation: Bo must be in the same one as the
        // caller.
        Until(() => bo.Stands && Game.People.Hero(bo.HeroId)!.Place == Mine.Place, 60);
        Assert.False(bo.Shown(invitation));
        Assert.Empty(Me.Errors.Concat(bo.Errors));
    }

    /// <summary>
    /// With false the hero stays and the war page is open when the war ends. With true the news
    /// comes while he is between two places, so the order must not go on after he has arrived.
    /// </summary>
    [Theory, InlineData(false), InlineData(true)]
    public void After_the_war_no_hero_follows_a_call_or_an_order_to_it(bool isTravelling)
    {
        const string call = "PanelTimerModal/NationModal";
        BeginWar();
        Me.Hear(new SEBNationWarCallEventBody { callerName = "Bo", callerNoblesseId = 1 });
        Me.Do(() => CsNationWarManager.Instance.MoveToNationWarMonster(2));
        Steps(5);
        // Both the call and the walk must be under way, or finding them gone at the end would
        // prove nothing.
        Assert.True(Me.Shown(call) && Me.Do(() => Player.IsAutoPlaying));
        if (isTravelling)
            Until(() => !Me.Stands, 60);
        else
            Open(EnMainMenu.NationWar);
        // The message carries the id of the war that the hero's nation is in, so the client takes
        // it as the end of that war.
        Me.Hear(new SEBNationWarFinishedEventBody
        {
            declarationId = Me.Do(() => CsNationWarManager.Instance.MyNationWarDeclaration!.DeclarationId),
        });
        // In the travelling case he first has to arrive. The 15 steps after that give a leftover
        // order the chance to start again.
        Until(() => Me.Stands);
        Steps(15);
        Assert.Equal(
            (false, false, false, false),
            (
                Me.Shown(call),
                Me.Do(() => Player.IsAutoPlaying),
                Me.Shown("Canvas/PanelQuest/ButtonAutoCancel"),
                Me.Shown("PopupNationWar")
            )
        );
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void After_a_lost_connection_the_news_counts_the_wizards_who_have_come_back()
    {
        const string again = "PanelModal/CommonModal/Buttons/Button1";
        BeginWar();
        Steps(15);
        // A hero who declines still gets news of the war, so he can stay at home for this test.
        Tap("PopupNationWarAttend/ImageBackground/ImageAttend/ButtonNonAttend");
        // Only the client is told that both wizards are dead; on the server they are alive.
        foreach (var wizard in (int[])[2, 3])
            Me.Hear(new SEBNationWarMonsterDeadEventBody { monsterArrangeId = wizard });
        Me.Pull();
        Until(() => Me.Shown(again));
        Tap(again);
        // After the new connection the count is 2 again, taken from the server. Deaths remembered
        // from before would leave it at 0.
        Until(() => Me.Stands && Me.Do(() => CsNationWarManager.Instance.WizardsOf(2)) == 2);
        Steps(300, LongFrame); // the earlier news is old by now
        // One death out of two leaves one wizard, which is what the news must say.
        Me.Hear(new SEBNationWarMonsterDeadEventBody { monsterArrangeId = 2 });
        Until(() => Read("PanelToast/NationWarGuide/Text").StartsWith("Only one wizard", StringComparison.Ordinal), 30);
    }

    [Fact]
    public void A_result_refused_by_the_server_does_not_darken_the_screen()
    {
        // Asks for a result although no war has been fought. The window has to close itself when
        // the answer is a refusal.
        Me.Do(() => Popup.Open<CsPopupNationWarResult>("GUI/PopupNationWar/PopupNationWarResult")!.DisplayNationWarResult());
        Steps(4);
        Assert.False(Me.Shown("PopupNationWarResult"));
    }

    /// <summary>
    /// An attribute can hold only constants and no delegates, so the name of the method is passed
    /// and turned back into the method below.
    /// </summary>
    [Theory, InlineData(nameof(Walk)), InlineData(nameof(FollowStory))]
    public void A_hero_who_joins_the_war_stops_his_automatic_activities(string deed)
    {
        BeginWar();
        Me.Do(deed == nameof(Walk) ? Walk : FollowStory);
        Steps(15);
        // Makes sure that the activity really runs before the invitation is accepted.
        Assert.True(Me.Do(() => Player.IsAutoPlaying));
        Tap("PopupNationWarAttend/ImageBackground/ImageAttend/ButtonAttend");
        Until(() => Me.Stands && Mine.Place?.NationId == 2, 60);
        var place = Me.Position;
        Steps(60);
        // The position must be exactly the same after 60 steps, so even a short walk on the old
        // path would show.
        Assert.Equal(
            (place, false, false),
            (Me.Position, Me.Do(() => Player.IsAutoPlaying), Me.Shown("Canvas/PanelQuest/ButtonAutoCancel"))
        );
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void A_hero_sent_from_one_post_of_the_war_to_another_can_still_be_stopped()
    {
        BeginWar();
        Steps(15);
        Tap("PopupNationWarAttend/ImageBackground/ImageAttend/ButtonAttend");
        Until(() => Me.Stands && Mine.Place?.NationId == 2, 60);
        Me.Do(() => CsNationWarManager.Instance.MoveToNationWarMonster(2));
        // The second order replaces the first while that one is running. Ending the first must not
        // take away the button that stops the second, which is tapped below.
        Me.Do(() => CsNationWarManager.Instance.MoveToNationWarMonster(6));
        Assert.True(Me.Do(() => Player.IsAutoPlaying));
        Tap("Canvas/PanelQuest/ButtonAutoCancel");
        Assert.False(Me.Do(() => Player.IsAutoPlaying));
    }

    [Fact]
    public void The_guide_stands_at_the_fallen_wall_when_a_hero_comes_back_from_a_dungeon()
    {
        BeginWar();
        Steps(15);
        Tap("PopupNationWarAttend/ImageBackground/ImageAttend/ButtonAttend");
        Until(() => Me.Stands && Mine.Place?.NationId == 2, 60);
        // The wall has to be looked up now, as HolderOf searches the place where the hero is, and
        // that will be the dungeon.
        var wall = HolderOf(7);
        // Any card without a lock will do, since it only matters that he is away from the war.
        Me.Do(() => CsDungeonKind.Of(EnDungeon.GoldDungeon)!.Cards.First(card => card.Lock == null).Enter(1));
        Until(() => Me.Stands && Mine.Place is { IsContinent: false }, 60);
        // The wall falls while the hero is in the dungeon, so on his return the client has to
        // learn of it from the state of the war and not from the news.
        Game.Run(() => Game.The<Monsters>().Hurt(wall, Mine, wall.Hp));
        Settle();
        var errors = new List<string>();
        // Collects error messages shown to the player from here on, so a complaint on the way back
        // fails the test too.
        Me.Do(() => Hub.EventToastMessage += (kind, text) => errors.AddRange(kind == EnToastType.Error ? [text] : []));
        Me.Do(() => CsDungeonKind.Now!.Leave());
        Until(() => Me.Stands && Mine.Place?.NationId == 2, 60);
        Until(() => Me.Children("Npc").Any(npc => npc.Find<CsNpc>()?.NpcId == NationWarFacts.Guide));
        Assert.True(Me.Do(() => CsNationWarManager.Instance.AppearNpc));
        Assert.Empty(Me.Errors.Concat(errors));
    }

    [Fact]
    public void The_guide_doesnt_appear_in_the_attackers_own_village()
    {
        BeginWar();
        Steps(15);
        // The hero has not joined yet and is in his own land. The news reaches him there, and the
        // 120 steps give a guide time to appear in the wrong place.
        Me.Hear(new SEBNationWarMonsterDeadEventBody { monsterArrangeId = 7 });
        Steps(120);
        Assert.DoesNotContain(Me.Children("Npc"), npc => npc.Find<CsNpc>()?.NpcId == NationWarFacts.Guide);
        // The wall is reported fallen before he arrives, so the guide must be set up on entering
        // the land.
        Tap("PopupNationWarAttend/ImageBackground/ImageAttend/ButtonAttend");
        Until(() => Me.Stands && Mine.Place?.NationId == 2, 60);
        Until(() => Me.Children("Npc").Any(npc => npc.Find<CsNpc>()?.NpcId == NationWarFacts.Guide));
    }

    const string Result = "PopupNationWarResult/ImageBackground/NationWarResult/NationWarReward/";

    /// <summary>
    /// This is the server's hero, looked up anew at each use, while Me.Hero is the client's copy.
    /// It is null if the server doesn't have him.
    /// </summary>
    Hero Mine => Game.People.Hero(Me.HeroId)!;

    Monster PutSlime(float away, Hero? near = null) => Game.Run(() =>
    {
        near ??= Mine;
        var slime = new Monster(
            Game.NewId(),
            Data.monsters.First(row => row.monsterId == Ids.Monster.DewSlime),
            near.Place!,
            new(near.Position.x, near.Position.y, near.Position.z + away)
        );
        near.Place!.Monsters[slime.InstanceId] = slime;
        Game.Tell(near.Place.Notice(slime), new SEBMonsterSpawnEventBody { monster = slime.Seen() });
        return slime;
    });

    /// <summary>The hero kills the defender of a post.</summary>
    void Fell(int post)
    {
        // The blow is worth all the health the defender has left and is dealt in the hero's name,
        // so the kill counts for him. The steps afterwards let the news reach the client.
        var holder = HolderOf(post);
        Game.Run(() => Game.The<Monsters>().Hurt(holder, Mine, holder.Hp));
        Steps(6);
    }

    /// <summary>
    /// Finds the defender by the post number in the record that clients are sent. First throws if
    /// the hero is in another place or the defender has already been removed.
    /// </summary>
    Monster HolderOf(int post) => Game.Run(() =>
        Mine.Place!.Monsters.Values.First(monster => monster.Seen() is PDNationWarMonsterInstance record && record.arrangeId == post)
    );
}
