using Engine.Window;
using Mrvn;
using SampleWorld;

namespace Tests.Ingame;

/// <summary>
/// What a blow does to a monster is seen when the weapon, the fist or the arrow strikes it, and not when the server has decided it: its
/// bar, the plate above it and what the blow has put on it.
/// </summary>
public sealed class SeenBlowTests : Meadow
{
    /// <summary>Seconds that no player notices.</summary>
    const float Forgiven = .2f;

    public SeenBlowTests() => Burst = 1;

    [Theory]
    [InlineData(Ids.Job.Warden, 1.6f), InlineData(Ids.Job.Blade, 1.6f), InlineData(Ids.Job.Archer, 11), InlineData(Ids.Job.Witch, 9)]
    public void A_heros_blows_are_seen_when_they_strike(int job, float distance)
    {
        EnterMeadow(quest: 1, job);
        Check(distance, Key.Space, Key.Digit1, Key.Digit2, Key.Digit3, Key.Digit4);
    }

    [Fact]
    public void The_blows_of_a_monsters_body_are_seen_when_they_strike()
    {
        EnterMeadow(quest: 5);
        Bring("is a monster");
        Check(1.6f, Key.Space);
    }

    void Check(float distance, params Key[] keys)
    {
        Me.Do(() => Node.Lasting("EffectPool").Add<CsEffectPoolManager>().Init());
        Steps(60);
        Me.Do(() => CsIngameData.Instance.Effect = (int)EnOptionEffect.All);
        var faults = string.Join('\n', keys.SelectMany(key => FaultsOf(key, distance).Select(fault => $"{key}: {fault}")));
        Assert.True(faults == "", faults);
    }

    IEnumerable<string> FaultsOf(Key key, float distance)
    {
        Put(Slime - new Vector3(0, 0, distance));
        Me.Do(() => CsIngameData.Instance.InGameCamera!.ResetCamera()); // the player looks at the slime
        Steps(60);
        var foe = Ask(() => CsGameData.Instance.ListMonsterObjectInfo.OfType<CsMonster>().Single());
        var seen = new Dictionary<string, List<float>> { ["strikes"] = [], ["bar"] = [], ["plate"] = [], ["state"] = [] };
        var before = Look();
        Hit(key);
        for (var frame = 0; frame < 60; frame++)
        {
            Steps(1);
            var now = Look();
            foreach (var (what, value) in now)
                if (what is "strikes" or "state" ? value > before[what] : value < before[what])
                    seen[what].Add(frame * Frame);
            before = now;
        }
        var strikes = seen["strikes"];
        var when = string.Join(" and ", strikes.Select(strike => $"{strike:0.00}"));
        if (strikes.Count == 0 || seen["bar"].Count < strikes.Count)
            yield return $"strikes at {when} s, but hurts {seen["bar"].Count} times";
        foreach (var (what, times) in seen)
            foreach (var time in times.Take(strikes.Count)) // a burn goes on hurting
                if (strikes.TrueForAll(strike => MathF.Abs(time - strike) > Forgiven))
                    yield return $"{what} at {time:0.00} s, but it strikes at {when} s";

        Dictionary<string, float> Look() => Ask(() => new Dictionary<string, float>
        {
            ["strikes"] = StrikesSoFar(),
            ["bar"] = foe.Hp,
            ["plate"] = Scenes.FindNode($"PanelHUD/Monster/{foe.InstanceId}/SliderMonsterHp")?.Get<Slider>().Value ?? foe.Hp,
            ["state"] = foe.Node.Children.Count(child => int.TryParse(child.Name, out _)),
        });
    }

    /// <summary>How many blows of the current movement have struck. An arrow only does so when it gets there.</summary>
    int StrikesSoFar()
    {
        var animator = (Player.Form ?? Player).Node.Get<Animator>();
        if (animator.State?.Key is null or 0 || animator.Clip is not { } clip)
            return 0;
        var isFlying = Scenes.GetNode("EffectPool").FindAll<Effect>(hidden: false).Exists(effect => effect.Name == "Deva_Attack_01");
        var shot = clip.Events.FirstOrDefault(call => call.Method.EndsWith("_Arrow")).Time;
        var now = animator.Played * clip.Length;
        return isFlying ? 0 : clip.Events.Count(call => call.Method == "OnAnimApplyDamage" && Math.Max(call.Time, shot) <= now);
    }
}
