using Mrvn;
using Tests.Ingame;

namespace Tests.Monkey;

// Where there is a way, the hero gets there.
public sealed partial class MonkeyTests
{
    static readonly Vector3[] s_aside = [default, new(.2f, 0, 0), new(-.2f, 0, 0), new(0, 0, .2f), new(0, 0, -.2f)];

    readonly List<Vector3> _known = [], _anew = [];

    /// <summary>Where a hero has given up although there was a way. A gate may have opened at that moment, so he tries again.</summary>
    readonly Dictionary<Guid, Vector3> _gaveUp = [];

    /// <summary>Clicks somewhere on the ground, up to thirty metres away.</summary>
    void WalkAway()
    {
        if (CsGameData.Instance.MyHeroTransform?.Find<CsMyPlayer>() is not { } hero) return; // on the way into a dungeon
        var to = hero.Node.Position + 60 * new Vector3(_luck.NextSingle() - .5f, 0, _luck.NextSingle() - .5f);
        if (!Navigation.Nearest(to, 9, out to)) return;
        Did($"walks to {to.X:0},{to.Z:0}");
        hero.MoveByTouch(to, .3f, false);
    }

    void FollowWay(SceneClient client)
    {
        bool gaveUp;
        lock (client.Log) gaveUp = client.Log.Exists(line => line.Text.StartsWith("-----"));
        client.Do(() =>
        {
            if (CsGameData.Instance.MyHeroTransform is not { } node || node == null || node.Find<CsMyPlayer>() is not { } hero) return;
            if (node.Find<Agent>() is not { OnMesh: true } agent) return;
            if (gaveUp && agent.CalculatePath(hero.MovePos, _known) == PathStatus.Complete && Length(_known) > hero.MoveStopRange + 1)
            {
                if (_gaveUp.Remove(client.HeroId, out var before) && Vector3.Distance(node.Position, before) < .1f)
                    Fault("gives up", $"The hero gives up at {node.Position}, {Length(_known)} m before {hero.MovePos}\n  {State()}");
                else
                {
                    _gaveUp[client.HeroId] = node.Position;
                    hero.MoveByTouch(hero.MovePos, hero.MoveStopRange, false);
                }
            }

            // An agent that is wrong about where it is believes that it has to go a long way around. Right at a ledge, a step aside decides
            // on which side the way begins.
            var foot = node.Position - new Vector3(0, agent.BaseOffset, 0);
            var to = foot + 12 * new Vector3(_luck.NextSingle() - .5f, 0, _luck.NextSingle() - .5f);
            var status = agent.CalculatePath(to, _known);
            if (!Array.Exists(s_aside, step => IsAsLong(foot + step)))
                Fault("way around", $"From {foot} to {to}, the hero goes {Length(_known)} m instead of {Length(_anew)}\n  {State()}");

            bool IsAsLong(Vector3 from) =>
                Navigation.Path(from, to, _anew) == status && MathF.Abs(Length(_known) - Length(_anew)) <= 1;
        });

        static float Length(List<Vector3> corners) => corners.Zip(corners.Skip(1), Vector3.Distance).Sum();
    }
}
