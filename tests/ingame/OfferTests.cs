/*
 * Walks one hero through lands, nations, the guild's island and the maze, and tries out what he
 * meets. Visit enters a place and goes through its people, things and quest board; Meet follows
 * one line of answers with one of them, and is repeated until it finds no new answer. Press, from
 * the base class, adds each dead end to Faults instead of stopping, so one run reports them all at
 * the end. Since a press may carry the hero away, Stay brings him back and frees him before each
 * next try.
 */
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
public sealed class OfferTests : OfferTest
{
    const string Board = "Quest/Scroll View/Viewport/Content";

    [Theory, InlineData(1), InlineData(12), InlineData(30, true)]
    public void Whatever_a_hero_is_offered_leads_somewhere(int level, bool hasGuild = false)
    {
        // Monsters that attack could kill the hero or keep him in battle, and he would never
        // become free for the next press.
        foreach (var monster in Data.monsters) monster.attackEnabled = false;
        Me = Play("Ayla", equip: hero =>
        {
            (hero.Sheet.Level, hero.Sheet.OwnDia) = (level, 10_000);
            // The story stands at the last quest that this level may take, but not before the
            // second one.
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
        AssertNoFaults();
    }

    void Travel(int land, int nation = 0)
    {
        var npc = Data.npcs.First(npc => npc.continentId == land);
        Game.Run(() => Game.The<Continents>().Send(MyHero, land, new(npc.xPosition, npc.yPosition, npc.zPosition), 0, nation));
        // From here on the client that Return gives is used, so Listen has to follow it; otherwise
        // toasts and refusals would go unheard and presses would be judged wrongly.
        Me = Return(Me);
        Listen();
    }

    void Enter(Action way)
    {
        // Every entry starts from the same land, wherever the visit before has ended.
        Travel(Ids.Continent.Brookhollow);
        Me.Do(way);
        Until(() => MyHero.Place is { IsContinent: false } && Me.Stands, 60);
    }

    void Visit(string place, Action enter)
    {
        Place? here = null;
        Stay();
        // Tags and names are kept instead of nodes, because the nodes may be gone when a place is
        // entered again.
        foreach (var who in Ask(() => Around().Select(node => (node.Tag, node.Name)).ToArray()))
        {
            // The answers already given are remembered for one person only, and across all rounds
            // with him.
            HashSet<string> known = [];
            do Stay();
            while (Meet(who, place, known));
        }
        var quests = Ask(() => Scenes.FindNode(Board)?.Children.Select(quest => quest.Name).ToArray() ?? []);
        // Entries whose names differ only in the digits at the end count as the same kind, and one
        // of each kind is pressed.
        foreach (var quest in quests.DistinctBy(name => name.TrimEnd([.. "0123456789"])))
        {
            Stay();
            // An earlier press may have removed this entry from the board.
            if (Me.Shown($"{Board}/{quest}"))
                Press($"{quest} in {place}", () => Scenes.GetNode($"{Board}/{quest}").Get<Toggle>().Click());
        }

        void Stay()
        {
            Until(() => Me.Stands && MyHero.Place != null, 60);
            // On the first call nothing has been noted yet, so this enters the place. Later it
            // enters again only if a press has led the hero out of it. IsFree then closes whatever
            // is still open, one step per call.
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
            // The hero is put 1.2 in front of the node, where he can reach it, or right onto it if
            // there is no ground within 3 of that point.
            Player.Node.Get<Agent>().Warp(Navigation.Nearest(node.Position + 1.2f * node.Forward, 3, out var at) ? at : node.Position);
            Player.LookAtPosition(node.Position);
            CsQuestKinds.Instance.Get(EnQuestType.MainQuest).OnChange(); // this updates the marks
        });
        // The warp happened on the client only; the server must have the hero at the same place,
        // or it would judge the offer from his old one.
        Game.Run(() => Game.The<Movement>().Put(MyHero, new(Me.Position.X, Me.Position.Y, Me.Position.Z), 0));
        Steps(12, LongFrame); // otherwise the next press would be taken for one of the last ones
        var hasMark = Ask(() => Scenes.FindNode($"PanelHUD/Npc/{who.Name}/QuestMark")?.Children.Any(mark => mark.Active) == true);
        if (Ask(() => CsOffers.Instance.Offer == null) || !Press(name, () => Hit(Key.E)))
            return false;
        Until(() => Ask(() => CsOffers.Instance.Work == null), frame: LongFrame);
        var isNew = false;
        // Each pass gives one answer not in the set. With two buttons in a talk, the first round
        // takes Button0 and what follows it, the second takes Button1, and the third finds nothing
        // new and returns false.
        while (Ask(() => Answer(known)) is { } answer && Press($"{answer.Path} of {name}", () => App.Current.Input.Tap(answer)))
            isNew = true;
        // A quest mark promises an answer to give. It is a fault if the talk is still open without
        // one, or if the hero no longer stands in the scene.
        if (hasMark && (!Me.Stands || known.Count == 0 && Me.Shown(Talk))) Faults.Add($"{name}: there is a mark, but no quest");
        return isNew;
    }

    /// <summary>The first answer that hasn't been given yet, or the first button of a page.</summary>
    static Node? Answer(HashSet<string> known)
    {
        // The words of the talk belong to the key, so the same button under other words counts as
        // new. The search stops at the first new answer, so no more than one is marked as given
        // per call.
        if (Scenes.FindNode(Talk + "/TextNpcDialog")?.Get<Label>().Text is { } words)
            return ((string[])["Button0", "Button1", "Button2", "ButtonAccept"]).Select(name => Scenes.FindNode($"{Talk}/{name}"))
                .FirstOrDefault(answer => answer != null && known.Add(words + answer.FindAll<Label>()[0].Text));
        // Close buttons and item slots don't count as an offer, and a button that can't be pressed
        // is passed over.
        var first = !EscapeKey.HasWork ? null : Scenes.GetNode("PopupList").FindAll<Button>(hidden: false)
            .Find(button => button.Node.Name is not ("ButtonClose" or "ItemSlot") && Ui.CanBePressed(button.Node))?.Node;
        return first != null && known.Add(first.Path) ? first : null;
    }
}
