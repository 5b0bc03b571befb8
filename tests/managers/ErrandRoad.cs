using Mrvn;
using Server;
using Tests.Ingame;

namespace Tests.Managers;

/// <summary>A player who only accepts quests and taps the quest board.</summary>
public abstract class ErrandRoad : SceneTest
{
    protected const string Board = "Canvas/PanelQuest/QuestPartyPanel/Quest/Scroll View/Viewport/Content/";

    protected static CsMyPlayer Player => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>();
    protected SceneClient _me = null!;

    /// <summary>A hero who has finished the story and is stronger than the monsters nearby.</summary>
    protected void Begin(int level = 28, params (int Item, int Count)[] bag) => _me = Play("Ayla", equip: hero =>
    {
        (hero.Sheet.Level, hero.Sheet.Gold) = (level, 100_000);
        hero.State<MainQuests.Story>().No = 30;
        foreach (var (item, count) in bag)
            Game.The<Inventory>().Give(hero, item, count, owned: true, 0);
    });

    /// <summary>The same, but the hero lacks the gear expected at this level, so monsters react slowly.</summary>
    protected void BeginAmongTheDrowsy(int level = 28)
    {
        Drowse();
        Begin(level);
    }

    protected void Drowse()
    {
        foreach (var monster in Game.Data.Rows.monsters)
            (monster.maxHp, monster.physicalOffense) = (monster.maxHp / 12, monster.physicalOffense / 8);
    }

    protected T Ask<T>(Func<T> question) => _me.Do(question);

    /// <summary>
    /// Answers conversations and revives the hero. Otherwise <paramref name="press"/> is repeated until the condition is true.
    /// </summary>
    void Lead(Func<bool> done, Action press, float seconds) => Until(() => _me.Do(() =>
    {
        if (done())
            return true;
        AutoPlayTests.AnswerTalks();
        if (!CsIngameData.Instance.ActiveScene || CsGameData.Instance.MyHeroTransform == null)
            return false;
        if (Player.Dead)
            CsCommandEventManager.Instance.SendImmediateRevive();
        else
        {
            press();
            ShownWay.Walk();
        }
        return false;
    }), seconds);

    /// <summary>Taps the entry until the hero sets off, then waits.</summary>
    protected void Play(string entry, EnQuestType kind, Func<bool> done, float seconds = 600) => Lead(done, () =>
    {
        if (!CsQuestKinds.Instance.Get(kind).Auto && Scenes.FindNode(Board + entry) is { } node)
            App.Current.Input.Tap(node);
    }, seconds);

    protected void AssertNoErrors() => Assert.False(_me.Errors.Any(), string.Join("\n", _me.Errors.Take(5)));

    /// <summary>The same from the list of today's tasks, which also leads to the quest giver.</summary>
    /// <param name="tryAgain">whether the player tries for a better result when asked</param>
    protected void Follow(EnTodayTaskType task, EnQuestType kind, Func<bool> done, float seconds = 600, bool tryAgain = false) =>
        Lead(
            done,
            () =>
    {
        if (CsPanelModal.IsAsking)
            App.Current.Input.Tap(Scenes.GetNode("PanelModal/CommonModal/Buttons/Button" + (tryAgain ? 1 : 2)));
        else if (CsUIManager.Instance.Get<CsPopupNationTransmission>() is var border && border != null)
            App.Current.Input.Tap(border.Node.Get("ImageBackground/NationTransmissionList").Children.First(button => button.Active));
        else if (!CsQuestKinds.Instance.Get(kind).Auto)
            GoTo.Go(task);
    }, seconds);
}
