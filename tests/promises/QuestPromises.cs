/*
 * Plays quests through the client against a game on the server and compares what each one promised
 * with what the hero really gets. Build makes the world's data easy to play through, Open gives
 * the server its own variant, and Prepare fits out the hero. The tests then put quest state
 * straight into the server through Game.Run, and act as the client through Me.Do and taps. Most
 * hand-ins go through Agree, which reads the promise from the dialog and lets Brings check it
 * against Belongings. Me is replaced at each Return, so nothing taken from the client before it
 * should be relied on after. Each test ends with AllKept, after Keeps, Brings and Costs have had
 * their say.
 */
using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;
using WebCommon;

namespace Tests.Promises;

/// <summary>Quests bring what the people who give them, and the pages about them, promise.</summary>
public sealed class QuestPromises : PromiseTable
{
    const string Talk = "PanelDialog/Frame/";
    const int TalkToNpc = 1;

    /// <summary>
    /// Links the kinds of points to the names under which Belongings counts them; both sides must
    /// use the same text, or a kept promise looks broken. Missions_for_the_guild looks up each
    /// reward here, so a kind that is missing throws.
    /// </summary>
    static readonly Dictionary<EnQuestReward, string> s_points = new()
    {
        [EnQuestReward.Exp] = Amounts.Experience,
        [EnQuestReward.GuildMoralPoint] = "Contribution",
        [EnQuestReward.GuildFund] = "Guild fund",
        [EnQuestReward.GuildBuildingPoint] = "Building points",
    };

    /// <summary>
    /// An initializer runs before the base constructor, so Data is already there if that
    /// constructor asks for it.
    /// </summary>
    protected override WPDGameDatas Data { get; } = Build();

    /// <summary>Dungeons of the story are left out: what people ask and give for them is the same.</summary>
    static WPDGameDatas Build()
    {
        // With a required level of 1, the story never waits for the hero to grow. A dungeon quest
        // only changes its type and keeps its people, target count and rewards.
        var data = World.Build();
        foreach (var quest in data.mainQuests)
        {
            quest.requiredHeroLevel = 1;
            if (quest.type == (int)EnMainQuestType.Dungeon) quest.type = (int)EnMainQuestType.Move;
        }
        // Each mission becomes one talk with the person who starts the missions, so a single Talk
        // ends it and no travelling or fighting is needed.
        foreach (var mission in data.guildMissions)
            (mission.type, mission.targetNpcId, mission.targetCount) = (TalkToNpc, data.guildMissionQuest.startNpcId, 1);
        return data;
    }

    /// <summary>For the server, the hero stands beside everybody.</summary>
    protected override Game Open()
    {
        // Builds the data anew instead of changing Data, because the wide ranges and the shared
        // continent are meant for the server alone. Territory people keep their place and get only
        // the range.
        var data = Build();
        foreach (var npc in data.npcs) (npc.continentId, npc.interactionMaxRange) = (Ids.Continent.Brookhollow, 1_000_000);
        foreach (var npc in data.guildTerritoryNpcs) npc.interactionMaxRange = 1_000_000;
        return new(Setup with { Wild = new(), Data = data, Luck = new() { Letters = [] } });
    }

