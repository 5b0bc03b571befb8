/*
 * Takes guild members through shared activities and compares what their clients know with the
 * server's view. Found and TakeIn build the guild, Visit and VisitIslander place heroes next to
 * the NPC that a command needs, Each sends the command for several members, and Ask reads one
 * client's manager. Understands makes the final comparison. The members share one server and one
 * clock, so the order of the steps matters: later numbers build on points earned earlier.
 */
using Mrvn;
using SampleWorld;
using Server;
using Tests.Events;

namespace Tests.Managers;

/// <summary>
/// Two members and a whole day in their guild. What their clients know afterwards, even across midnight, must match what the server sends
/// at a new login.
/// </summary>
public sealed class GuildDayTests : Playground
{
    const int Beans = 906;

    // Excluded from the comparison: lists that a page requests whenever it opens, arguments of pending commands, and the hero's current
    // activity
    static readonly string[] s_aPassing =
    [
        "m_listCsGuildMember",
        "m_listCsGuildApplication",
        "m_guidAppId",
        "m_guidBanishMemberId",
        "m_nBuildingId",
        "m_nSkillId",
        "m_strNoticeTemp",
        "m_dtBanishmentCountDate",
        "m_nDailyBanishmentCount",
        "<Gifts>k__BackingField",
        "m_listUnsubscribe",
        "m_queueWaiting",
        "m_stopHearing",
    ];

    static CsGuildManager Manager => CsGuildManager.Instance;

    GameClient Member(string name) => Play(name, hero =>
    {
        (hero.Sheet.Level, hero.Sheet.NationId, hero.Sheet.OwnDia, hero.Sheet.Gold) = (20, 1, 1000, 50_000);
        Game.The<Inventory>().Give(hero, Ids.Item.MountFeed, 10, owned: true, 0);
    });

    (GameClient Ayla, GameClient Bo) Found()
    {
        var ayla = Member("Ayla");
        ayla.Do(_ => Manager.SendGuildCreate("Beacon"));
        return (ayla, TakeIn("Bo", ayla));
    }

    /// <summary>
    /// The master has to request the application list before accepting, because the id is read from
    /// his own copy of it. Entry 0 is the new applicant only if no other application is pending.
    /// </summary>
    GameClient TakeIn(string name, GameClient master)
    {
        var (member, guildId) = (Member(name), Ask(master, () => Manager.GuildId));
        member.Do(_ => Manager.SendGuildApply(guildId));
        master.Do(_ => Manager.SendGuildApplicationList());
        master.Do(_ => Manager.SendGuildApplicationAccept(Manager.GuildApplicationList[0].Id));
        return member;
    }

    /// <summary>
    /// Members act one after another in the order given.
    /// </summary>
    void Each(Action action, params ReadOnlySpan<GameClient> members)
    {
        foreach (var member in members)
            member.Do(_ => action());
    }

    /// <summary>
    /// Heroes are moved directly on the server, and their height is kept.
    /// </summary>
    void Stand(float x, float z, params ReadOnlySpan<GameClient> members)
    {
        foreach (var member in members)
        {
            var hero = HeroOf(member);
            Game.Run(() => hero.Position = new(x, hero.Position.y, z));
        }
    }

    void Visit(int npcId, params ReadOnlySpan<GameClient> members) =>
        Stand(Game.Data.Npc(npcId)!.xPosition, Game.Data.Npc(npcId)!.zPosition, members);

    void VisitIslander(int npcId, params ReadOnlySpan<GameClient> members)
    {
        var npc = Game.Data.Rows.guildTerritoryNpcs.Single(row => row.npcId == npcId);
        Stand(npc.xPosition, npc.zPosition, members);
    }

    /// <summary>
    /// Kills are reported straight to the guild hunt, at the hero's own place and position, so no
    /// fight is needed.
    /// </summary>
    void Kill(GameClient member, int monsterId, int count) => Game.Run(() =>
    {
        for (var i = 0; i < count; i++)
            Game.The<GuildHunting>()
                .Killed(HeroOf(member), new(1, Game.Data.Monster(monsterId)!, HeroOf(member).Place!, HeroOf(member).Position));
    });

    /// <summary>
    /// The answer is captured inside the action, which therefore has to run before Now returns.
    /// </summary>
    static T Ask<T>(GameClient member, Func<T> what)
    {
        T answer = default!;
        member.Now(_ => answer = what());
        return answer;
    }

