using Mrvn;
using SampleWorld;
using Server;
using Tests.Ingame;
using Tests.Managers;

namespace Tests.Evenings;

/// <summary>
/// A hero who plays by himself from the first level on, as somebody who does what the board proposes: he follows the story, hunts when it
/// asks for more, wears what he finds and spends what he wins. <c>./evenings</c> lets him live, and tells how long each level took.
/// </summary>
[Collection("Measured")]
public sealed class EveningsTests : SceneTest
{
    /// <summary>Takes many minutes, so nobody runs it by chance.</summary>
    sealed class OnRequestAttribute : FactAttribute
    {
        public OnRequestAttribute() => Skip = Environment.GetEnvironmentVariable("LEVELS") == null ? "./evenings runs it" : null;
    }

    /// <summary>Seconds of a hunt that are played; the rest of the level goes on like them.</summary>
    const int Sample = 90;

    static readonly int[] s_skills = [1, 2, 3, 4, 5];

    readonly Queue<Action> _chores = new();
    readonly List<string> _places = [];
    SceneClient _client = null!;
    double _reckoned, _began;
    int _deaths, _kills, _second;

    static CsMyPlayer Player => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>();
    static CsCommandEventManager Commands => CsCommandEventManager.Instance;
    static CsMyHeroInfo Me => CsGameData.Instance.MyHeroInfo!;
    static CsMainQuestManager Story => CsMainQuestManager.Instance;

    Hero Hero => Game.People.Hero(_client.HeroId)!;
    double Minutes => ((Clock.GetLocalNow() - DateTimeOffset.UnixEpoch).TotalSeconds - _began + _reckoned) / 60;

    [OnRequest]
    public void A_hero_plays_by_himself_to_the_last_level()
    {
        var last = int.Parse(Environment.GetEnvironmentVariable("LEVELS")!);
        var from = int.Parse(Environment.GetEnvironmentVariable("QUEST") ?? "1");
        _client = Play("Ayla", int.Parse(Environment.GetEnvironmentVariable("JOB") ?? "1"), hero =>
        {
            if (from == 1) return;
            (hero.Sheet.Level, hero.Sheet.Gold) = (Data.mainQuests[from - 1].requiredHeroLevel, 50_000);
            (hero.State<MainQuests.Story>().No, hero.State<MainQuests.Story>().IsCompleted) = (from - 1, true);
        });
        _client.Do(() => CsGameEventUIToUI.Instance.EventExpAcquisition += (_, _) => _kills++);
        _began = (Clock.GetLocalNow() - DateTimeOffset.UnixEpoch).TotalSeconds;
        Tell("level  evening  minutes  quest  kills  deaths     gold   power");
        var (level, since, stuck) = (1, 0.0, 0);
        var quest = 0;
        while (Hero.Sheet.Level < last || Story_is_open())
        {
            Live();
            if (Hero.Sheet.Level > level)
            {
                Tell($"{level,5}  {Minutes / 45 + 1,7:0}  {Minutes - since,7:0}  {quest,5}  {_kills,5}  {_deaths,6}  {Hero.Sheet.Gold,7:#,0}  {_client.Hero.BattlePower,6:#,0}");
                (level, since, _kills, _deaths) = (Hero.Sheet.Level, Minutes, 0, 0);
                _client.Do(Improve);
            }
            var now = Hero.Peek<MainQuests.Story>().No;
            (stuck, quest) = now == quest ? (stuck + 1, quest) : (0, now);
            if (stuck >= 1800) Assert.Fail($"Quest {quest} ({_client.Do(() => Story.MainQuest?.Title)}) doesn't go on: {_client.Do(() => $"{Player.State} at {Player.Node.Position} in {CsIngameData.Instance.Scene!.Node.Name}, {Story.MainQuestState}, leads {Story.Auto}, on the way to {Player.Node.Find<Agent>()?.Destination}, hunts {CsIngameData.Instance.AutoBattleMode}, asked {CsPanelModal.IsAsking}")}, {_deaths} deaths since, places {string.Join(" ", _places.TakeLast(12))}\n{string.Join("\n", _client.Log.TakeLast(8))}");
        }
        Tell($"The story ended after {Minutes / 45:0} evenings.");
        Assert.False(_client.Errors.Any(), string.Join("\n", _client.Errors.Take(20)));
    }

    bool Story_is_open() => Hero.Peek<MainQuests.Story>() is var story && (story.No < Data.mainQuests.Length || !story.IsCompleted);

    // At once, since he takes his time.
    static void Tell(string line) => Console.WriteLine(line);

    /// <summary>A second of his life.</summary>
    void Live()
    {
        _second++;
        if (_client.Do(() => CsIngameData.Instance.Scene?.Node.Name) is { } place && _places.LastOrDefault() != place) _places.Add(place);
        var blocked = _client.Do(Decide);
        Steps(15);
        _client.Do(AutoPlayTests.AnswerTalks);
        Steps(15);
        if (blocked) Hunt();
    }

