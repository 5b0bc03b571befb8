using Engine.Window;
using Mrvn;
using Mrvn.Net;
using SampleWorld;
using Server;
using Tests.Managers;

namespace Tests.Ingame;

/// <summary>
/// A hero visits everybody and everything in all places, and the player presses what is offered: the button to talk or to use something,
/// each answer, the first button of a page, and the quests on the board. Every press leads somewhere, none is refused, and Escape leads
/// back.
/// </summary>
public sealed class OfferTests : QuestRoad
{
    const string Talk = "PanelDialog/Frame", Board = "Quest/Scroll View/Viewport/Content";

    readonly List<string> _faults = [], _told = [], _refused = [];

    [Theory, InlineData(1), InlineData(12), InlineData(30, true)]
    public void Whatever_a_hero_is_offered_leads_somewhere(int level, bool hasGuild = false)
    {
        foreach (var monster in Data.monsters) monster.attackEnabled = false;
        Me = Play("Ayla", equip: hero =>
        {
            (hero.Sheet.Level, hero.Sheet.OwnDia) = (level, 10_000);
            hero.State<MainQuests.Story>().No = Math.Max(2, Data.mainQuests.Last(quest => quest.requiredHeroLevel <= level).mainQuestNo);
        });
        if (hasGuild)
        {
            Me.Do(() => CsGuildManager.Instance.SendGuildCreate("Beacon"));
            Settle(5);
        }
        foreach (var land in Data.continents.Where(land => land.requiredHeroLevel <= level))
            Visit($"land {land.continentId}", () => Travel(land.continentId));
        if (hasGuild)
        {
            foreach (var nation in Data.nations.Skip(1))
                Visit($"nation {nation.nationId}", () => Travel(Ids.Continent.TallowCross, nation.nationId));
            Visit("the guild's island", () => Enter(() => CsGuildManager.Instance.SendContinentExitForGuildTerritoryEnter()));
            foreach (var floor in Data.undergroundMazeFloors)
                Visit($"floor {floor.floor}", () => Enter(() => CsDungeonKind.Of(EnDungeon.UndergroundMaze)!.Enter(floor.floor)));
        }
        Assert.True(_faults.Count == 0, string.Join("\n", _faults));
        AssertNoErrors();
    }

    void Travel(int land, int nation = 0)
    {
        var npc = Data.npcs.First(npc => npc.continentId == land);
        Game.Run(() => Game.The<Continents>().Send(MyHero, land, new(npc.xPosition, npc.yPosition, npc.zPosition), 0, nation));
        Me = Return(Me);
        Me.Do(() =>
        {
            CsGameEventUIToUI.Instance.EventToastMessage += (kind, text) => (kind == EnToastType.Error ? _refused : _told).Add(text);
            CsErrorMessageManager.Instance.EventAlert += _refused.Add;
        });
    }

    void Enter(Action way)
    {
        Travel(Ids.Continent.Brookhollow);
        Me.Do(way);
        Until(() => MyHero.Place is { IsContinent: false } && Me.Stands, 60);
    }

    void Visit(string place, Action enter)
    {
        Place? here = null;
        Stay();
        foreach (var who in Ask(() => Around().Select(node => (node.Tag, node.Name)).ToArray()))
        {
            HashSet<string> known = [];
            do Stay();
            while (Meet(who, place, known));
        }
        var quests = Ask(() => Scenes.FindNode(Board)?.Children.Select(quest => quest.Name).ToArray() ?? []);
        foreach (var quest in quests.DistinctBy(name => name.TrimEnd([.. "0123456789"])))
        {
            Stay();
            if (Me.Shown($"{Board}/{quest}"))
                Press($"{quest} in {place}", () => Scenes.GetNode($"{Board}/{quest}").Get<Toggle>().Click());
        }

        void Stay()
        {
            Until(() => Me.Stands && MyHero.Place != null, 60);
            if (MyHero.Place != here) enter();
            here = MyHero.Place;
            Until(() => Ask(IsFree));
        }
    }

    static IEnumerable<Node> Around() => CsGameData.Instance.ListNpcObjectInfo.Select(npc => npc.GetTransform())
        .Concat(Scenes.FindAll<CsInteractionObject>().Select(thing => thing.Node));

