/*
 * Plays scenes with two clients and one game, and checks how rivals, allies and monsters affect
 * one another. Put brings in a hero with a chosen nation, level and place; Tap and Do then act as
 * his player, and Until and Steps let time pass. What a player sees is read from his client inside
 * Do. HeroOf and Game.Run reach the game's own hero instead, whose Hp the tests change to steer a
 * fight.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Ingame;

/// <summary>Players of different nations meet on neutral ground.</summary>
public sealed class PvpRoadTests : SceneTest
{
    const string AutoBattle = "PanelConsumItemMenu/ButtonBattle";
    static readonly Vector3 s_peaceful = new(34, 1.1f, -46), s_scarabs = new(-6, .81f, -64);
    /// <summary>
    /// A copy for this test alone, so clearing it leaves Wildlife.Herds as it is. Open passes this
    /// same list to the game.
    /// </summary>
    readonly List<Herd> _herds = [.. Wildlife.Herds];

    protected override Game Open() => new(Setup with { Wild = new() { Herds = _herds } });

    /// <summary>
    /// Belongs to whichever client is at work, so it has to be read inside that client's Do.
    /// </summary>
    static CsMyPlayer Player => CsGameData.Instance.MyHeroTransform!.Find<CsMyPlayer>()!;

    /// <summary>
    /// The caller's equip runs last so that it can overrule the values set here: one test puts the
    /// story at 12 instead of 30, and Abroad changes the continent.
    /// </summary>
    SceneClient Put(string name, int nationId, int level, Vector3 at, Action<Hero>? equip = null) => Play(name, equip: hero =>
    {
        (hero.Sheet.Level, hero.Sheet.NationId) = (level, nationId);
        (hero.Sheet.ContinentId, hero.Sheet.Position) = (Ids.Continent.Cinder, new(at.X, at.Y, at.Z));
        hero.State<MainQuests.Story>().No = 30;
        equip?.Invoke(hero);
    });

    Hero HeroOf(SceneClient client) => Game.People.Hero(client.HeroId)!;

    static bool IsDead(SceneClient client) => client.Do(() => Player.Dead);

    /// <summary>Monsters hardly hurt, so that only a rival can bring a hero down.</summary>
    void Tame() => Array.ForEach(Data.monsters, monster => monster.physicalOffense /= 20);

    static void Well(params SceneClient[] clients) =>
        Assert.All(clients, client => Assert.False(client.Errors.Any(), string.Join("\n", client.Errors)));

    [Fact]
    public void Two_rivals_fight_until_one_falls_and_only_the_first_victory_is_worth_merit()
    {
        _herds.Clear(); // the victor would go hunting while his rival lies there
        SceneClient[] both = [Put("Ayla", 1, 16, s_peaceful), Put("Brom", 2, 16, s_peaceful + new Vector3(4, 0, 0))];
        foreach (var client in both)
            client.Tap(AutoBattle);
        Until(() => both.Any(IsDead), seconds: 90);
        // Either may win, so the roles are known only after the first death.
        var (victor, fallen) = IsDead(both[0]) ? (both[1], both[0]) : (both[0], both[1]);
        Until(() => victor.Hero.ExploitPoint > 0);
        Assert.Equal((10, 10, 0), (victor.Hero.ExploitPoint, victor.Hero.DailyExploitPoint, fallen.Hero.ExploitPoint));

        // The victor is still hunting, but a hero who gets up has a moment to leave.
        fallen.Do(() => CsCommandEventManager.Instance.SendImmediateRevive());
        Until(() => HeroOf(fallen).Sheet.Hp > 0);
        // The victor's auto-battle is still on, so these steps give him the chance to strike. The
        // comparison with full health checks that he didn't.
        Steps(120);
        Assert.Equal(HeroOf(fallen).Sheet.Hp, Game.Run(() => Game.The<Growth>().MaxHpOf(HeroOf(fallen))));
        Until(() => IsDead(fallen), seconds: 90);
        // Merit for the first victory was waited for after the death, so a second award also gets
        // time to arrive before the points are compared.
        Steps(60);
        Assert.Equal(10, victor.Hero.ExploitPoint);
        Well(both);
    }

    [Fact]
    public void A_shield_takes_the_first_blows_and_goes_out_on_both_screens()
    {
        const int skill = 3, state = 10;
        Vector3 road = new(34, 1.1f, -46);
        SceneClient ayla = Put("Ayla", 1, 16, road, hero => hero.Sheet.RankNo = 2),
            rival = Put("Brom", 2, 16, road + new Vector3(4, 0, 0));
        ShowEffects(state, ayla, rival);
        // Looks at the same hero twice: on her own screen, and as her rival sees her.
        bool[] Glows() => [IsLit(ayla, () => Player, state), IsLit(rival, () => rival.Sees(ayla)!, state)];

        ayla.Do(() => CsCommandEventManager.Instance.SendRankActiveSkillSelect(skill));
        Until(() => ayla.Hero.SelectedRankActiveSkillId == skill);
        ayla.Tap("PanelSkill/ButtonRankActiveSkill");
        Until(() => Glows() is [true, true]);
        var struck = 0;
        ayla.Do(() => CsGameEventToUI.Instance.EventCreatDamageText += (_, damage, _, _) => struck += damage);
        Game.Run(() =>
        {
            HeroOf(ayla).Sheet.Hp = int.MaxValue; // she mustn't recover in the meantime
            Game.The<Growth>().RefreshAndTell(HeroOf(ayla));
        });
        Until(() => ayla.Hero.Hp == ayla.Hero.MaxHp);
        rival.Tap(AutoBattle);
        Until(() => Glows() is [false, false], seconds: 11);
        // The damage shown minus the health lost is what the shield took. If 500 was shown and she
        // lost 420 of 1000, it took 80, which lies between 1 and a tenth of her maximum, 100. Less
        // than 1 would mean that the shield did nothing.
        Assert.InRange(struck - (ayla.Hero.MaxHp - ayla.Hero.Hp), 1, ayla.Hero.MaxHp / 10);
        Well(ayla, rival);
    }

    [Theory, InlineData("ButtonCommonSkill1"), InlineData("ButtonRankActiveSkill")]
    public void A_skill_that_heals_shines_on_both_screens(string button)
    {
        const int state = 13;
        SceneClient ayla = Put("Ayla", 1, 16, s_peaceful), bo = Put("Bo", 1, 16, s_peaceful + new Vector3(4, 0, 0));
        ShowEffects(state, ayla, bo);
        ayla.Tap("PanelSkill/" + button);
        // Both screens must shine in the same check, and later both must be dark in the same
        // check. Bo is of Ayla's nation, so this isn't a fight.
        Until(() => IsLit(ayla, () => Player, state) && IsLit(bo, () => bo.Sees(ayla)!, state));
        Until(() => !IsLit(ayla, () => Player, state) && !IsLit(bo, () => bo.Sees(ayla)!, state));
        Well(ayla, bo);
    }

    /// <summary>
    /// Has to come before the skill is used, so that the effect for this state is already in each
    /// client's pool. The step between Add and Init gives the new manager a frame before it is used
    /// through Instance.
    /// </summary>
    void ShowEffects(int state, params SceneClient[] clients)
    {
        foreach (var client in clients)
        {
            client.Do(() => Node.Lasting("EffectPool").Add<CsEffectPoolManager>());
            Steps(1);
            client.Do(() => CsEffectPoolManager.Instance!.Init());
            Until(() => client.Do(() => CsEffectPoolManager.Instance!.Has($"Abnormal_{state}")));
        }
    }

    static bool IsLit(SceneClient client, Func<CsHero> hero, int state) =>
        client.Do(() => hero().Node.Children.Any(child => child.Name == $"{state}"));

    [Fact]
    public void Beginners_of_different_nations_hunt_side_by_side()
    {
        SceneClient[] both = [Put("Ayla", 1, 14, s_scarabs), Put("Brom", 2, 14, s_scarabs + new Vector3(3, 0, 0))];
        // Counts gains of experience for each client separately. The smaller count must reach 3,
        // so one busy hunter can't make up for an idle one.
        var kills = new int[2];
        foreach (var (i, client) in both.Index())
        {
            client.Do(() => CsGameEventUIToUI.Instance.EventExpAcquisition += (_, _) => kills[i]++);
            client.Tap(AutoBattle);
        }
        Until(() => kills.Min() >= 3, seconds: 120);
        Well(both);
    }

    /// <param name="frames">when the quest begins, which decides whether it or auto-battle has the first word after a blow</param>
    [Theory, InlineData(0), InlineData(2), InlineData(4)]
    public void A_quest_on_automatic_play_goes_on_beside_a_rival_unless_he_attacks(int frames)
    {
        Tame();
        var ayla = Put("Ayla", 1, 16, s_scarabs, hero => hero.State<MainQuests.Story>().No = 12);
        var rival = Put("Brom", 2, 16, s_scarabs + new Vector3(3, 0, 0));
        Until(() => ayla.Sees(rival)?.Node.Tag == "EnemyHero");
        Game.Run(() => HeroOf(rival).Sheet.Hp = 100_000); // her blows also strike him when monsters stand beside him
        Steps(frames);
        ayla.Do(() => CsMainQuestManager.Instance.StartAutoPlay());
        Until(() => Progress() >= 3, seconds: 120);
        rival.Tap(AutoBattle);
        // IsPreyUnhurt is more than a question: it sets the health of the monsters around her back
        // to full. It stands on the left of && so that this happens at each check, and no
        // monster's death ends her fight before she has turned to the rival.
        Until(() => IsPreyUnhurt() && ayla.Do(() => CsMyPlayer.IsAttacker(ayla.Sees(rival)!.Node)));
        Until(() => IsPreyUnhurt() && ayla.Do(() => Player.IsTargetEnemy && Player.Target!.Tag == "EnemyHero"), seconds: 4);
        Game.Run(() => HeroOf(rival).Sheet.Hp = 1);
        Until(() => IsDead(rival));
        // Taken after the rival's death, so that only progress made without him proves that the
        // quest goes on.
        var before = Progress();
        Until(() => Progress() > before, seconds: 60);
        Assert.True(ayla.Do(() => CsMainQuestManager.Instance.Auto));
        Well(ayla, rival);

        int Progress() => ayla.Do(() => CsMainQuestManager.Instance.ProgressCount);

        // She must turn to him in the middle of a fight.
        bool IsPreyUnhurt() => Game.Run(() => HeroOf(ayla).Place!.Monsters.Values.All(monster => (monster.Hp = monster.MaxHp) > 0));
    }

    /// <param name="frames">when the quest begins, which decides whether it or auto-battle has the first word</param>
    [Theory, InlineData(0), InlineData(2)]
    public void In_the_holy_war_a_hero_brings_his_rival_down_before_he_turns_to_the_monsters(int frames)
    {
        Tame();
        Vector3 gulls = new(48, 1, -1);
        var (ayla, rival) = (Abroad("Ayla", 1, 0), Abroad("Brom", 2, 4));
        Game.Run(() => HeroOf(rival).Sheet.Hp = 100_000);
        Steps(frames);
        ayla.Do(() => CsHolyWarQuestManager.Instance.StartAutoPlay());
        Until(() => Target() == "EnemyHero");
        // Counts the frames in which an attacker is within 10 of her, not necessarily in a row,
        // until there are 200. In each frame her target must still be the rival. The frame limit
        // is part of the same comparison, so if too few attacks come the test fails after 3000
        // frames instead of running forever.
        for (int attacked = 0, frame = 0; attacked < 200; frame++)
        {
            Steps(1);
            Assert.Equal(("EnemyHero", true), (Target(), frame < 3000));
            if (ayla.Do(() => CsMyPlayer.FindTarget(Player.Node.Position, 10, CsMyPlayer.IsAttacker)) != null) attacked++;
        }
        // His great health has kept him alive through the count; now the next blow that hurts him
        // ends the fight, and her target must change to a monster.
        Game.Run(() => HeroOf(rival).Sheet.Hp = 1);
        Until(() => IsDead(rival) && Target() == "Monster");
        Well(ayla, rival);

        string? Target() => ayla.Do(() => Player.TargetEnemy == null ? null : Player.TargetEnemy.Tag);
        // The ground belongs to nation 2, so Brom is at home. Only Ayla, of nation 1, gets a holy
        // war, which lasts an hour from now by the test's clock.
        SceneClient Abroad(string name, int nationId, float x) => Put(name, nationId, 28, gulls + new Vector3(x, 0, 0), hero =>
        {
            (hero.Sheet.ContinentId, hero.Sheet.ContinentNationId) = (Ids.Continent.TallowCross, 2);
            if (nationId != 2)
                hero.State<HolyWar.War>().Until = Clock.GetUtcNow().AddHours(1);
        });
    }
}
