/*
 * Confronts the server with messages that a regular client wouldn't send at that moment, and with
 * damaged or failing storage, and checks that others are unaffected. Players send events with Tell
 * or Post and commands with Ask or CodeOf, while Pass and Step move the server's time on. Heard
 * returns what has arrived of one kind since it was last asked, so several tests call it just to
 * empty it. Changes to Data come before Enter, so that the hero meets the changed rules.
 */
using System.Net;
using ClientCommon;
using Server;
using WebCommon;

namespace Tests.Server
{
    /// <summary>What neither bad luck nor bad intentions can achieve.</summary>
    public sealed class AttackTests : Table
    {
        [Fact]
        public void A_position_is_not_accepted_before_the_hero_can_have_reached_it()
        {
            var (ayla, hero) = (Enter("Ayla"), Game.Heroes.Single());
            // Claims a position on the z axis; x and y stay 0.
            void Report(float z) =>
                ayla.Tell(
                    new CEBMoveEventBody
                    {
                        heroId = ayla.HeroId,
                        placeInstanceId = ayla.PlaceId,
                        position = new(0, 0, z),
                    }
                );
            Game.Run(() => hero.Sheet.Hp = 1_000_000); // the slimes there bite
            // A slow network: two seconds of running arrive at once.
            Pass(2);
            Report(15);
            Report(30);
            // Both reports count, because the two seconds that passed before them cover the
            // distance.
            Assert.Equal(30, hero.Position.z);
            // A new login doesn't make a hero faster.
            ayla.EnterWorld();
            // The claim is far out of reach. It isn't adopted as the position but becomes the
            // point the hero runs to.
            Report(400);
            Assert.InRange(hero.Position.z, 30, 36);
            // The hero runs there, as it would have had to.
            Pass(5);
            // From about 30, that is 60 to 100 in five seconds, or 12 to 20 a second. Twenty
            // seconds more are enough for the rest, and the hero must stop at exactly 400 and not
            // run past it.
            Assert.InRange(hero.Position.z, 90, 130);
            Pass(20);
            Assert.Equal(400, hero.Position.z);
        }

        [Fact]
        public void Only_a_hero_between_two_places_can_arrive()
        {
            // Enter has already completed an arrival, so the hero is in a place and each further
            // arrival command must be refused.
            var ayla = Enter("Ayla");
            foreach (
                var command in new CommandBody[]
                {
                    new PrevContinentEnterCommandBody(),
                    new ContinentSaftyAreaEnterCommandBody(),
                    new PortalExitCommandBody(),
                    new HeroInitEnterCommandBody(),
                }
            )
                Assert.Equal(Refusal.NotAllowed, ayla.CodeOf(command));
        }

        /// <summary>
        /// Skill 1 gets a cool time and skill 2 a quest that opens it, so the test can tell a skill
        /// that isn't ready from one that is locked.
        /// </summary>
        [Fact]
        public void A_hit_needs_a_skill_that_is_unlocked_ready_and_was_cast()
        {
            (Data.jobSkills[0].coolTime, Data.jobSkillMasters) = (10, [new() { skillId = 2, openRequiredMainQuestNo = 1 }]);
            var player = Enter("Ayla");
            var monster = Game.Heroes.Single().Place!.Monsters.Values.First();
            // Takes over the monster's y and z, so that the two differ only along x.
            Game.Run(() => Game.Heroes.Single().Position = monster.Position with { x = 15 });

            var cast = new CEBSkillCastEventBody { heroId = player.HeroId, placeInstanceId = player.PlaceId, skillId = 1 };
            var hit = new CEBSkillHitEventBody
            {
                heroId = player.HeroId,
                placeInstanceId = player.PlaceId,
                skillId = 1,
                hitId = 1,
                targets = [new PDMonsterHitTarget(monster.InstanceId)],
            };
            // Sends the given event and then the same hit twice. One cast may land one hit at
            // most, so a second landing is an error in itself and not just a false result.
            bool Hits(CEBClientEventBody first)
            {
                player.Tell(first);
                player.Tell(hit);
                player.Tell(hit);
                return player.Heard<SEBMonsterHitEventBody>().Length switch
                {
                    0 => false,
                    1 => true,
                    _ => throw new InvalidOperationException("It landed twice."),
                };
            }

            // Three hits without a cast, and none of them lands.
            Assert.False(Hits(hit));
            Assert.True(Hits(cast));
            player.EnterWorld();
            // A new login must not reset the cool time.
            Assert.False(Hits(cast));
            Pass(8);
            // The same cast works after waiting, so the refusal before came from the cool time and
            // not from the new login.
            Assert.True(Hits(cast));
            (cast.skillId, hit.skillId) = (2, 2);
            Assert.False(Hits(cast));
            // The answers to the earlier casts are still waiting here, since Hits reads only
            // monster hits. The last one belongs to skill 2.
            Assert.False(player.Heard<SEBSkillCastResultEventBody>().Last().isSucceeded);
        }

