using Mrvn;
using Server;
using Tests.Ingame;
using Tests.Managers;

namespace Tests.Monkey;

// For a few minutes at a time, the player sticks to one menu, to dungeons or to quests, and so gets further with them than by chance.
public sealed partial class MonkeyTests
{
    enum Plan { None, Menu, Dungeons, Quests }

    const string WayOut = "PanelMenuTop/ButtonList/ButtonExit";

    /// <summary>More than this in the bag, and some of it is sold.</summary>
    const int Plenty = 12;

    Plan _plan;
    EnMainMenu _menu;
    DateTimeOffset _nextPlan;

    /// <summary>Menus need less time than the rest, so they come up more often.</summary>
    void MakePlan(SceneClient[] clients)
    {
        _plan = _luck.GetItems([Plan.None, Plan.Menu, Plan.Menu, Plan.Dungeons, Plan.Quests], 1)[0];
        _menu = _luck.GetItems(Enum.GetValues<EnMainMenu>(), 1)[0];
        _nextPlan = Clock.GetUtcNow().AddMinutes(_plan == Plan.Menu ? 1 : 2 + _luck.Next(4));
        Did($"turns to {(_plan == Plan.Menu ? _menu : _plan)}");
        if (_plan == Plan.Menu) Restock(clients);
    }

    /// <summary>Sells some things from the bag and receives a parcel with others.</summary>
    void Restock(SceneClient[] clients)
    {
        foreach (var client in clients) client.Do(SellSome);
        Settle();
        foreach (var client in clients.Where(client => client.Do(IsFree)))
        {
            var gifts = _luck.GetItems(Data.items.ToArray(), 8).Select(item => (item.itemId, 5));
            Game.Run(() => Game.The<Mails>().Send(Game.People.Hero(client.HeroId)!, "LETTER_TITLE_STORE", "LETTER_TEXT_STORE", gifts));
            client.Do(() => CsCommandEventManager.Instance.SendMailReceiveAll());
        }
    }

    void SellSome()
    {
        var goods = CsGameData.Instance.MyHeroInfo!.InventorySlotList.FindAll(slot =>
            slot is { EnType: EnInventoryObjectType.Item, InventoryObjectItem.Item.Saleable: true }
        );
        var some = goods.OrderBy(_ => _luck.Next()).Take(Plenty).Select(slot => slot.Index);
        if (goods.Count > Plenty) CsCommandEventManager.Instance.SendSimpleShopSell([.. some]);
    }

    void FollowPlan()
    {
        if (_plan is Plan.None or Plan.Menu) OpenPage();
        else if (IsInRun()) CsDungeonKind.StartAutoPlay();
        else if (!IsFree()) PressKey(Key.Escape);
        else if (_plan == Plan.Quests) SetOff();
        else if (CsDungeonKind.Searched == null) GoUnderground();
    }

    /// <summary>Goes to where a task is done, continues a quest, or visits somebody nearby.</summary>
    void SetOff()
    {
        var hero = CsGameData.Instance.MyHeroInfo!;
        _sights.Clear(); // some tasks open a page
        switch (_luck.Next(3))
        {
            case 0:
                var task = _luck.GetItems(Array.FindAll(Enum.GetValues<EnTodayTaskType>(), GoTo.HasWay), 1)[0];
                Did($"sets off for {task}");
                GoTo.Go(task);
                break;
            case 1 when Any(CsQuestKinds.Instance.All.Where(kind => kind.Running.Any())) is { } kind:
                Did($"continues {kind.Type}");
                CsQuestAutoPlayDispatcher.StartAutoPlay(kind.Type, kind.Running.First().Param, false);
                break;
            case 2 when Any(CsGameData.Instance.NpcInfoList.Where(npc => npc.ContinentId == hero.LocationId)) is { } npc:
                Did($"visits {npc.Name}");
                CsGameEventToIngame.Instance.OnEventNpcAutoMove(hero.InitEntranceLocationParam, npc);
                break;
        }
    }

    /// <summary>A hero who plays automatically is mostly left alone, on the way to a quest even more than in a dungeon.</summary>
    bool Waits(SceneClient client) =>
        _luck.Next(_plan switch { Plan.Quests => 20, Plan.Dungeons => 4, _ => 1 }) > 0
        && client.Do(() =>
        {
            ShownWay.Walk();
            return (IsFree() || IsInRun()) && CsGameData.Instance.MyHeroTransform?.Find<CsMyPlayer>() is { IsAutoPlaying: true };
        });

    static bool IsInRun() => Scenes.FindNode(WayOut) is { } button && Ui.CanBePressed(button);
}
