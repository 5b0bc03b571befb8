using ClientCommon;
using Mrvn;
using Mrvn.Net;
using SampleWorld;
using Server;

namespace Tests.Ingame;

/// <summary>
/// Whatever a hero or his player is in the middle of, an interruption does no harm: client and server agree afterwards, nothing is lost or
/// doubled, nothing is left on the screen, and the hero can walk, ride, speak and fight.
/// </summary>
public abstract partial class AbsenceTable : Meadow
{
    /// <summary>All of them. A shorter absence, or a new client, could only fail together with one of these.</summary>
    static readonly string[] s_interruptions = ["midnight", "a lost connection", "a crash of the server"];

    /// <summary>What leads back to the world, if it isn't Escape.</summary>
    static readonly string[] s_waysOut =
    [
        "ReviveList/ButtonImmediateRevive", "ReviveList/ButtonSaftyRevive", "PanelDungeon/PopupResult/ButtonExit",
        "PanelTimerModal/GuildModal/Buttons/Button2", "PanelModal/CommonModal/Buttons/Button2", "PanelQuest/ButtonAutoCancel",
    ];

    /// <summary>What changes on the screen of everybody who walks and fights.</summary>
    static readonly string[] s_fleeting =
        ["PanelTargetGUI", "PanelDamageText", "PanelFishing", "PanelJoystick", "PanelMiniMap", "PanelFade", "ButtonCartGetOn"];

    /// <summary>What both sides know about the hero.</summary>
    sealed record State(
        Guid? Place, int Hp, CsHero.EnTransformationState Form, bool Fishes, Guid Party, Guid Guild, Belongings Belongings
    );

    sealed record Belongings(long Gold, int Gems, string Items, int Quest);

    /// <summary>Checks one row of the table, and reports all its faults together.</summary>
    protected void Check(string during, int quest)
    {
        const int noon = 12 * 3600, beginning = 90;
        Clock.Pass(noon - beginning);
        EnterMeadow(quest);
        var faults = string.Join('\n', s_interruptions.SelectMany(what =>
            FaultsOf(during, quest, what).Select(fault => $"{what}, while the hero {during}: {fault}")
        ));
        Assert.True(faults == "", faults);
    }

    List<string> FaultsOf(string during, int quest, string interruption)
    {
        List<string> faults = [];
        Return(quest);
        GoHome(during, quest);
        var (screen, form) = (Screen(), Ask(() => Player.TransformationState));
        Begin(during);
        var (belongings, place, at) = (OnServer().Belongings, MyHero.Place, MyHero.Position);
        Interrupt(interruption);
        if (interruption != "midnight") // otherwise he goes on
        {
            if (OnServer().Belongings is var left && left != belongings) faults.Add($"{belongings} become {left}");
            if (place is { IsContinent: false } && MyHero.Place!.IsContinent) at = CsMrvnSession.Translate(Home);
            if (place != null && MyHero.Position.DistanceTo(at) > 3) faults.Add("he stands elsewhere");
        }
        Compare();
        GetFree();
        Clock.Pass(9); // a fight ends
        // Beside him as the player sees it: behind him or before him, there may be an enemy.
        var aside = Ask(() => Navigation.Nearest(Me.Position - 3 * Camera.Main!.Node.Right, 9, out var to) ? to : default);
        Try("walk", () => { Click(aside); return () => Vector3.Distance(aside, Me.Position) < 1.5f; });
        if (Me.Shown("PanelSkill/ButtonCartGetOff")) Tap("PanelSkill/ButtonCartGetOff");
        Until(() => Ask(() => !Player.BattleMode));
        if (MyHero.Place!.IsContinent && !Ask(() => Player.IsTransformationStateMonster())) Try("ride", () => Press("mount"));
        Try("speak", () => Press("Enter"));
        Hit(Key.Escape);
        Used.Clear();
        Try("strike", () => Press("key to attack"));
        Compare();
        if (MyHero.Place!.IsContinent && Ask(() => Player.TransformationState) == form)
            faults.AddRange(Screen().Except(screen).Select(more => $"{more} is still there")
                .Concat(screen.Except(Screen()).Select(less => $"{less} is missing"))
                .Where(fault => !s_fleeting.Any(fault.Contains)));
        faults.AddRange(Log.Where(line => line.Contains(" failed: ")).Concat(Me.Errors));
        Log.Clear();
        lock (Me.Log) Me.Log.Clear();
        return faults;

        void Compare()
        {
            if (!Soon(AreAgreed))
                faults.Add($"{OnServer()} at {CsMrvnSession.Translate(MyHero.Position)} is {Ask(InClient)} at {Me.Position} in the client");
        }

        // Players press again if nothing happens.
        void Try(string what, Func<Func<bool>> press)
        {
            if (!Enumerable.Range(0, 4).Any(_ => Soon(press())))
                faults.Add($"he can't {what}. {string.Join(" ", Told.TakeLast(3))}");
        }

        void GetFree()
        {
            for (var i = 0; i < 12 && !Ask(IsFree); i++)
            {
                if (Array.Find(s_waysOut, Me.Shown) is { } way) Me.Tap(way);
                else Hit(Key.Escape);
                Steps(12, LongFrame);
                Until(() => Me.Stands && MyHero.Place != null);
            }
            if (!Ask(IsFree)) faults.Add("there is no way back to the world");
        }
    }