        [Fact]
        public void A_new_hero_has_no_previous_place_to_return_to()
        {
            // The steps are written out so that a hero's very first arrival uses the command for
            // returning. It must succeed and lead to a continent, although there is no earlier
            // place.
            var player = Join();
            player.LogIn();
            player.Create("Ayla");
            player.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = player.HeroId });
            player.Ask<PrevContinentEnterResponseBody>(new PrevContinentEnterCommandBody());
            Assert.True(Game.Heroes.Single().Place!.IsContinent);
        }

        [Fact]
        public void The_steps_of_a_skill_chain_must_come_in_order()
        {
            // One skill with three steps, each with a hit of its own.
            Data.jobChainSkills =
            [
                .. Enumerable
                    .Range(1, 3)
                    .Select(step => new WPDJobChainSkill
                    {
                        jobId = 1,
                        skillId = 1,
                        chainSkillId = step,
                    }),
            ];
            Data.jobChainSkillHits =
            [
                .. Enumerable
                    .Range(1, 3)
                    .Select(step => new WPDJobChainSkillHit
                    {
                        jobId = 1,
                        skillId = 1,
                        chainSkillId = step,
                        hitId = 1,
                        damageFactor = step,
                    }),
            ];
            var player = Enter("Ayla");
            bool Succeeds(int step)
            {
                player.Tell(
                    new CEBSkillCastEventBody
                    {
                        heroId = player.HeroId,
                        placeInstanceId = player.PlaceId,
                        skillId = 1,
                        chainSkillId = step,
                    }
                );
                // Single demands exactly one answer to each cast, so an unanswered step fails the
                // test instead of counting as refused.
                return Assert.Single(player.Heard<SEBSkillCastResultEventBody>()).isSucceeded;
            }
            // Step 3 fails with nothing begun, 1 starts the chain, and 3 fails because 2 was
            // skipped. That failure doesn't break the chain, so 2 and 3 then succeed. The last 3
            // fails because the chain is finished.
            Assert.Equal([false, true, false, true, true, false], new[] { 3, 1, 3, 2, 3, 3 }.Select(Succeeds));
        }

        [Fact]
        public void A_fallen_hero_can_only_revive_at_the_usual_times_and_places()
        {
            Data.mainQuestDungeons[0].safeRevivalWaitingTime = 10;
            var (player, hero) = (Enter("Ayla"), Game.Heroes.Single());
            // Brings the hero down directly, so the test needs no monster and no luck in battle.
            void Fall() => Game.Run(() =>
            {
                hero.Sheet.Hp = 0;
                Game.The<Battle>().TellFall(hero.Place!, hero.Id, new PDHeroAttacker());
            });
            Fall();
            // Logs the fallen hero in again without arriving anywhere. In this state none of the
            // ways to revive may be taken as a way in.
            player.Ask<HeroLoginResponseBody>(new HeroLoginCommandBody { id = hero.Id });
            foreach (
                var way in new CommandBody[]
                {
                    new ContinentEnterForSaftyRevivalCommandBody(),
                    new ContinentEnterForNationWarReviveCommandBody(),
                    new ImmediateReviveCommandBody(),
                }
            )
                Assert.Equal(Refusal.NotAllowed, player.CodeOf(way));

            player.EnterWorld();
            // Gives the hero life again and marks quest 3 as completed, so that quest 4 can be
            // accepted, which leads into the dungeon.
            Game.Run(() => (hero.Sheet.Hp, hero.State<MainQuests.Story>().No, hero.State<MainQuests.Story>().IsCompleted) = (1, 3, true));
            player.Ask<MainQuestAcceptResponseBody>(new MainQuestAcceptCommandBody { mainQuestNo = 4 });
            player.Ask<ContinentExitForMainQuestDungeonEnterResponseBody>(new ContinentExitForMainQuestDungeonEnterCommandBody());
            player.Ask<MainQuestDungeonEnterResponseBody>(new MainQuestDungeonEnterCommandBody());
            // No dungeon can be entered from inside another one.
            player.Ask<ContinentExitForMainQuestDungeonEnterResponseBody>(
                new ContinentExitForMainQuestDungeonEnterCommandBody(),
                code: 102
            );
            Fall();
            // The waiting time of 10 has only just begun. The same command succeeds after
            // Pass(10).
            player.Ask<MainQuestDungeonSaftyReviveResponseBody>(new MainQuestDungeonSaftyReviveCommandBody(), code: 102);
            Pass(10);
            player.Ask<MainQuestDungeonSaftyReviveResponseBody>(new MainQuestDungeonSaftyReviveCommandBody());
        }

        [Fact]
        public void A_client_that_floods_the_server_is_served_no_more_than_a_busy_one()
        {
            var (ayla, bo) = (Enter("Ayla"), Enter("Bo"));
            // The messages are only queued here; the steps below work them off.
            for (var news = 0; news < 3000; news++)
                ayla.Post(new CEBMoveEventBody { heroId = ayla.HeroId, placeInstanceId = ayla.PlaceId });
            for (var steps = 0; steps < 50; steps++)
                Game.Step();
            // 1500 in 50 steps is about 30 a step, however many are waiting.
            Assert.InRange(bo.Heard<SEBHeroMoveEventBody>().Length, 1500, 1501);
            Pass(4);
            // The rest arrives later and the two counts add up to 3000, so messages are delayed
            // but not dropped.
            Assert.InRange(bo.Heard<SEBHeroMoveEventBody>().Length, 1499, 1500);
        }

        [Fact]
        public void An_unreadable_document_affects_only_its_owner()
        {
            var (ayla, bo) = (Enter("Ayla"), Enter("Bo"));
            // Makes the server store a roll of parties, which is damaged below along with the
            // hero.
            ayla.Ask<PartyCreateResponseBody>(new PartyCreateCommandBody());
            Restart(); // a hero's logout would save over the damage
            // The real documents are erased first, then others are stored under the same owner and
            // name whose fields hold text that the server can't read as its own types.
            Game.Run(() => Game.Store.Erase(Game.People.Hero(ayla.HeroId)!));
            Game.Run(() => new Owner(Game.Store, $"hero:{ayla.HeroId}").State<Damaged.HeroSheet>().Level = "many");
            Game.Run(() => new Owner(Game.Store, "world") { BeginsAnew = true }.State<Damaged.Parties.Roll>().Parties = "some");

            // The second restart makes the server read the damaged documents.
            Restart();
            bo = Join(bo.Token);
            bo.LogIn();
            bo.EnterWorld(Assert.Single(bo.Ask<LobbyInfoResponseBody>(new LobbyInfoCommandBody()).heroes).id);
            // Bo can still found a party, so an unreadable roll doesn't disable parties.
            bo.Ask<PartyCreateResponseBody>(new PartyCreateCommandBody());
            ayla = Join(ayla.Token);
            ayla.LogIn();
            // The account itself is intact: the login works, the damaged hero is not listed, and a
            // new one can be created.
            Assert.Empty(ayla.Ask<LobbyInfoResponseBody>(new LobbyInfoCommandBody()).heroes);
            ayla.Create("Cai");
            Assert.Contains(Log, line => line.StartsWith("HeroSheet of hero:"));
        }

        [Fact]
        public void A_login_that_cannot_be_saved_is_undone()
        {
            var player = Join();
            Pass(.1);
            // From here on nothing can be saved. The pause before lets the connection be taken in
            // first.
            Game.Store.Dispose();
            Assert.Equal(
                Refusal.Fault,
                player.CodeOf<LoginResponseBody>(new LoginCommandBody { virtualGameServerId = 1, accessToken = player.Token })
            );
            // The player is treated as not logged in, so the failed login has left no trace in
            // memory.
            Assert.Equal(Refusal.NotAllowed, player.CodeOf<LobbyInfoResponseBody>(new LobbyInfoCommandBody()));
        }

        [Fact]
        public void Connections_without_a_login_keep_nobody_out()
        {
            var player = Join();
            player.LogIn();
            // All of these connect and none logs in. With 501 of them only the oldest is dropped,
            // so 500 may wait; the logged-in player is older still and stays.
            var callers = Enumerable.Range(0, 501).Select(_ => Join(player.Token)).ToArray();
            Pass(.1);
            foreach (var (caller, isThere) in new[] { (player, true), (callers[0], false), (callers[1], true), (callers[500], true) })
            {
                // The result isn't needed; the call makes the caller take in what has arrived
                // before Error is read.
                caller.Heard<SEBNoticeEventBody>();
                Assert.Equal(isThere, caller.Channel.Error == null);
            }
        }

        [Fact]
        public void Connections_from_one_address_only_displace_each_other()
        {
            var (guest, attacker) = (Join("", new([10, 0, 0, 1])), new IPAddress([10, 0, 0, 2]));
            // Sixty connections from one address, of which the newest 50 stay and the oldest 10
            // go. The guest came before them all but has another address, and so keeps the
            // connection.
            var callers = Enumerable.Range(0, 60).Select(_ => Join("", attacker)).ToArray();
            Pass(.1);
            Array.ForEach([guest, .. callers], caller => caller.Heard<SEBNoticeEventBody>());
            Assert.Null(guest.Channel.Error);
            Assert.Equal(
                [.. Enumerable.Repeat(false, 10), .. Enumerable.Repeat(true, 50)],
                callers.Select(caller => caller.Channel.Error == null)
            );
        }

        [Fact]
        public void Account_names_ignore_case_and_spaces_but_old_duplicates_keep_working()
        {
            var accounts = Game.The<Accounts>();
            // Create accepts both spellings, which is how the test gets two accounts whose names
            // differ only in case and a space.
            var (ann, twin, other) = (
                Game.Run(() => accounts.Create(Accounts.Official, "official:ann").Id),
                Game.Run(() => accounts.Create(Accounts.Official, "official:ANN ").Id),
                Game.Run(Game.People.AddAccount)
            );
            // An exact match goes first, so each twin finds its own account. " Ann" matches
            // neither exactly and falls back to the first. Spaces inside a name do count, so "an
            // n" finds nobody.
            Assert.Equal([ann, twin, ann, null], new[] { "ann", "ANN ", " Ann", "an n" }.Select(name => accounts.Officially(name)?.Id));
            // A name that is taken in another spelling can't be bound to a different account, but
            // its owner may bind it again.
            Assert.False(Game.Run(() => accounts.Bind(other, "aNN", "")));
            Assert.True(Game.Run(() => accounts.Bind(Game.People.Account(ann)!, "Ann", "")));
        }

        [Fact]
        public void In_a_crowd_near_heroes_move_at_once_and_distant_ones_soon()
        {
            // The heroes stand in a line, hero i at x = i, so the index is also the distance from
            // hero 0.
            var players = Enumerable.Range(0, 40).Select(i => Enter($"Hero{i}")).ToArray();
            for (var i = 0; i < players.Length; i++)
                players[i].Walk(new(i, 0, 0));
            Pass(3);
            // Empties the moves made while lining up, so that only the next ones are counted.
            players[0].Heard<SEBHeroMoveEventBody>();
            foreach (var player in players)
                player.Walk(Game.People.Hero(player.HeroId)!.Position with { z = 1 });
            // Of the 39 others, the 30 nearest are seen at once. The remaining nine, at x = 31 to
            // 39, follow within about two seconds.
            Assert.Equal(30, players[0].Heard<SEBHeroMoveEventBody>().Length);
            Pass(2.1);
            Assert.Equal(
                [.. Enumerable.Range(31, 9).Select(x => (float)x)],
                players[0].Heard<SEBHeroMoveEventBody>().Select(move => move.position.x).Order()
            );

            // Whoever comes near takes the place of somebody farther away, also after a new login.
            players[39].Walk(new(0, 0, 2));
            players[39].Ask<HeroLogoutResponseBody>(new HeroLogoutCommandBody());
            players[39].EnterWorld();
            Pass(3);
            players[0].Heard<SEBHeroMoveEventBody>();
            players[39].Walk(new(0, 0, 1));
            players[30].Walk(new(30, 0, 2));
            // Hero 39 is now near and hero 30 has become the 31st, so only the move of hero 39
            // shows at once.
            Assert.Equal([players[39].HeroId], players[0].Heard<SEBHeroMoveEventBody>().Select(move => move.heroId).Distinct());

            // Whoever stops just before he is among the nearest is seen where he has stopped.
            players[35].Walk(new(35, 0, 5));
            // Removes heroes 1 to 6, the upper bound being exclusive. Hero 35 was the 36th
            // nearest, behind heroes 39, 1 to 29 and 30 to 34, and so becomes exactly the 30th.
            foreach (var player in players[1..7])
                player.Ask<HeroLogoutResponseBody>(new HeroLogoutCommandBody());
            Pass(3);
            // His move was held back while he was too far away and he hasn't moved since, so it
            // must still be delivered, and once only.
            Assert.Equal([5], players[0].Heard<SEBHeroMoveEventBody>().Where(Is35).Select(move => move.position.z));

            bool Is35(SEBHeroMoveEventBody move) => move.heroId == players[35].HeroId;
        }
    }
}

// What the store holds after an accident: documents with the same names but different contents.
namespace Tests.Server.Damaged
{
    /// <summary>
    /// Shares its name with the server's document but holds text in Level, where the server expects
    /// a number.
    /// </summary>
    public sealed class HeroSheet
    {
        public string Level = "";
    }

    public static class Parties
    {
        /// <summary>
        /// Nested in Parties so that its name matches that of the stored roll; its content is a
        /// plain text instead of the parties.
        /// </summary>
        public sealed class Roll
        {
            public string Parties = "";
        }
    }
}
