using Engine.Window;
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Ingame;

/// <summary>
/// A hero goes through every kind of dungeon, and the player presses what is only offered there: things to use, and buttons. Also while a
/// curse or a stone has made the hero a monster.
/// </summary>
public sealed class DungeonOfferTests : OfferTest
{
    /// <summary>Every so many seconds all monsters fall. The ruins only curse those who have stood among them for longer.</summary>
    const int Round = 3, RoundInRuins = 20;

    /// <summary>The infinite war would last longer, but brings nothing new.</summary>
    const int Longest = 120;

    protected override Game Open() => new(Setup with { Wild = new(), Champions = SampleWorld.Champions.All });

    [Fact]
    public void Whatever_a_hero_is_offered_in_a_dungeon_leads_somewhere()
    {
        foreach (var monster in Data.monsters) monster.attackEnabled = false;
        foreach (var curse in Data.ruinsReclaimStepWaveSkills) (curse.transformationLifetime, curse.objectLifetime) = (60, 60);
        Me = Play("Ayla", equip: hero =>
        {
            (hero.Sheet.Level, hero.Sheet.OwnDia) = (30, 10_000);
            hero.State<MainQuests.Story>().No = Data.mainQuests.Last(quest => quest.targetDungeonId > 0).mainQuestNo;
            hero.State<Biographies.Shelf>().Lives[2] = new() { biographyId = 2, quest = new() { questNo = 4 } };
            foreach (var row in Data.storyDungeons) // the last difficulty has the most to offer
                hero.State<Runs.Records>().Kinds[$"StoryDungeon{row.dungeonNo}"] = new() { Cleared = { [2] = 1 } };
            Game.The<Inventory>().Give(hero, SampleWorld.Dungeons.Horn, 1, owned: true, 0);
        });
        Listen();
        var usual = Ask(() => Buttons.Select(button => button.Path).ToArray());
        foreach (var dungeon in Ask(() => CsDungeonKind.All.Where(IsVisited).Select(kind => kind.Dungeon).ToArray()))
        {
            Enter(dungeon);
            Explore(dungeon, [.. usual]);
            WhenFree(() => CsDungeonKind.Now?.Leave());
            Until(() => MyHero.Place is { IsContinent: true } && Me.Stands && Ask(IsFree), 60);
        }
        AssertNoFaults();
    }

    void WhenFree(Action send) => Me.Do(() => CsDungeonManager.Instance.WhenFree(send));

    /// <summary>All of this world but the maze, which <see cref="OfferTests"/> visits. The dungeons of quests have no card.</summary>
    static bool IsVisited(CsDungeonKind kind) =>
        Enum.IsDefined(kind.Dungeon) && !kind.IsOpenAllDay && (kind.Tab == EnSubMenu.Default || kind.Cards.Any());

    void Enter(EnDungeon dungeon)
    {
        Game.Run(() => Game.The<Staminas>().GiveBack(MyHero, 100));
        WhenFree(() =>
        {
            var kind = CsDungeonKind.Of(dungeon)!;
            kind = kind.Cards.FirstOrDefault(card => card.Lock == null) ?? kind;
            if (kind.IsForSeveral) kind.Search(false, kind.DefaultStage);
            else kind.Enter(dungeon == EnDungeon.FieldOfHonor ? SampleWorld.Champions.All.Count : kind.DefaultStage);
        });
        Until(() => MyHero.Place is { IsContinent: false } && Me.Stands, 60);
    }

    bool IsInside => MyHero.Place is { IsContinent: false } && !Me.Shown("PanelDungeon/PopupResult") && !Me.Shown("PopupRuinsReclaimClear");

    void Explore(EnDungeon dungeon, HashSet<string> known)
    {
        for (var seconds = 1; IsInside && seconds < Longest; seconds++)
        {
            Game.Run(() => MyHero.Sheet.Hp = 10 * Game.The<Growth>().MaxHpOf(MyHero)); // rivals strike, too
            if (MyHero.Place!.Monsters.Values is { Count: > 0 } foes)
                GoTo(new(foes.Average(foe => foe.Position.x), foes.Average(foe => foe.Position.y), foes.Average(foe => foe.Position.z)));
            Me.Do(() =>
            {
                if (CsIngameData.Instance.ActiveScene && !CsDungeonManager.Instance.Auto) CsDungeonKind.StartAutoPlay();
            });
            Steps(10, LongFrame);
            while (IsInside && Ask(() => New(known).Any()))
            {
                for (var i = 0; i < 100 && IsInside && !Ask(IsFree); i++) Steps(1);
                if (!IsInside || Ask(() => New(known).FirstOrDefault()) is not { Node: { } node, Name: { } name }) break;
                known.Add(name);
                Use(node, $"{name} in {dungeon}");
            }
            var round = dungeon == EnDungeon.RuinsReclaim ? RoundInRuins : Round;
            if (IsInside && (seconds % round == 0 || Ask(() => Player.IsTransformationStateMonster())))
                KillAll(MyHero);
        }
    }

    /// <summary>What the hero hasn't tried yet in his present body.</summary>
    static IEnumerable<(Node Node, string Name)> New(HashSet<string> known) => !CsIngameData.Instance.ActiveScene ? []
        : Scenes.FindAll<CsDungeonObject>()
            .Select(thing => (thing.Node, Name: $"{thing.Node.Name} for {Player.TransformationState}"))
            .Concat(Buttons.Select(button => (button, Name: button.Path)))
            .Where(found => !known.Contains(found.Name));

    static IEnumerable<Node> Buttons => Scenes.GetNode("MainUI").FindAll<Button>(hidden: false).Select(button => button.Node)
        .Concat(Scenes.GetNode("MainUI").FindAll<Toggle>(hidden: false).Select(toggle => toggle.Node))
        .Where(button => button.Name != "ItemSlot" && Ui.CanBePressed(button));

    void Use(Node what, string name)
    {
        var isThing = Ask(() => what.Find<CsDungeonObject>() != null);
        var place = isThing ? Ask(() => what.Position + 1.2f * what.Forward) : Me.Position;
        GoTo(place);
        Settle();
        GoTo(place); // the server may only now have heard of the last steps elsewhere
        if (!isThing)
        {
            Until(() => !Ask(() => CsDungeonManager.Instance.WaitResponse)); // a press that meets a pending command is dropped
            if (Ask(() => Buttons.Contains(what))) Press(name, () => App.Current.Input.Tap(what)); // some cards only show up for a moment
            return;
        }
        Me.Do(() => Player.LookAtPosition(what.Position));
        Steps(12, LongFrame);
        if (Ask(() => CsOffers.Instance.Offer == null)) return;
        if (!Press(name, () => Hit(Key.E)) && Ask(() => CsOffers.Instance.Offer == null))
            Faults.RemoveAt(Faults.Count - 1); // the temple has just taken this crystal away
        Until(() => Ask(() => CsOffers.Instance.Work == null), frame: LongFrame);
    }

    void GoTo(Vector3 place)
    {
        Me.Do(() => Player.Node.Get<Agent>().Warp(Navigation.Nearest(place, 3, out var at) ? at : place));
        Game.Run(() => Game.The<Movement>().Put(MyHero, new(Me.Position.X, Me.Position.Y, Me.Position.Z), 0));
    }
}