    void Interrupt(string how)
    {
        if (how == "midnight")
        {
            Clock.Correct((Clock.GetUtcNow().Date.AddDays(1) - Clock.GetUtcNow().DateTime).TotalSeconds);
            Settle(9);
        }
        else
        {
            Reconnect(Me, how == "a lost connection" ? null : () =>
            {
                Game.Run(() => Game.The<Whereabouts>().Note(MyHero)); // otherwise it costs him the steps of the last seconds
                Game.Run(Game.The<Whereabouts>().Save);
                Game.Store.Dispose(); // nobody is logged out any more
                Restart();
                Log.Clear();
                Clock.Pass(300);
            });
            Until(() => !Me.Stands);
        }
        Until(() => Me.Stands && MyHero.Place != null);
    }

    bool AreAgreed() => OnServer() == Ask(InClient) && Vector3.Distance(CsMrvnSession.Translate(MyHero.Position), Me.Position) < 2;

    State OnServer() => Game.Run(() =>
    {
        var (sheet, story) = (MyHero.Peek<HeroSheet>(), MyHero.Peek<MainQuests.Story>());
        var seen = Game.The<Entrance>().Describe(MyHero);
        var form = seen.isRiding ? CsHero.EnTransformationState.Mount
            : Game.The<Carts>().IsDriving(MyHero) ? CsHero.EnTransformationState.Cart
            : seen.transformationMonsterId > 0 ? CsHero.EnTransformationState.Monster
            : CsHero.EnTransformationState.None;
        var items = MyHero.Peek<Inventory.Bag>().Slots.Select(slot => slot.inventoryObject).OfType<PDItemInventoryObject>();
        var quest = story.No + (story.IsCompleted ? 1 : 0);
        return new State(
            MyHero.Place?.InstanceId, sheet.Hp, form, seen.isFishing, sheet.PartyId, sheet.GuildId,
            new(sheet.Gold, sheet.OwnDia, List(items.Select(item => (item.itemId, item.count))), quest)
        );
    });

    State InClient() => new(
        Player.PlaceInstanceId, Me.Hero.Hp, Player.TransformationState, CsFishingQuestManager.Instance.Fishing,
        Me.Hero.Party?.Id ?? default, CsGuildManager.Instance.GuildId, new(
            Me.Hero.Gold, Me.Hero.OwnDia, List(Me.Hero.Stacks.Select(stack => (stack.Item.ItemId, stack.Count))),
            CsMainQuestManager.Instance.MainQuest!.MainQuestNo
        )
    );

    /// <summary>Without the potions, which the hero drinks by himself.</summary>
    static string List(IEnumerable<(int Item, int Count)> items) =>
        string.Join(", ", items.Where(stack => stack.Item != Ids.Item.SmallPotion).Order());

    bool Soon(Func<bool> isSo)
    {
        var frames = 60;
        for (; frames > 0 && !isSo(); frames--) Steps(1);
        return frames > 0;
    }

    static bool IsFree() => !EscapeKey.HasWork && !CsPanelModal.IsAsking && !CsPanelToast.IsTalking && !Player.Dead
        && !Array.Exists(s_waysOut, way => Scenes.FindNode(way) != null)
        && Scenes.GetNode("MainUI/Canvas").Get<Canvas>() is { TakesInput: true, Rect.Alpha: 1 };

    /// <summary>Brings the hero back to the meadow from wherever the last interruption has left him.</summary>
    void Return(int quest)
    {
        if (Ask(() => Me.Hero.Party) != null) Me.Do(() => CsCommandEventManager.Instance.SendPartyExit());
        if (WayHome() is { } leave)
        {
            Me.Do(leave);
            Until(() => MyHero.Place is { IsContinent: true } && Me.Stands, 60);
        }
        if (MyHero.Place!.ContinentId != Ids.Continent.Brookhollow)
        {
            Game.Run(() => Accept(MyHero, quest));
            Me = Return(Me);
            Listen();
        }

        Action? WayHome() => MyHero.Place!.IsContinent ? null
            : Game.The<GuildTerritory>().IsInside(MyHero) ? () => CsGuildManager.Instance.SendGuildTerritoryExit()
            : () => CsDungeonKind.Now!.Leave();
    }
}
