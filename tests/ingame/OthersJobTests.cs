/*
 * Checks what is seen when heroes of other players use skills and play animations. Other in the
 * base class supplies the hero, and Run lets time pass. One test casts the attacks in s_attacks
 * for the jobs from Warden to Witch and compares the effect names gathered by Effects; another
 * plays the clips of their models while listening to the log. The third sets the effect option and
 * asks CsEffectHero whose effects may be shown.
 */
using Engine.Art;
using Mrvn;
using SampleWorld;
using static Mrvn.CsHero;

namespace Tests.Ingame;

public class OthersJobTests : OthersTest
{
    /// <summary>
    /// Skill 1 is a chain of three casts, numbered from 1; the other skills are cast with chain 0.
    /// </summary>
    static readonly (int Number, int Chain)[] s_attacks = [(1, 1), (1, 2), (1, 3), (2, 0), (3, 0), (4, 0), (5, 0)];

    /// <summary>The names of all effects shown by one attack.</summary>
    List<string> Effects(CsOtherPlayer hero, int number, int chain)
    {
        var seen = new HashSet<string>();
        Cast(hero, number, chain);
        // Names are gathered over 100 frames of 0.01 seconds, because a single look at the end
        // would miss an effect that is gone by then.
        for (var frame = 0; frame < 100; frame++)
        {
            Run(.01f);
            seen.UnionWith(
                Scenes
                    .FindNode("EffectPool")!
                    .FindAll<Effect>(hidden: false)
                    .Concat(hero.Node.FindAll<Effect>(hidden: false))
                    .Select(e => e.Name)
            );
        }
        Run(10);
        // Sorting gives two attacks with the same effects the same text, in whatever order these
        // appeared.
        return [.. seen.Where(name => name.Contains('_')).Order()];
    }

    [Fact]
    public void Every_attack_of_every_job_has_a_look_of_its_own()
    {
        Effects();
        var looks = new List<string>();
        for (var job = Ids.Job.Warden; job <= Ids.Job.Witch; job++)
        {
            var hero = Other(job);
            Run(4);
            looks.AddRange(s_attacks.Select(attack => string.Join(' ', Effects(hero, attack.Number, attack.Chain))));
            hero.Node.DestroyNow();
        }
        // An attack without effects would yield an empty text. Seven attacks for each of four jobs
        // make 28 looks, and one shared pair leaves 27.
        Assert.DoesNotContain("", looks);
        Assert.Equal(27, looks.Distinct().Count()); // an archer's first two shots use the same arrow
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(EnOptionEffect.No, false, false)]
    [InlineData(EnOptionEffect.My, true, false)]
    [InlineData(EnOptionEffect.All, true, true)]
    public void The_players_options_decide_whose_skill_effects_are_shown(EnOptionEffect option, bool mine, bool others)
    {
        CsIngameData.Instance.Effect = (int)option;
        Assert.Equal((mine, others), (CsEffectHero.IsEffectable(true), CsEffectHero.IsEffectable(false)));
    }

    /// <summary>Clips may only name events that the hero handles, and effects that exist.</summary>
    [Fact]
    public void Clips_refer_only_to_existing_events_and_effects()
    {
        var told = new List<string>();
        App.Logged += line =>
        {
            if (line.Text.Contains("nothing handles") || line.Text.Contains("there is no effect"))
                told.Add(line.Text);
        };
        Effects();
        for (var job = Ids.Job.Warden; job <= Ids.Job.Witch; job++)
        {
            var hero = Other(job);
            Run(.1f);
            var animator = hero.Node.Get<Animator>();
            foreach (var clip in hero.Node.Get<Figure>().Model!.Clips.All)
            {
                animator.Play(clip.Name, 0);
                // The extra tenth of a second carries the clip past its end, so that events on its
                // last frame are reached too.
                Run(clip.Length + .1f);
            }
        }
        Assert.Empty(told);
        Assert.Empty(Errors);
    }
}
