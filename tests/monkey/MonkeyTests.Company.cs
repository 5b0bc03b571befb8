/*
 * Lets heroes meet, deal with each other and fight wars in a random run, and supplies what is
 * compared about them. The main loop plans wars and, with two players, calls Approach, while
 * GoToWar is one of the things a free hero may do. Code that uses a client's managers runs inside
 * client.Do, and heroes on the server are changed inside Game.Run. KnownOfOthers and
 * HowNationsStand serve the comparison around a new login, and LookAt follows it. Choices come
 * from the seeded _luck, so another number or order of draws changes the hour that a seed repeats.
 */
using ClientCommon;
using Mrvn;
using Server;
using Tests.Ingame;

namespace Tests.Monkey;

// What needs other players: two heroes who interact, and the war between nations.
public sealed partial class MonkeyTests
{
    const int Realms = 3, Posts = 7;

    /// <summary>Requests of others expire soon, so their buttons are pressed first.</summary>
    static readonly string[] s_passing =
    [
        "PanelTimerModal/",
        "PopupNationWarAttend/",
        "PopupUserReference/",
        "PopupPresent/",
        "PopupNationWarResult/",
    ];

    /// <summary>What a player can do to another one from anywhere.</summary>
    static readonly (string Name, Action<Guid> Do)[] s_dealings =
    [
        ("invites the other to the party", other => CsCommandEventManager.Instance.Invite(other)),
        ("makes the other the leader", other => CsCommandEventManager.Instance.SendPartyMasterChange(other)),
        ("removes the other from the party", other => CsCommandEventManager.Instance.SendPartyMemberBanish(other)),
        ("calls the party", _ => CsCommandEventManager.Instance.SendPartyCall()),
        ("befriends the other", other => CsFriendManager.Instance.Befriend(other)),
        ("ends the friendship", other => CsFriendManager.Instance.SendFriendDelete([other])),
        ("blocks the other", other => CsFriendManager.Instance.SendBlacklistEntryAdd(other)),
        ("forgives the other", other => CsFriendManager.Instance.SendBlacklistEntryDelete(other)),
        ("gives the other a present", other => CsPresentManager.Instance.SendPresentSend(other, 1)),
        ("invites the other to the guild", other => CsGuildManager.Instance.SendGuildInvite(other)),
        ("makes the other the guild's master", other => CsGuildManager.Instance.SendGuildMasterTransfer(other)),
    ];

    /// <summary>
    /// Game time after which the main loop calls PlanWar again. PlanWar moves it on itself, first
    /// in Open, before there is a server.
    /// </summary>
    DateTimeOffset _nextWar;

    /// <summary>Four short wars an hour. There is also one soon after a start of the server.</summary>
    void PlanWar()
    {
        // The end is counted from startTime, so it is set after Schedule. A lead of 2 to 5 minutes
        // and a length of 3 to 9 make 14 at most, less than the 15 until the next plan. The high
        // weekly maximum leaves room for declaring that often.
        NationWars.Schedule(Data.nationWar, Clock.GetUtcNow(), minutes: 2 + _luck.Next(4));
        (Data.nationWar.endTime, Data.nationWar.weeklyDeclarationMaxCount) = (Data.nationWar.startTime + 60 * (3 + _luck.Next(7)), 100);
        _nextWar = Clock.GetUtcNow().AddMinutes(15);
    }

    /// <summary>Declares a war, joins it, and goes from post to post.</summary>
    void GoToWar()
    {
        var war = CsNationWarManager.Instance;
        var (nation, post) = (1 + _luck.Next(Realms), 1 + _luck.Next(Posts));
        // Without a war there is only something to declare. During one, nobody checks whether the
        // hero has joined before he goes to a post, so the rules get to see that order, too.
        if (!war.IsNaionWar())
        {
            Did($"declares war on {nation}");
            war.SendNationWarDeclaration(nation);
        }
        else if (_luck.Next(2) == 0)
        {
            Did("joins the war");
            war.SendNationWarJoin();
        }
        else
        {
            // Noted before the call, so that a fault it causes has it in its history. The summary
            // drops digits, so posts 2 and 5 count as one deed.
            Did($"goes to post {post}");
            war.MoveToNationWarMonster(post);
        }
    }

    /// <summary>Wars and alliances go on while a client returns.</summary>
    string HowNationsStand(Hero hero)
    {
        // Fills a login answer without a login. Compare takes this text before and after a return
        // and gives up its comparison if the two differ, so only equality matters, and whatever
        // can change meanwhile belongs in it.
        var told = new HeroLoginResponseBody();
        Game.The<NationWars>().Login(hero, told);
        Game.The<NationAlliances>().Login(hero, told);
        return string.Join(
            " ",
            [
                .. told.nationWarDeclarations.Select(war => war.status),
                .. (told.nationWarMonsterInsts ?? []).Select(post => post.nationId),
                told.nationWarKillCount,
                told.nationWarDeadCount,
                told.nationWarConvergingAttackTargetArrangeId,
                .. told.nationAlliances.Select(alliance => alliance.id),
                .. told.nationAllianceApplications.Select(application => application.id),
            ]
        );
    }

