/*
 * Sets up a client in which units can be tested without a server or a real scene. The constructor
 * boots the app, loads the sample data, creates the hero, installs FakeScene as the game's scene
 * management and completes the greeting with a scripted peer. Derived tests then create units with
 * the helpers here and let time pass with Run. What units ask of the scene arrives in
 * FakeScene.Invoke, which notes the call and replies with a test's answer or a default.
 */
using System.Reflection;
using ClientCommon;
using ClientCommon.Wire;
using Mrvn;
using Mrvn.Boot;
using Mrvn.Net;
using Mrvn.Tests;
using SampleWorld;
using Tests.Heroes;
using Tests.Space;

namespace Tests.Ingame;

/// <summary>A flat yard with the player's hero, the sample world's data, and a scene that records all calls.</summary>
public abstract class UnitsTest : ClientTest
{
    /// <summary>
    /// Static, so that the art is opened once and shared, while the rest is built anew for every
    /// test.
    /// </summary>
    static readonly Engine.Art.Library s_library = Engine.Art.Library.OfContent();

    /// <summary>
    /// Plays the server's side of the connection and keeps what the client sends until TakeReports
    /// collects it.
    /// </summary>
    private protected readonly ScriptedPeer _peer;

    protected UnitsTest()
        : base(
            new()
            {
                Sources =
                [
                    new TextSource { ["Plates.ui"] = "box Plates canvas=world\n  box Plate size=100x20" },
                    new FolderSource(ContentFolder.Home),
                ],
                Library = s_library,
                Log = _ => { },
            }
        )
    {
        // The Log option above discards its lines, so this is how tests learn of errors. It is
        // attached before the boot, so that errors during the start count too.
        App.Logged += line => { if (line.Level >= LogLevel.Error) Errors.Add(line.ToString()); };
        CsBoot.EnableHotfix = false;
        CsBoot.EnsureStarted();
        // The game data comes first, then the hero's login data, which is read against it.
        CsGameDataLoader.ParseGameMetaData(World.Build());
        Data.MyHeroInfo = new(Veteran.Login());
        Data.MyHeroTransform = MyHero = new Node("hero") { Layer = App.Layer("Player") };
        MyHero.Add<CapsuleCollider>();
        Navigation.Mesh = Yard.Mesh();
        Scene = FakeScene.Create();
        // The cast goes through object because FakeScene itself does not implement the interface;
        // only the proxy class generated at run time does.
        CsIngameData.Instance.IngameManagement = (IIngameManagement)(object)Scene;
        _peer = new();
        CsMrvnSession.Instance.Init("127.0.0.1:5000", "ProxyServer", 8192, 400);
        // The peer must exist before the session is initialised and greet before Service is
        // called, so that this one call finds the greeting to process.
        _peer.Greet();
        CsMrvnSession.Instance.Service();
    }

    protected List<string> Errors { get; } = [];
    protected static CsGameData Data => CsGameData.Instance;
    protected Node MyHero { get; }
    protected FakeScene Scene { get; }

    protected static Guid MyHeroId => Data.MyHeroInfo!.HeroId;

    /// <summary>Runs at thirty frames per second.</summary>
    protected void Run(float seconds)
    {
        // Rounds up to whole frames: .5 seconds give 15 steps, .01 still gives one, and 0 gives
        // none.
        for (var frame = 0; frame < seconds * 30; frame++) App.Step(1 / 30f);
    }

    /// <summary>Creates the effect pool with all its effects.</summary>
    protected CsEffectPoolManager Effects()
    {
        var pool = Node.Lasting("EffectPool").Add<CsEffectPoolManager>();
        App.Do(pool.Init); // loading continues during the app's steps
        // Four seconds, or 120 frames, for the loading to finish; a pool used earlier could lack
        // effects.
        Run(4);
        return pool;
    }

    /// <summary>The number of monster movement reports sent to the server since the last call.</summary>
    protected int TakeReports() => _peer.Take().OfType<C2S_MrvnCommand>().Count(c => c.commandName == (int)ClientEventName.MonsterMove);

    /// <summary>Creates a monster in the same way as the scenes do.</summary>
    protected CsMonster Monster(
        int id,
        Vector3 at,
        Guid owner = default,
        CsMonster.EnOwnership ownership = default,
        Action<Node>? change = null,
        MonsterInstanceType type = MonsterInstanceType.ContinentMonster,
        int nationId = 0,
        Guid? preyOf = null
    )
    {
        var info = Data.GetMonsterInfo(id)!;
        var node = Assets.Get<Template>("Prefab/MonsterObject/" + info.MonsterCharacter.TemplateName).Create();
        // Runs before any component is added, so a test can still alter the bare node, even by
        // adding its own CsMonster.
        change?.Invoke(node);
        node.Add<Agent>();
        node.Add<CapsuleCollider>();
        node.Add<SoundSource>();
        // Keeps a CsMonster that the template or the change has brought along, as a second one
        // would act on the same node.
        var monster = node.Find<CsMonster>() ?? node.Add<CsMonster>();
        // The instance id is derived from the monster's id, for example 7012 for id 12. Two
        // monsters with the same id in one test would therefore share it.
        monster.Init(
            info,
            7000 + id,
            type,
            info.MaxHp,
            info.MaxHp,
            100,
            100,
            at,
            0,
            at,
            90,
            owner,
            ownership,
            preyOf != null,
            preyOf ?? default,
            "",
            nationId,
            false
        );
        return monster;
    }

    /// <summary>
    /// The remaining hp is passed on as given; the damage is 10 regardless and is not subtracted
    /// from it.
    /// </summary>
    protected static PDHitResult Hit(int hp, int skill = 0, int id = 1, Guid hero = default) =>
        new() { attacker = new PDHeroAttacker { heroId = hero }, skillId = skill, hitId = id, hp = hp, damage = 10, hpDamage = 10 };
}

/// <summary>Records every call. Returns default values unless a test provides an answer.</summary>
public class FakeScene : DispatchProxy
{
    public List<(string Name, object?[] Arguments)> Calls { get; } = [];
    public Dictionary<string, Func<object?[], object?>> Answers { get; } = [];

    /// <summary>
    /// DispatchProxy returns an object that is both a FakeScene and an IIngameManagement, so a test
    /// can inspect the same object that the game calls.
    /// </summary>
    public static FakeScene Create() => (FakeScene)(object)DispatchProxy.Create<IIngameManagement, FakeScene>();

    /// <summary>The arguments of all calls of one method.</summary>
    public List<object?[]> Of(string name) => [.. Calls.Where(c => c.Name == name).Select(c => c.Arguments)];

    protected override object? Invoke(MethodInfo? method, object?[]? arguments)
    {
        // Recorded before the answer is worked out, so the call is listed even if the answer
        // throws.
        Calls.Add((method!.Name, arguments ?? []));
        // Answers go by name alone, so overloads share one. Without an answer, a method returning
        // bool gives false and one returning a class gives null. Void is a value type to
        // reflection but cannot be instantiated, hence its exclusion.
        return Answers.TryGetValue(method.Name, out var answer) ? answer(arguments ?? [])
            : method.ReturnType.IsValueType && method.ReturnType != typeof(void) ? Activator.CreateInstance(method.ReturnType) : null;
    }
}