    /// <summary>
    /// Gold pays the deposits of the supply runs, and the bag has room for what many quests bring.
    /// The two items are given up front in stacks of 50, before a test compares anything.
    /// </summary>
    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.Hp, hero.State<Inventory.Bag>().PaidSlots) = (28, 1_000_000, 90);
        (hero.Sheet.Gold, hero.Sheet.OwnDia, hero.Sheet.VipPoint) = (1_000_000, 100_000, 2500);
        foreach (var item in new[] { WeeklyQuestFacts.Ticket, TaskConsignmentFacts.SealedLetter })
            Game.The<Inventory>().Give(hero, item, 50, owned: true, 0);
    }

    /// <summary>Also what isn't in the bag: a hero puts on its first gear by itself.</summary>
    protected override Amounts Belongings()
    {
        // Worn gear, accessories and guild points come from the server, the rest from the client.
        // OfType drops a weapon or armor that is null. Worn things count as one each, so gear that
        // goes from a reward straight onto the hero still shows up as a gain.
        var (weapon, armor) = Game.Run(() => Game.The<MainGears>().Worn(MyHero));
        var accessories = Game.Run(() => Game.The<SubGears>().WornBy(MyHero).ToArray());
        var guild = Game.Run(() => Game.The<Guilds>().StateOf(MyHero));
        return base.Belongings() + Me.Do(() => new Amounts([
            ("Contribution", guild.Contribution), ("Guild fund", guild.Fund), ("Building points", guild.BuildingPoint),
            .. new[] { weapon, armor }.OfType<PDFullHeroMainGear>()
                .Select(gear => (NameOf(PDInventoryObject.kType_MainGear, gear.mainGearId), 1L)),
            .. accessories.Select(gear => (NameOf(PDInventoryObject.kType_SubGear, gear.subGearId), 1L)),
            .. CsGameData.Instance.MyHeroInfo!.HeroMountList.Select(mount => (mount.Mount.Name, 1L)),
            .. CsCreatureCardManager.Instance.HeroCreatureCardList.Select(card => (card.CreatureCard!.Name, (long)card.Count)),
        ]));
    }

    /// <summary>Accessories have another name for each grade.</summary>
    static string PlainName(string name) =>
        CsGameData.Instance.SubGearList.Find(gear => gear.SubGearNameList.Exists(one => one.Name == name))?.Name ?? name;

    /// <summary>
    /// ToArray makes the search finish inside Me.Do, rather than later, when the caller walks
    /// through the result.
    /// </summary>
    int[] PeopleWho(CsQuestKind kind, EnQuestRole role) =>
        Me.Do(() => CsGameData.Instance.NpcInfoList.Select(npc => npc.NpcId).Where(npc => kind.RoleOf(npc) == role).ToArray());

    /// <summary>
    /// Waits because a role changes only once the client has heard from the server. It then asks
    /// again and takes the first in the order of NpcInfoList.
    /// </summary>
    int FirstWho(CsQuestKind kind, EnQuestRole role)
    {
        Until(() => PeopleWho(kind, role).Length > 0);
        return PeopleWho(kind, role)[0];
    }

    /// <summary>Speaks with somebody about a quest until there is a question, and agrees.</summary>
    /// <param name="besides">what has been promised elsewhere</param>
    void Agree(CsQuestKind kind, int npc, Amounts? besides = null)
    {
        // Title and role are read before the talk, since agreeing changes both.
        var (title, isEnd) = Me.Do(() => (kind.TitleWith(npc), kind.RoleOf(npc) == EnQuestRole.TakesBack));
        Me.Do(() => kind.Talk(npc));
        // Each round presses and releases Space to get past one more piece of talk. The button is
        // looked for first, so that no key is pressed once the question is there.
        Until(() =>
        {
            if (Me.Shown(Talk + "ButtonAccept")) return true;
            Me.App.Input.KeyDown(Key.Space);
            Me.App.Input.KeyUp(Key.Space);
            return false;
        }, seconds: 120);
        // The dialog names an accessory by its grade, so names are made plain before they are
        // compared. What was promised elsewhere, such as a deposit, is added to the same sum.
        var promised = Shown(Talk + "ImageFrameReward");
        promised = Me.Do(() => new Amounts(promised.Select(thing => (PlainName(thing.Key), thing.Value)))) + (besides ?? []);
        // Points have rows of their own in the dialog, and only those that are shown count.
        // Experience is left out here. And changes promised itself, which is why its result isn't
        // used.
        foreach (var (points, name) in s_points.Where(points => points.Key != EnQuestReward.Exp))
            if (Me.Shown($"{Talk}ImageFrameReward/FrameReward/Reward{points}"))
                promised.And(name, Number(Read($"{Talk}ImageFrameReward/FrameReward/Reward{points}/Text{points}")));
        // Only a hand-in is measured; taking a quest is just a tap.
        if (isEnd)
            Brings(title, promised, () => Tap(Talk + "ButtonAccept"));
        else
            Tap(Talk + "ButtonAccept");
        Steps(3);
    }

    [Fact]
    public void Quests_of_the_story()
    {
        var kind = Me.Do(() => CsQuestKinds.Instance.Get(EnQuestType.MainQuest));
        foreach (var quest in Data.mainQuests)
        {
            Agree(kind, FirstWho(kind, EnQuestRole.Gives));
            // The quest has to be accepted on the client before its progress is set, or the
            // progress would be set for a quest not yet begun.
            Until(() => PeopleWho(kind, EnQuestRole.Gives).Length == 0);
            // Progress is written straight into the server's state, which tells the client
            // nothing, so the event that would have come is handed to it by hand.
            Game.Run(() => MyHero.State<MainQuests.Story>().Progress = quest.targetCount);
            Me.Hear(new SEBMainQuestUpdatedEventBody { mainQuestNo = quest.mainQuestNo, progressCount = quest.targetCount });
            Agree(kind, FirstWho(kind, EnQuestRole.TakesBack));
        }
        AllKept();
    }

    /// <summary>The hero returns with everything done that anybody has ever asked for.</summary>
    [Fact]
    public void Quests_that_people_have_besides()
    {
        // Everything is set up on the server as finished or nearly so, while the client still
        // knows nothing of it; the Return below makes it load the new state.
        Game.Run(() =>
        {
            (MyHero.State<MainQuests.Story>().No, MyHero.State<MainQuests.Story>().IsCompleted) = (40, true);
            foreach (var quest in Data.subQuests)
                MyHero.State<SubQuests.Book>().Quests[quest.questId] = new() { questId = quest.questId, progressCount = quest.targetCount };
            WorkAbroad.Errand[] errands =
                [MyHero.State<MysteryBox.Box>(), MyHero.State<SecretLetter.Letter>(), MyHero.State<DimensionRaid.Raid>()];
            foreach (var errand in errands)
                (errand.IsOn, errand.Count, errand.Grade) = (true, 3, 4);
            (MyHero.State<HolyWar.War>().Until, MyHero.State<HolyWar.War>().Kills) = (Clock.GetUtcNow(), 25);
            (MyHero.State<TreatOfFarm.Watch>().IsOn, MyHero.State<TreatOfFarm.Watch>().Beasts) = (true, Data.treatOfFarmQuest.limitCount);
            var dare = MyHero.State<TrueHero.Dare>();
            (dare.Id, dare.On, dare.Vip, dare.Step) = (Guid.NewGuid(), Clock.GetUtcNow().Date, 5, 9);
            (MyHero.State<CreatureFarm.Shift>().Id, MyHero.State<CreatureFarm.Shift>().Mission) = (Guid.NewGuid(), 99);
        });
        Me = Return(Me);
        var ended = 0;
        foreach (var kind in Me.Do(() => CsQuestKinds.Instance.All.ToArray()))
            for (; PeopleWho(kind, EnQuestRole.TakesBack) is [var npc, ..]; ended++) Agree(kind, npc);
        Keeps("nearly all of them end with somebody", ended >= Data.subQuests.Length, $"{ended}");
        AllKept();
    }

    [Fact]
    public void People_give_work_from_the_level_at_which_they_offer_it()
    {
        Game.Run(() =>
        {
            var story = MyHero.State<MainQuests.Story>();
            (MyHero.Sheet.Level, story.No, story.IsCompleted) = (1, 40, true);
        });
        Me = Return(Me);
        // Supply runs begin on a page of their own.
        var kinds = Me.Do(() => CsQuestKinds.Instance.All.Where(kind => kind.Type != EnQuestType.SupplySupport).ToArray());
        for (var level = 1; level <= Data.jobLevelMasters.Length; level++)
        {
            Reach(level);
            foreach (var kind in kinds)
                for (var given = ""; PeopleWho(kind, EnQuestRole.Gives) is [var npc, ..];)
                {
                    var title = Me.Do(() => kind.TitleWith(npc));
                    Keeps($"{title} at level {level}", title != given, "it is offered, but not given");
                    if (title == given) break;
                    Me.Do(() => Me.Hero.LocationId = CsGameData.Instance.GetNpcInfo(npc)!.ContinentId); // he is in their land
                    Agree(kind, npc);
                    given = title;
                }
        }
        AllKept();
    }

    [Fact]
    public void Lives_of_others()
    {
        const string page = "PopupBiography/";
        var kind = Me.Do(() => CsQuestKinds.Instance.Get(EnQuestType.Biography));
        foreach (var quest in Data.biographyQuests)
        {
            // Each quest replaces the entry of its biography, so several quests of one life are
            // played one after the other, each already at its target count. Return makes the
            // client load it.
            Game.Run(() => MyHero.State<Biographies.Shelf>().Lives[quest.biographyId] = new()
            {
                biographyId = quest.biographyId,
                quest = new() { questNo = quest.questNo, progressCount = quest.targetCount },
            });
            Me = Return(Me);
            if (quest.completionNpcId > 0) Agree(kind, FirstWho(kind, EnQuestRole.TakesBack));
            else Settle(9); // it ends by itself
        }
        Open(EnMainMenu.Collection, EnSubMenu.Biography);
        foreach (var life in RowsOf(page + "Scroll View/Viewport/Content"))
        {
            TapRow(life);
            Keeps($"the end of {Read(life + "/TextName")}", Me.Shown(page + "FrameInfo/ButtonFinish"));
            Brings(Read(life + "/TextName"), Shown(page + "FrameInfo/FrameReward"), () => Tap(page + "FrameInfo/ButtonFinish"));
        }
        AllKept();
    }

    [Fact]
    public void Missions_for_the_guild()
    {
        var kind = Me.Do(() => CsQuestKinds.Instance.Get(EnQuestType.GuildMission));
        // This reward belongs to the whole set of missions and isn't among the rewards of a single
        // one.
        var extra = Me.Do(() => CsGuildManager.GuildMissionQuest!.ItemRewardCompletion);
        Me.Do(() => CsGuildManager.Instance.SendGuildCreate("Beacon"));
        var giver = FirstWho(kind, EnQuestRole.Gives);
        Me.Do(() => kind.Talk(giver));
        Until(() => Me.Shown(Talk + "Button0"));
        Tap(Talk + "Button0");
        for (var i = 0; i < Data.guildMissionQuest.limitCount; i++)
        {
            var npc = FirstWho(kind, EnQuestRole.TakesBack);
            // Single throws unless exactly one mission is running. Title and rewards are read
            // before the talk, because the talk ends the mission and the next one takes its place.
            var (title, points) = Me.Do(() => (kind.Running.Single().Title, kind.Running.Single().Rewards.Amounts));
            var promised = new Amounts(points.Select(reward => (s_points[reward.Kind], reward.Amount)));
            // With a limit of 10, the extra item is expected at i = 9 and not before.
            if (i == Data.guildMissionQuest.limitCount - 1) promised.And(extra.Item.Name, extra.ItemCount); // as the task of the day says
            Brings(title, promised, () =>
            {
                Me.Do(() => kind.Talk(npc));
                Settle(9);
            });
        }
        Keeps("no more today", PeopleWho(kind, EnQuestRole.Gives).Length + PeopleWho(kind, EnQuestRole.TakesBack).Length == 0);
        AllKept();
    }

    /// <summary>The second order loads the best cart, which needs no stops. The last run takes too long.</summary>
    [Fact]
    public void Supply_runs()
    {
        const string page = "PopupCart/ImageBackground/";
        var kind = Me.Do(() => CsQuestKinds.Instance.Get(EnQuestType.SupplySupport));
        // Orders have consecutive ids and flags count from 0: grade 3 uses the item Order + 2 and
        // the flag ToggleFlag2.
        foreach (var grade in (int[])[1, SupplySupportFacts.BestCart, 3])
        {
            var order = Me.Do(() => CsGameData.Instance.GetItem(SupplySupportFacts.Order + grade - 1)!);
            Game.Run(() => Game.The<Inventory>().Give(MyHero, order.ItemId, 1, owned: true, 0));
            Me = Return(Me);
            Talk(EnQuestRole.Gives);
            Tap($"{page}FlagList/ToggleFlag{grade - 1}");
            var deposit = new Amounts([("Gold", Number(Read(page + "TextScript")))]);
            // Both the order and the deposit must leave at the start; the deposit has to come back
            // with the reward at the end, so Agree gets it as something promised elsewhere.
            Costs($"{order.Name} with a deposit", new Amounts([(order.Name, 1)]) + deposit, () => Tap(page + "ButtonAccept"));
            var cart = Me.Do(() => CsSupplySupportQuestManager.Instance.SupplySupportQuestCart!.CartId);
            Keeps(order.Description, cart >= grade, $"cart {cart}");
            if (grade == 3)
            {
                var gold = Belongings()["Gold"];
                // Stays away a minute longer than the run may take. Of a deposit of 1000,
                // something from 1 to 999 must have come back: neither nothing nor all of it.
                Me = Return(Me, Data.supplySupportQuest!.limitTime + 60);
                var back = Belongings()["Gold"] - gold;
                Keeps($"part of the deposit of {deposit}", 0 < back && back < deposit["Gold"], $"{back}");
                break;
            }
            // Talks at most once for each stop, and only while the quest is still in the state
            // Accepted; otherwise the stop is passed over.
            foreach (var _ in Data.supplySupportQuestWayPoints)
                if (Me.Do(() => CsSupplySupportQuestManager.Instance.QuestState) == EnSupplySupportState.Accepted)
                    Talk(EnQuestRole.TakesBack); // about a better cart
            Agree(kind, FirstWho(kind, EnQuestRole.TakesBack), deposit);
        }
        Keeps("no more today", PeopleWho(kind, EnQuestRole.Gives).Length == 0);
        AllKept();

        // Inside this test, Talk means this function and hides the path of the same name, which
        // Agree still uses.
        void Talk(EnQuestRole role)
        {
            var npc = FirstWho(kind, role);
            Me.Do(() => kind.Talk(npc));
            Settle(9);
        }
    }

    [Fact]
    public void Supplies_and_a_farm_for_the_guild()
    {
        Me.Do(() => CsGuildManager.Instance.SendGuildCreate("Beacon"));
        Settle(9);
        var supplies = Me.Do(() => CsQuestKinds.Instance.Get(EnQuestType.GuildSupplySupport));
        Agree(supplies, FirstWho(supplies, EnQuestRole.Gives));
        Agree(supplies, FirstWho(supplies, EnQuestRole.TakesBack));
        Me.Do(() => CsGuildManager.Instance.SendContinentExitForGuildTerritoryEnter());
        // The farm can't be asked for until the hero stands on the island and the screen is no
        // longer dark.
        Until(() => Me.Stands && Me.Do(() => CsGuildManager.IsOnIsland && !CsPanelFade.IsDark), 60);
        var farm = Me.Do(() => (CsQuestKindGuildFarm)CsQuestKinds.Instance.Get(EnQuestType.GuildFarm));
        for (var left = Data.guildFarmQuest.limitCount; left > 0; left--)
        {
            Me.Do(() => CsGuildManager.Instance.SendGuildFarmQuestAccept());
            Settle(9);
            Me.Do(() => farm.Stop(this)); // the hero would go to the beds by himself
            Me.Do(() => CsGuildManager.Instance.FarmInteraction());
            // The work takes its time, and only a quest in the state Executed can be handed in.
            Until(() => Me.Do(() => CsGuildManager.Instance.GuildFarmQuestState) == EnGuildFarmQuestState.Executed);
            Agree(farm, Me.Do(() => farm.Islander!.NpcId));
        }
        AllKept();
    }
}