    /// <summary>True when the story wants a higher level.</summary>
    bool Decide()
    {
        AutoPlayTests.AnswerTalks();
        if (!CsIngameData.Instance.ActiveScene) return false;
        if (CsPanelModal.IsAsking)
            App.Current.Input.Tap(Scenes.GetNode("PanelModal/CommonModal/Buttons/Button1"));
        else if (Player.Dead)
            GetUp();
        else if (Scenes.FindNode("PopupQuickUse/ImageBackground/ButtonUse") is { } use && _second % 2 == 0)
            App.Current.Input.Tap(use);
        else if (!Commands.WaitResponse && _chores.TryDequeue(out var chore))
            chore();
        else if (CsGameData.Instance.MyHeroInfo!.Level < (Story.MainQuest?.RequiredHeroLevel ?? 99) && Hero.Place?.ContinentId > 0)
            return true;
        else if (Scenes.FindNode("Canvas2/PanelDialog") is { } panel && !panel.Get<CsPanelDialog>().IsDialogShowing)
            if (Scenes.FindNode("QuestPartyPanel/Quest/Scroll View/Viewport/Content/MainQuest") != null) AutoPlayTests.IsLed(Story, "MainQuest");
        // Who falls in a dungeon has to be told again to fight.
        if (CsMainQuestDungeonManager.Instance is { Auto: false } && Scenes.FindNode("PanelDungeonQuest/ToggleDungeonQuest") is { } fight && _second % 3 == 0)
            App.Current.Input.Tap(fight);
        return false;
    }

    /// <summary>Where he fell as long as that is cheap, else at the safe place.</summary>
    void GetUp()
    {
        var choice = new[] { "ButtonImmediateRevive", "ButtonSaftyRevive" }[_deaths % 2];
        if (Scenes.FindNode("PopupRevive/ImageBackGround/ReviveList/" + choice) is not { } button)
            return;
        _deaths++;
        App.Current.Input.Tap(button);
    }

    /// <summary>What a player does with his finds after each level.</summary>
    void Improve()
    {
        _chores.Enqueue(Commands.SendMailReceiveAll);
        foreach (var gift in Data.levelUpRewardEntries.Where(gift => gift.level == Hero.Sheet.Level)) _chores.Enqueue(() => Commands.SendLevelUpRewardReceive(gift.entryId));
        foreach (var skill in s_skills) _chores.Enqueue(() => Commands.SendSkillLevelUpTotally(skill));
        for (var i = 0; i < 8; i++)
            _chores.Enqueue(EnchantWeakest);
        foreach (var gear in Me.HeroSubGearList.ToArray())
        {
            if (!gear.Equipped) _chores.Enqueue(() => Commands.SendSubGearEquip(gear.SubGear.SubGearId));
            _chores.Enqueue(() => Commands.SendSubGearLevelUpTotally(gear.SubGear.SubGearId));
        }
        for (var part = 1; part <= 4; part++)
            if (Me.HeroWingList.Count > 0 && part is var wing) _chores.Enqueue(() => Commands.SendWingEnchantTotally(wing));
        _chores.Enqueue(() => Commands.SendRankAcquire(Hero.Sheet.RankNo + 1));
        _chores.Enqueue(() => Commands.SendSimpleShopBuy(1 + Math.Min(2, Hero.Sheet.Level / 10), 20));
    }

    void EnchantWeakest()
    {
        if (Me.HeroMainGearEquippedList.OfType<CsHeroMainGear>().MinBy(gear => gear.EnchantLevel) is { } weakest && weakest.EnchantLevel * 2.5f < Hero.Sheet.Level)
            Commands.SendMainGearEnchant(weakest.Id, false);
    }

    /// <summary>Goes to the herd that suits him and hunts; what one sample brings, the rest of the level brings as well.</summary>
    void Hunt()
    {
        var herd = Wildlife.Herds.Where(herd => Data.monsters.First(row => row.monsterId == herd.MonsterId).level <= Hero.Sheet.Level && herd.ContinentId != Ids.Continent.TallowCross)
            .MaxBy(herd => Data.monsters.First(row => row.monsterId == herd.MonsterId).level)!;
        _client.Do(() => CsGameEventToIngame.Instance.OnEventMapMove(herd.ContinentId, _client.Hero.InitEntranceLocationParam, new(herd.Center.X, herd.Center.Y, herd.Center.Z), 0));
        for (var second = 0; second < 300 && (Hero.Sheet.ContinentId != herd.ContinentId || Hero.Position.DistanceTo(new(herd.Center.X, herd.Center.Y, herd.Center.Z)) > 5); second++) Steps(30);
        var (level, exp, gold) = (Hero.Sheet.Level, Hero.Sheet.Exp, Hero.Sheet.Gold);
        for (var second = 0; second < Sample && Hero.Sheet.Level == level; second++)
        {
            _client.Do(() =>
            {
                if (!CsIngameData.Instance.ActiveScene) return;
                if (Player.Dead) GetUp();
                else if (CsIngameData.Instance.AutoBattleMode == EnBattleMode.None) CsGameEventToIngame.Instance.OnEventAutoBattleStart(EnBattleMode.Auto);
            });
            Steps(30);
        }
        _client.Do(() => CsGameEventToIngame.Instance.OnEventAutoBattleStart(EnBattleMode.None));
        if (Hero.Sheet.Level > level || Hero.Sheet.Exp <= exp) return;
        var (won, missing) = (Hero.Sheet.Exp - exp, Numbers.NextLevelExp(level) - Hero.Sheet.Exp);
        _reckoned += (double)missing / won * Sample;
        Game.Run(() =>
        {
            Hero.Sheet.Gold += (Hero.Sheet.Gold - gold) * missing / won;
            Game.The<Growth>().GainInBattle(Hero, missing);
        });
    }
}