    /// <summary>Goes one way through all that somebody or something offers. Returns false when there is no other.</summary>
    bool Meet((string Tag, string Name) who, string place, HashSet<string> known)
    {
        var name = $"{who.Tag} {who.Name} in {place}";
        Me.Do(() =>
        {
            if (Around().FirstOrDefault(node => (node.Tag, node.Name) == who) is not { } node) return; // it has been used up
            Player.Node.Get<Agent>().Warp(Navigation.Nearest(node.Position + 1.2f * node.Forward, 3, out var at) ? at : node.Position);
            Player.LookAtPosition(node.Position);
            CsQuestKinds.Instance.Get(EnQuestType.MainQuest).OnChange(); // this updates the marks
        });
        Game.Run(() => Game.The<Movement>().Put(MyHero, new(Me.Position.X, Me.Position.Y, Me.Position.Z), 0));
        Steps(12, LongFrame); // otherwise the next press would be taken for one of the last ones
        var hasMark = Ask(() => Scenes.FindNode($"PanelHUD/Npc/{who.Name}/QuestMark")?.Children.Any(mark => mark.Active) == true);
        if (Ask(() => CsOffers.Instance.Offer == null) || !Press(name, () => Hit(Key.E)))
            return false;
        Until(() => Ask(() => CsOffers.Instance.Work == null), frame: LongFrame);
        var isNew = false;
        while (Ask(() => Answer(known)) is { } answer && Press($"{answer.Path} of {name}", () => App.Current.Input.Tap(answer)))
            isNew = true;
        if (hasMark && (!Me.Stands || known.Count == 0 && Me.Shown(Talk))) _faults.Add($"{name}: there is a mark, but no quest");
        return isNew;
    }

    /// <summary>The first answer that hasn't been given yet, or the first button of a page.</summary>
    static Node? Answer(HashSet<string> known)
    {
        if (Scenes.FindNode(Talk + "/TextNpcDialog")?.Get<Label>().Text is { } words)
            return ((string[])["Button0", "Button1", "Button2", "ButtonAccept"]).Select(name => Scenes.FindNode($"{Talk}/{name}"))
                .FirstOrDefault(answer => answer != null && known.Add(words + answer.FindAll<Label>()[0].Text));
        var first = !EscapeKey.HasWork ? null : Scenes.GetNode("PopupList").FindAll<Button>(hidden: false)
            .Find(button => button.Node.Name is not ("ButtonClose" or "ItemSlot") && Ui.CanBePressed(button.Node))?.Node;
        return first != null && known.Add(first.Path) ? first : null;
    }

    /// <summary>Presses something, and notes if nothing happens or the hero may not.</summary>
    bool Press(string what, Action press)
    {
        var before = Ask(Look);
        _told.Clear();
        _refused.Clear();
        Me.Do(press);
        for (var i = 0; i < 60 && Ask(Look) == before && _told.Count + _refused.Count == 0; i++) Steps(1);
        var isAnswered = Ask(Look) != before || _told.Count > 0;
        Settle(5);
        if (_refused.Count > 0 || !isAnswered) _faults.Add($"{what}: {string.Join(' ', _refused.DefaultIfEmpty("nothing happens"))}");
        for (var i = 0; i < 30 && Me.Shown(Talk) && !Me.Shown(Talk + "/ButtonCancel") && !Me.Shown(Talk + "/ButtonAccept"); i++)
        {
            Me.Do(() => Hit(Key.Escape)); // through the lines of a talk
            Steps(2);
        }
        return isAnswered;
    }

    /// <summary>What the player sees of a press: words, a page, a question, a quest, or what the hero does.</summary>
    static string Look() => !CsIngameData.Instance.ActiveScene ? "" : string.Join('\n',
    [
        $"{Player.State} {EscapeKey.Opened} {CsPanelModal.IsAsking}",
        .. Scenes.GetNode("MainUI/Canvas2").FindAll<Label>(hidden: false).Where(label => !label.Node.Path.Contains("Toast"))
            .Select(label => label.Whole ?? label.Text),
        .. CsQuestKinds.Instance.All.SelectMany(kind => kind.Running.Select(quest => quest.Title + quest.Target)),
    ]);

    /// <summary>Ends what the last press has begun.</summary>
    bool IsFree()
    {
        if (!CsIngameData.Instance.ActiveScene) return false;
        CsQuestKinds.Instance.All.Find(kind => kind.Auto)?.Stop(this);
        Player.SetAutoPlay(null);
        var (isTalk, isDone) = (Scenes.FindNode(Talk) != null, Scenes.FindNode(Talk + "/ButtonCancel") == null);
        if (Scenes.FindNode("PanelSkill/ButtonCartGetOff") is { } off) App.Current.Input.Tap(off);
        else if (isTalk || EscapeKey.HasWork || CsPanelModal.IsAsking) Hit(isTalk && isDone ? Key.Space : Key.Escape);
        else return Player.IsStateIdle && Scenes.FindNode("PanelSkill/ButtonSkill0") is { } attack && Ui.CanBePressed(attack);
        return false;
    }

    static void Hit(Key key)
    {
        App.Current.Input.LookUp();
        App.Current.Input.KeyDown(key);
        App.Current.Input.KeyUp(key);
    }
}