    /// <summary>
    /// Entries named in s_aPassing are filtered out first. A new field in the manager is compared
    /// automatically unless it is added there, and differences are printed one per line.
    /// </summary>
    static void Understands(GameClient member)
    {
        var differences = member.Misunderstandings(() => Memory.Of(Manager).Where(known => !s_aPassing.Contains(known.Key)).ToDictionary());
        Assert.True(differences.Length == 0, string.Join("\n", differences));
    }

    [Fact]
    public void A_day_of_guild_activities_is_rewarded_and_the_next_day_resets_them()
    {
        // Moves the clock 11 hours, 59 minutes and 30 seconds ahead, so that the change of date
        // falls within this test.
        Clock.Pass(12 * 3600 - 30);
        var (ayla, bo) = Found();

        // The hunt: one member donates the trophy, the other is still hunting at midnight.
        Visit(Game.Data.Rows.guildHuntingQuest.questNpcId, ayla, bo);
        Each(() => Manager.SendGuildHuntingQuestAccept(), ayla, bo);
        // Twelve kills are enough for Ayla to complete the hunt, whereas Bo's three leave his open
        // for the check after midnight.
        Kill(ayla, Ids.Monster.HornedGrub, 12);
        Kill(bo, Ids.Monster.HornedGrub, 3);
        Each(() => Manager.SendGuildHuntingQuestComplete(), ayla);
        Each(() => Manager.SendGuildHuntingDonate(), ayla);
        // One donated trophy entitles both members to the reward, including Bo, who hasn't
        // finished his hunt.
        Each(() => Manager.SendGuildHuntingDonationRewardReceive(), ayla, bo);
        Visit(Game.Data.Rows.guildMissionQuest.startNpcId, bo);
        Each(() => Manager.SendGuildMissionQuestAccept(), bo);
        Each(() => Manager.SendGuildMissionAbandon(), bo);

        // Leaving the continent comes first and entering the territory second; the visits to
        // islanders below rely on both.
        Each(() => Manager.SendContinentExitForGuildTerritoryEnter(), ayla, bo);
        Each(() => Manager.SendGuildTerritoryEnter(), ayla, bo);

        // The farm: one member does the work, the other has only accepted the quest.
        VisitIslander(Game.Data.Rows.guildFarmQuest.questGuildTerritoryNpcId, ayla, bo);
        Each(() => Manager.SendGuildFarmQuestAccept(), ayla, bo);
        VisitIslander(Beans, ayla);
        Each(() => Manager.SendGuildFarmQuestInteractionStart(), ayla);
        // The interaction takes time, so the clock has to advance and the server has to settle
        // before the quest can be completed.
        Clock.Pass(5);
        Settle();
        VisitIslander(Game.Data.Rows.guildFarmQuest.questGuildTerritoryNpcId, ayla);
        Each(() => Manager.SendGuildFarmQuestComplete(), ayla);
        // Building points belong to the guild, so Bo sees the 15 that Ayla's work brought in. Her
        // own contribution is also 15, which is the base for the altar check below.
        Assert.Equal((15, 15), (Ask(bo, () => Manager.BuildingPoint), Ask(ayla, () => Manager.GuildContributionPoint)));

        // Together they fill the food warehouse in a day, and both get their share.
        VisitIslander(Game.Data.Rows.guildFoodWarehouse.guildTerritoryNpcId, ayla, bo);
        // Five rounds with two members make ten deliveries, after which one member collects and
        // both claim.
        for (var i = 0; i < 5; i++)
            Each(() => Manager.SendGuildFoodWarehouseStock(Ids.Item.MountFeed), ayla, bo);
        Each(() => Manager.SendGuildFoodWarehouseCollect(), ayla);
        Each(() => Manager.SendGuildFoodWarehouseRewardReceive(), ayla, bo);

        // The altar rewards everyone who is there, no matter who made the last donation.
        VisitIslander(Game.Data.Rows.guildAltar.guildTerritoryNpcId, ayla, bo);
        for (var i = 0; i < 3; i++)
            Each(() => Manager.SendGuildAltarDonate(), ayla);
        // Read after Ayla's three donations and before Bo's two, so the difference is what the
        // full altar pays. One donation is worth 20 moral points, as the check after midnight
        // shows, so the five make 100.
        var before = Ask(bo, () => Manager.GuildContributionPoint);
        for (var i = 0; i < 2; i++)
            Each(() => Manager.SendGuildAltarDonate(), bo);
        Assert.Equal(
            (before + GuildQuestFacts.AltarContribution, 15 + GuildQuestFacts.AltarContribution),
            (Ask(bo, () => Manager.GuildContributionPoint), Ask(ayla, () => Manager.GuildContributionPoint))
        );
        Each(() => Manager.SendGuildAltarRewardReceive(), ayla, bo);
        // The three gifts taken are the hunting, warehouse and altar rewards received above. The
        // first one is ready but isn't claimed in this test.
        Assert.All([ayla, bo], member =>
            Assert.Equal(
                [EnGift.Ready, EnGift.Taken, EnGift.Taken, EnGift.Taken],
                Ask(member, () => Manager.Gifts.Select(gift => gift.State).ToArray())
            )
        );
        // Compared before midnight as well, because the daily reset could hide a mistake made
        // during the day.
        Understands(bo);

        // Ayla is on the island when the new day starts, and all daily activities are available again.
        for (var today = Clock.GetLocalNow().Date; Clock.GetLocalNow().Date == today;)
            Settle();
        // The new day turns only the last two gifts back to Later; the first two keep their state.
        Assert.Equal(
            [EnGift.Ready, EnGift.Taken, EnGift.Later, EnGift.Later],
            Ask(ayla, () => Manager.Gifts.Select(gift => gift.State).ToArray())
        );
        Assert.Equal(
            (EnGuildHuntingState.None, EnGuildFarmQuestState.None, 0, false),
            Ask(ayla, () => (Manager.GuildHuntingState, Manager.GuildFarmQuestState, Manager.GuildMoralPoint, Manager.HasDonatedTrophy))
        );
        // Bo's unfinished hunt and farm quest outlast midnight, while Ayla's completed ones were
        // reset to None. His mission is None because he abandoned it.
        Assert.Equal(
            (EnGuildHuntingState.Accepted, EnGuildFarmQuestState.Accepted, EnGuildMissionState.None),
            Ask(bo, () => (Manager.GuildHuntingState, Manager.GuildFarmQuestState, Manager.GuildMissionState))
        );
        Each(() => Manager.SendGuildAltarDonate(), ayla);
        // The count starts again from 0, so a single donation gives 20.
        Assert.Equal(20, Ask(ayla, () => Manager.GuildMoralPoint));
        Understands(ayla);
        Understands(bo);
        Assert.Empty(ayla.Alerts.Concat(bo.Alerts));
    }

