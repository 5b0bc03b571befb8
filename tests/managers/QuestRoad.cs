using Mrvn;
using Server;
using Tests.Ingame;

namespace Tests.Managers;

/// <summary>Plays quests automatically: the player only accepts and taps the quest board.</summary>
public abstract class QuestRoad : SceneTest
{
    const string Board = "Canvas/PanelQuest/QuestPartyPanel/Quest/Scroll View/Viewport/Content/";

    protected static CsMyPlayer Player => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>();

    protected SceneClient Me { get; set; } = null!;
    protected Hero MyHero => Game.People.Hero(Me.HeroId)!;

    /// <summary>A hero who has finished the story and is stronger than the monsters nearby.</summary>
    protected void Begin(int level = 28, params (int Item, int Count)[] bag) => Me = Play("Ayla", equip: hero =>
    {
        (hero.Sheet.Level, hero.Sheet.Gold) = (level, 100_000);
        hero.State<MainQuests.Story>().No = 30;
        foreach (var (item, count) in bag)
            Game.The<Inventory>().Give(hero, item, count, owned: true, 0);
    });

    protected T Ask<T>(Func<T> question) => Me.Do(question);

    protected void Tap(string path) { Me.Tap(path); Settle(9); }

    protected void Use(int item) =>
        Me.Do(() => CsCommandEventManager.Instance.SendItemUse(Me.Hero.GetInventorySlotByItemId(item)!.Index, 1));

    /// <summary>
    /// Starts the entry on the quest board until the hero sets off, accepts everything, revives the hero if necessary, and waits.
    /// </summary>
    protected void Play(string entry, EnQuestType kind, Func<bool> done, float seconds = 600, int param = 0) => Until(() => Ask(() =>
    {
        if (done())
            return true;
        AutoPlayTests.AnswerTalks();
        if (!CsIngameData.Instance.ActiveScene || CsGameData.Instance.MyHeroTransform == null)
            return false;
        if (CsPanelModal.IsAsking && Scenes.FindNode("PanelModal/CommonModal/Buttons/Button1") is { } yes)
            App.Current.Input.Tap(yes);
        else if (Player.Dead)
            CsCommandEventManager.Instance.SendImmediateRevive();
        else if (
            !CsQuestKinds.Instance.Get(kind).Auto
            && Scenes.FindNode(Board + entry) != null
            && !(Scenes.FindNode("Canvas2/PanelDialog") is { } panel && panel.Get<CsPanelDialog>().IsDialogShowing)
        )
            CsQuestAutoPlayDispatcher.StartAutoPlay(kind, param, false); // the entry may be below the visible part of the board
        else
            ShownWay.Walk();
        return false;
    }), seconds);

    /// <summary>Elite monsters may come by, and this hero has no gear.</summary>
    protected bool IsUnhurt() => Game.Run(() => MyHero.Sheet.Hp = Game.The<Growth>().MaxHpOf(MyHero)) > 0;

    protected bool IsOnBoard(string entry) => Me.Shown(Board + entry);

    protected void AssertNoErrors() => Assert.False(Me.Errors.Any(), string.Join("\n", Me.Errors.Take(5)));
}