    /// <summary>Both return to the same spot.</summary>
    void Gather(SceneClient[] clients)
    {
        // The first hero's sheet is the model and keeps its values, the second takes them over.
        // With one player nothing changes. It runs after the restart, on the sheets that the new
        // server holds.
        var sheets = clients.Select(client => Game.People.Hero(client.HeroId)!.Sheet).ToArray();
        foreach (var sheet in sheets)
            (sheet.ContinentId, sheet.ContinentNationId, sheet.Position) = (
                sheets[0].ContinentId,
                sheets[0].ContinentNationId,
                sheets[0].Position
            );
    }

    /// <summary>One of the two interacts with the other.</summary>
    void Approach(SceneClient client, SceneClient other)
    {
        if (!client.Do(IsFree)) return;
        var (hero, rival) = (Game.People.Hero(client.HeroId)!, Game.People.Hero(other.HeroId)!);
        // Fall looks for the killer itself among the foes in that place. If the dice are against
        // it, the foes go on to the ordinary dealings below.
        if (hero.Place == rival.Place && AreFoes(hero, rival) && _luck.Next(2) == 0)
        {
            Game.Run(() => Fall(rival));
            return;
        }
        // Of seven numbers, 3 and 4 lead to a dealing, 5 and 6 to the default. 0 and 1 end up
        // there as well if their condition fails, for instance if the other is out of sight.
        switch (_luck.Next(7))
        {
            case 0 when client.Sees(other) != null:
                Did("walks to the other");
                client.Walk(other.Position);
                break;
            case 1 when client.Do(() => CsNationWarManager.Instance.IsNaionWar()):
                Did("both go to war");
                foreach (var one in new[] { client, other }) one.Do(() => CsNationWarManager.Instance.SendNationWarJoin());
                break;
            case 2:
                // Only the dungeon's value leaves this call. The card belongs to the first client,
                // and each client finds its own kind by that value below.
                var dungeon = client.Do(() =>
                    Any(
                        CsDungeonKind
                            .All.SelectMany(kind => kind.Cards)
                            .Where(card => card is { IsForSeveral: true, Lock: null, IsOpenNow: true })
                    )?.Dungeon
                );
                if (dungeon == null) break;
                Did($"both go into {dungeon}");
                // Where is lazy, so the other is only asked whether he is free after the first has
                // begun to search. If he is busy, the first searches alone.
                foreach (var one in new[] { client, other }.Where(one => one.Do(IsFree)))
                    one.Do(() => CsDungeonKind.Of(dungeon.Value)!.Search(false, 1));
                break;
            case 3 or 4:
                // Whether the dealing makes sense at the moment isn't checked. What the rules
                // refuse is counted for the summary.
                var dealing = s_dealings[_luck.Next(s_dealings.Length)];
                Did(dealing.Name);
                client.Do(() => dealing.Do(other.HeroId));
                break;
            default:
                // The popup this opens is listed in s_passing, so its buttons are often preferred
                // by the next presses.
                var sheet = rival.Peek<HeroSheet>();
                Did("asks what can be done with the other");
                client.Do(() =>
                    CsGameEventUIToUI.Instance.OnEventOpenUserReference(
                        new(other.HeroId, sheet.Name!, sheet.NationId, sheet.JobId, sheet.Level, sheet.Hp, sheet.Hp, 0)
                    )
                );
                break;
        }
    }

    /// <summary>Heroes who are near each other see each other as they are, and nobody sees a ghost.</summary>
    void LookAt(SceneClient client, SceneClient other)
    {
        // The caller pairs the first client with the last. A single player is thus paired with
        // himself and has nothing to compare.
        if (client == other || !client.Do(IsFree) || !other.Do(IsFree)) return;
        var (one, two, seen) = (Game.People.Hero(client.HeroId)!, Game.People.Hero(other.HeroId)!, client.Sees(other));
        var distance = one.Place == two.Place ? one.Position.DistanceTo(two.Position) : float.MaxValue;
        // Around the edge of sight both answers are accepted: at 30 m the other must be seen, at
        // 65 m nothing is checked, at 90 m or in another place nobody may be seen.
        if (distance is > 50 and < 80) return;
        var (expected, sight) = (
            distance < 50 ? $"level {two.Sheet.Level}, dead {two.Sheet.Hp <= 0}" : "nobody",
            seen == null ? "nobody" : $"level {seen.Level}, dead {seen.Dead}"
        );
        if (expected != sight)
            Fault(
                "sees the other",
                $"{one.Sheet.Name} sees {sight} in place of {expected}, {distance} m away\n  {client.Do(State)}\n  {other.Do(State)}"
            );
    }

