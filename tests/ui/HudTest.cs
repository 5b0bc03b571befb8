using ClientCommon;
using Mrvn;
using Mrvn.Net;
using Mrvn.Tests;

namespace Tests.Views;

/// <summary>The panels of the main screen, with a server that listens and sends whatever a test wants.</summary>
public abstract class HudTest : UiTest
{
    private protected readonly ScriptedPeer _peer;

    /// <summary>The commands sent since the last call, except the automatic ones for titles.</summary>
    private protected List<ClientCommandName> Sent() =>
        [
            .. _peer
                .Take()
                .OfType<ClientCommon.Wire.C2S_MrvnCommand>()
                .Where(sent => sent.operationCode != 1)
                .Select(sent => (ClientCommandName)sent.commandName)
                .Where(name => name != ClientCommandName.AccomplishmentRewardReceive),
        ];

    protected HudTest()
    {
        _peer = App.Do(() => new ScriptedPeer());
        App.Do(() =>
        {
            CsMrvnSession.Instance.Init("127.0.0.1:5000", "ProxyServer", 8192, 400);
            _peer.Greet();
            CsGameConfig.Instance.ScaleFactor = 1;
            Hero.RankNo = 2;
        });
        Steps(2);
        App.Do(CsCommandEventManager.Instance.Initialize); // the hero is already logged in, so no login answer is pending
        Errors.Clear();
        _peer.Take();
    }

    private protected static CsGameEventToUI ToUI => CsGameEventToUI.Instance;
    private protected static CsGameEventToIngame ToIngame => CsGameEventToIngame.Instance;
    private protected static CsGameData Data => CsGameData.Instance;
    private protected static CsGameConfig Config => CsGameConfig.Instance;

    /// <summary>A panel of any canvas, visible or not.</summary>
    protected static Node Panel(string path) => Scenes.GetNode("MainUI").Get(path);

    /// <summary>The text of a label, or "-" if it is hidden.</summary>
    protected static string Read(Node panel, string label) =>
        panel.Get<Label>(label) is var found && found.Node.ActiveInTree ? found.Text : "-";

    protected static CsMonsterInfo Wild => Data.MonsterInfoList.First(monster => !monster.TamingEnabled);

    protected void Hit(long monster, int hp)
    {
        _peer.Tell(
            ServerEventName.MonsterHit,
            Body.SerializeRaw(
                new SEBMonsterHitEventBody
                {
                    monsterInstanceId = monster,
                    hitResult = new() { attacker = new PDHeroAttacker(), hp = hp },
                }
            )
        );
        Steps(1);
    }

    /// <summary>Answers a question, and waits until it no longer matters that this server leaves other commands unanswered.</summary>
    protected void AnswerYes()
    {
        Tap(Panel("Canvas3/PanelModal/CommonModal/Buttons/Button1"));
        Until(seconds: 11);
    }

    /// <summary>Joins a list into one text, for comparing it together with other values.</summary>
    protected static string List<T>(IEnumerable<T> things) => string.Join(",", things);

    /// <summary>A setting the player chose in an earlier session.</summary>
    protected void Choose(EnPlayerPrefsKey key, int value) => App.Do(() =>
    {
        CsConfiguration.Instance.SetPlayerPrefsKey(key, value);
        Hub.OnEventCommonModalClose(); // changing a setting opens a message
    });

    protected void Until(float seconds) => Steps((int)MathF.Round(seconds * 10));

    private protected sealed class Target(long id, CsMonsterInfo info, int hp, int maxHp) : IMonsterObjectInfo
    {
        public int Hp = hp;
        public long GetInstanceId() => id;
        public CsMonsterInfo GetMonsterInfo() => info;
        public Node GetTransform() => throw new InvalidOperationException();
        public int GetMaxHp() => maxHp;
        public int GetHp() => Hp;
        public int GetMaxMentalStrength() => 50;
        public int GetMentalStrength() => 20;
    }
}