    [Fact]
    public void Members_present_when_the_supplies_arrive_get_a_share()
    {
        // Changed before the members log in, so that they start with the new destination.
        Data.guildSupplySupportQuest.completionNpcId = Data.guildHuntingQuest.questNpcId; // an NPC in the same village
        var (ayla, bo) = Found();
        var far = TakeIn("Cai", ayla);
        Visit(Data.guildSupplySupportQuest.startNpcId, ayla);
        Each(() => Manager.SendGuildSupplySupportQuestAccept(), ayla);
        // Ayla accepted the quest, but the guild's daily count must reach Bo's client too.
        Assert.Equal(1, Ask(bo, () => Manager.Guild!.DailyGuildSupplySupportQuestStartCount));
        Visit(Data.guildSupplySupportQuest.completionNpcId, ayla, bo);
        // Cai is placed away from the destination, to show that membership alone doesn't earn the
        // personal share.
        Stand(60, 40, far);
        var exp = bo.Hero.Exp;
        bo.Now(_ => CsConfiguration.Instance.Dic["PUBLIC_GET_GUILDC"] = "+{"); // a faulty text must not cost him the rest
        Each(() => Manager.SendGuildSupplySupportQuestComplete(), ayla);
        // The two members present gain 40 contribution points each and Cai gains 0, but all three
        // see the guild's fund of 500 and its 20 building points.
        Assert.Equal(
            [(40, 500L, 20), (40, 500L, 20), (0, 500L, 20)],
            new[] { ayla, bo, far }.Select(member =>
                Ask(member, () => (Manager.GuildContributionPoint, Manager.Fund, Manager.BuildingPoint))
            )
        );
        // Bo receives experience although Ayla delivered the supplies and his text is broken.
        Assert.True(bo.Hero.Exp > exp);
        Assert.Equal(EnGuildSupplySupportState.None, Ask(ayla, () => Manager.GuildSupplySupportState));
        Understands(ayla);
        Understands(bo);
        Assert.Empty(ayla.Alerts.Concat(bo.Alerts));
    }
}