    /// <summary>
    /// What a hero's client knows about others: party, guild, nations and war. Lists of friends and members are only requested when they
    /// open.
    /// </summary>
    static IEnumerable<(string Name, string Value)> KnownOfOthers()
    {
        // An iterator runs only while somebody reads it, so it must be read to the end inside
        // client.Do, as Know does. Compare matches the values by name and splits them at ", " to
        // show only the parts that differ.
        var (hero, friends, guild, war, blessings) = (
            CsGameData.Instance.MyHeroInfo!,
            CsFriendManager.Instance,
            CsGuildManager.Instance,
            CsNationWarManager.Instance,
            CsBlessingQuestManager.Instance
        );
        yield return ("party", $"{hero.Party?.Master?.Name}, {Sorted(hero.Party?.PartyMemberList.Select(member => member.Name))}");
        yield return ("blocked", Sorted(friends.BlacklistEntryList.Select(entry => entry.Name)));
        yield return (
            "asked to be friends",
            Sorted(friends.FriendApplicationReceivedList.Select(application => application.ApplicationName))
        );
        yield return (
            "guild",
            $"{guild.GuildName}, grade {guild.MyGuildMemberGrade?.MemberGrade}, fund {guild.Fund}, points {guild.BuildingPoint}, level {guild.Level}, own {guild.GuildContributionPoint} of {guild.TotalGuildContributionPoint}, notice {guild.Notice}, "
            + Sorted(guild.HeroGuildSkillList.Select(skill => $"skill {skill.Id} {skill.Level}")));
        yield return (
            "nation",
            $"fund {hero.NationFund}, {Sorted(hero.NationNoblesseInstanceList.Select(office => $"{office.NoblesseId}: {office.HeroName}"))}"
        );
        yield return (
            "alliances",
            Sorted(CsNationAllianceManager.Instance.NationAllianceList.Select(alliance => alliance.Id))
                + Sorted(CsNationAllianceManager.Instance.NationAllianceApplicationList.Select(application => application.Id))
        );
        // A war that has ended counts only if none is going on and it was the last one. Older ones
        // that a client still remembers make no difference.
        yield return (
            "wars",
            Sorted(
                war.NationWarDeclarationList.Where(one =>
                        one.Status != (int)EnNationWarDeclaration.End || !war.IsNaionWar() && one == war.GetLastNationWar()
                    )
                    .Select(one => $"{one.NationId} against {one.TargetNationId} {one.Status} on {one.Time}")
            )
        );
        // Below this level the entry is missing. Compare skips names that only one side has, so
        // reaching the level in between is no fault.
        if (hero.Level >= CsGameConfig.Instance.PvpMinHeroLevel)
            yield return (
                "posts",
                Sorted(war.ListSimpleNationWarMonsterInstance.Select(post => $"{post.monsterArrangeId} of {post.nationId}"))
            );
        // During a war, "joined" is False whatever the client believes, so that it can't cause a
        // fault then.
        yield return (
            "deeds in the war",
            $"joined {!war.IsNaionWar() && war.NationWarJoined}, {war.NationWarKillCount} wins, {war.NationWarAssistCount} helped, {war.NationWarDeadCount} deaths, {war.NationWarImmediateRevivalCount} revivals, guide {war.AppearNpc}, target {war.NationWarConvergingAttackTargetArrangeId}"
        );
        yield return (
            "blessings",
            Sorted(blessings.HeroBlessingQuestList.Select(quest => quest.Id))
                + Sorted(blessings.HeroBlessingReceivedList.Select(blessing => blessing.InstanceId))
        );
        yield return (
            "wishes",
            Sorted(
                blessings
                    .HeroProspectQuestOwnerList.Concat(blessings.HeroProspectQuestTargetList)
                    .Select(quest => $"{quest.InstanceId} {quest.IsCompleted}")
            )
        );

        // Sorts, so that lists in another order are still equal, and takes null as empty: a hero
        // without a party yields "".
        static string Sorted<T>(IEnumerable<T>? all) => string.Join(", ", (all ?? []).Order());
    }

    /// <summary>
    /// One feature that calls them foes is enough.
    /// </summary>
    bool AreFoes(Hero hero, Hero other) => Game.Features.Any(feature => feature.AreFoes(hero, other));

    /// <summary>
    /// Reads the sequence once. An empty one gives null without a draw from _luck, so callers have
    /// to test the result.
    /// </summary>
    T? Any<T>(IEnumerable<T> all) where T : class => all.ToArray() is { Length: > 0 } some ? some[_luck.Next(some.Length)] : null;
}
