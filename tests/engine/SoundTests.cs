/*
 * Plays sounds in a stepped app and checks what comes out, in two ways. In the first, Source makes
 * a new Mixer the output, Hear steps the app while reading samples from it, and Loudest, Click or
 * Low reduces those samples to one number. In the second, Ears takes the place of the mixer and
 * records the voices that start, so a test can compare recipes instead of samples. Audio.Output is
 * shared by the sources, and Source sets it, so a test that wants Ears must assign them after
 * calling Source. A few tests render or check scores directly, without playing them.
 */
using Sounds = Engine.Art.Sounds;

namespace Tests;

public class SoundTests() : ClientTest(new() { Sources = [new FolderSource(ContentFolder.Home)] })
{
    // The peak regardless of sign; without samples it is 0, which the tests also read as silence.
    static float Loudest(ReadOnlySpan<float> heard)
    {
        var most = 0f;
        foreach (var s in heard) most = Math.Max(most, Math.Abs(s));
        return most;
    }

    /// <summary>The largest difference between neighbouring samples; a click makes it larger than in a calm tone.</summary>
    static float Click(ReadOnlySpan<float> heard)
    {
        var most = 0f;
        for (var i = 1; i < heard.Length; i++) most = Math.Max(most, Math.Abs(heard[i] - heard[i - 1]));
        return most;
    }

    /// <summary>The amount of sound below 150 Hz, where drums are.</summary>
    static float Low(float[] heard)
    {
        // The follower moves 3% of the way to each sample, so fast swings cancel out before they
        // reach the sum while slow ones pass. The division needs at least one sample, or the
        // result isn't a number.
        var (low, sum) = (0f, 0f);
        foreach (var s in heard) sum += MathF.Abs(low += (s - low) * .03f);
        return sum / heard.Length;
    }

    // A sine of 200 Hz with a peak of .5. The tests that expect .5, or a share of it, depend on
    // that height.
    static Sound Tone(float seconds, string location = "tone", SoundKind kind = SoundKind.Effects) =>
        new(
            location,
            [.. Enumerable.Range(0, (int)(seconds * Mixer.Rate)).Select(i => MathF.Sin(i * 2 * MathF.PI * 200 / Mixer.Rate) * .5f)],
            kind
        );

    readonly Mixer _mixer = new();

    // Routes the sound to this test's mixer as well as making the node, so a call replaces an
    // output that was set before.
    SoundSource Source()
    {
        Audio.Output = _mixer;
        return new Node("source").Add<SoundSource>();
    }

    /// <summary>Steps the app and returns what it plays meanwhile.</summary>
    float[] Hear(float seconds)
    {
        var heard = new List<float>();
        // Holds a hundredth of a second for two ears, matching the .01 seconds of each step, so
        // app time and sound time advance together.
        var part = new float[Mixer.Rate / 100 * 2];
        for (var i = 0; i < seconds * 100; i++)
        {
            App.Step(.01f);
            _mixer.Read(part);
            heard.AddRange(part.Where((_, at) => at % 2 == 0)); // the left ear
        }
        return [.. heard];
    }

    [Fact]
    public void AClipPlaysOnceOrLoops()
    {
        var source = Source();
        source.Clip = Tone(.5f);
        Assert.False(source.IsPlaying);
        source.Play();
        Assert.True(source.IsPlaying);
        Assert.Equal(.5f, Loudest(Hear(.3f)), .01f);
        // Together with the .3 seconds before, this passes the clip's length of .5.
        Hear(.3f);
        Assert.False(source.IsPlaying);

        source.Loop = true;
        source.Play();
        Hear(3);
        Assert.True(source.IsPlaying);
        source.Loop = false; // plays to the end of this round
        // Whatever point of the round the loop has reached, at most .5 seconds of it are left.
        Hear(.6f);
        Assert.False(source.IsPlaying);
        Assert.Equal(0, Loudest(Hear(.1f)));
    }

    [Fact]
    public void NothingClicks()
    {
        var source = Source();
        source.Clip = Tone(9);
        source.Play();
        var calm = Click(Hear(.1f));
        source.Volume = .2f;
        // A sudden change at the top of the wave would drop a sample from .5 to .1. The volume has
        // to glide for the steps to stay near those of the calm tone.
        Assert.InRange(Click(Hear(.1f)), 0, calm * 1.5f);
        source.Volume = 1;
        Assert.InRange(Click(Hear(.1f)), 0, calm * 1.5f);
        source.Stop();
        // The source counts as stopped at once, though its sound may take up to .2 seconds more to
        // fade out.
        Assert.False(source.IsPlaying);
        Assert.InRange(Click(Hear(.2f)), 0, calm * 1.5f);
        Assert.Equal(0, Loudest(Hear(.1f)));
        source.Play();
        Hear(.1f);
        source.Node.DestroyNow();
        // The fade has to finish even though the node and its source are already gone.
        Assert.InRange(Click(Hear(.2f)), 0, calm * 1.5f);
        Assert.Equal(0, Loudest(Hear(.1f)));
    }

    [Fact]
    public void OneShotsOverlapAndNeverClip()
    {
        var source = Source();
        for (var i = 0; i < 20; i++) source.PlayOnce(Tone(1));
        // Twenty equal tones in step would add up to a peak of 10. The output must be held at 1 or
        // below, yet stay loud.
        Assert.InRange(Loudest(Hear(.5f)), .9f, 1);
        source.PlayOnce(null);
        // Playing null neither throws nor stops the tones, which have half a second left.
        Assert.True(source.IsPlaying);
    }

    /// <summary>What isn't a number would stay in the echo.</summary>
    [Fact]
    public void ABrokenSoundSilencesNoOther()
    {
        var source = Source();
        source.PlayOnce(new Sound("broken", [0, float.NaN, 0]));
        Hear(.1f);
        source.PlayOnce(Tone(1));
        Assert.Equal(.5f, Loudest(Hear(.3f)), .01f);
    }

    /// <summary>The last speaker has been unplugged, and nobody reads the samples any more.</summary>
    [Fact]
    public void SoundsThatNobodyHearsAreForgotten()
    {
        var source = Source();
        var played = Enumerable.Range(0, 300).Select(_ => PlayOne(source)).ToArray();
        GC.Collect();
        // With .1 seconds stepped after each, the first hundred are at least 20 seconds old here.
        // The later ones aren't checked, as they may still be held.
        Assert.DoesNotContain(played[..100], sound => sound.IsAlive);
    }

    // A method of its own, so that no local variable of the test keeps the tone alive; the weak
    // reference doesn't either.
    WeakReference PlayOne(SoundSource source)
    {
        var tone = Tone(.01f);
        source.PlayOnce(tone);
        App.Step(.1f);
        return new(tone);
    }

    [Fact]
    public void EffectsCanBeSwitchedOffWithoutTheMusic()
    {
        Audio.Effects = 0;
        var source = Source();
        source.Clip = Tone(5, kind: SoundKind.Music);
        source.Play();
        source.PlayOnce(Tone(5));
        Hear(.1f);
        // The music tone peaks at .5 and is expected at .3, a level of .6. An audible effect would
        // push the peak beyond the tolerance.
        Assert.Equal(.3f, Loudest(Hear(.1f)), .01f);
    }

    [Theory]
    [InlineData("Sound/UI/SFX_ui_button_01", "click", SoundKind.Effects)]
    [InlineData("sound/ui/sfx_UI_BUTTON_02", "click", SoundKind.Effects)]
    [InlineData("Sound/Hero/Sound_PC_04_Skill01_02", "bolt", SoundKind.Effects)]
    public void LocationsHaveTheirSounds(string location, string sound, SoundKind kind)
    {
        var found = Assets.Get<Sound>(location);
        // The name keeps the spelling of the requested location, even where its case differs.
        Assert.Equal((kind, Path.GetFileName(location)), (found.Kind, found.Name));
        Assert.Equal(App.Library.Sounds.Render(sound).Left.Length / (float)Sounds.Rate, found.Length, .001f);
    }

    /// <summary>While it plays, on the thread of the sound device, nobody could report a fault.</summary>
    [Theory]
    [InlineData("harp 1 when=nigth", "nigth")]
    [InlineData("harb 1", "harb")]
    [InlineData("harp h3", "h3")]
    public void AScoreIsCheckedBeforeItPlays(string row, string fault)
    {
        // Reading and constructing stand outside the Throws, so they must accept the faulty row.
        // At has to report it and name the wrong word.
        var sounds = new Sounds(Engine.Art.Statement.Read("music.txt", $"tune Song\n  chords A: C\n  {row}"));
        Assert.Contains(fault, Assert.Throws<FormatException>(() => sounds.At("Song")).Message);
    }

    [Fact]
    public void ANoteMayBeHigherThanAnyString()
    {
        var sounds = new Sounds(Engine.Art.Statement.Read("music.txt", "tune Song\n  chords A: C\n  harp 9 low=g8"));
        Assert.InRange(Loudest(sounds.Render("Song").Left), .001f, 1);
    }

    public sealed class Ears : ISoundOutput
    {
        public readonly List<Voice> Voices = [];
        /// <summary>
        /// Evaluated anew at each use, so it follows later additions and a Clear. Music is left
        /// out.
        /// </summary>
        public IEnumerable<string> Heard => Voices.Where(v => v.Sound.Kind != SoundKind.Music).Select(v => v.Sound.Recipe);
        public void Start(Voice voice) => Voices.Add(voice);
    }

    [Fact]
    public void SoundsAreNotRepeatedOneAfterAnother()
    {
        var (ears, source) = (new Ears(), Source());
        // Must come after Source, which has just set the mixer as output.
        Audio.Output = ears;
        for (var i = 0; i < 30; i++) source.PlayOnce(Assets.Get<Sound>("Sound/Object/elder"));
        Assert.Equal(3, ears.Heard.Distinct().Count());
        Assert.DoesNotContain(ears.Heard.Zip(ears.Heard.Skip(1)), pair => pair.First == pair.Second);
        for (var i = 0; i < 40; i++, App.Step(.1f)) source.PlayOnce(Assets.Get<Sound>("Sound/Monster/Screech"));
        // Forty calls, .1 seconds apart, span 4 seconds, and nearly all of them must be held back.
        Assert.InRange(ears.Heard.Count(sound => sound == "screech"), 2, 3); // a flock
        source.Volume = .1f;
        var near = new Node("near").Add<SoundSource>();
        ears.Voices.Clear();
        source.PlayOnce(Assets.Get<Sound>("Sound/Monster/Snarl"));
        near.PlayOnce(Assets.Get<Sound>("Sound/Monster/Snarl"));
        near.PlayOnce(Assets.Get<Sound>("Sound/Monster/Snarl"));
        // Three calls leave two voices: one is held back, but the quiet first call doesn't hold
        // back both that follow.
        Assert.Equal(["snarl", "snarl"], ears.Heard); // the distant one silences nobody
    }

    [Fact]
    public void FootstepsDependOnTheGroundAndBlowsOnTheTarget()
    {
        var (ears, source, land) = (new Ears(), Source(), new Node("land").Add<Landscape>());
        land.Location = "places/village";
        _ = land.Place;
        Audio.Output = ears;
        App.Step(.3f);
        // Drops what began during the step, so that the list below holds just the six sounds
        // played here.
        ears.Voices.Clear();
        foreach (var at in (Vector3[])[new(-14, 1, 2), new(0, 1, 3), new(0, .2f, -36), new(8, -1, -37)])
        {
            source.Node.Position = at;
            source.PlayOnce(Assets.Get<Sound>("Sound/Hero/Sound_PC_01_Run_Left"));
        }
        var figure = source.Node.Add<Figure>();
        foreach (var model in (string[])["golem", "boar"])
        {
            figure.Location = "models/" + model;
            source.PlayOnce(Assets.Get<Sound>("Sound/Object/SFX_Mon_Hit_Public"));
        }
        // Four places give four grounds, in order. The golem has a body sound of its own, while
        // the boar gets the general one.
        Assert.Equal(["step-grass", "step-sand", "step-wood", "step-water", "body-golem", "body-any"], ears.Heard);
    }

    [Fact]
    public void BlowsStartTheMusicOfAFight()
    {
        var source = Source();
        source.Loop = true;
        source.Clip = Assets.Get<Sound>("village");
        source.Play();
        var peace = Low(Hear(5));
        var sword = Assets.Get<Sound>("Sound/Hero/Sound_PC_01_HIT");
        for (var i = 0; i < 8; i++) source.PlayOnce(sword, 0);
        Assert.InRange(Low(Hear(5)) / peace, 1.5f, 9);
        // Gives the music of the fight time to end, so the second round of blows starts from
        // peace.
        Hear(15);
        source.Volume = .1f; // a stranger's sword
        for (var i = 0; i < 8; i++) source.PlayOnce(sword, 0);
        // The music comes from this same source, so it must be back at full volume to be compared
        // with the first measurement.
        source.Volume = 1;
        Assert.InRange(Low(Hear(5)), peace * .5f, peace * 1.5f);
    }

    [Fact]
    public void ABrookIsHeardNearItsWater()
    {
        var (ears, land, camera) = (new Ears(), new Node("land").Add<Landscape>(), new Node("camera").Add<Camera>());
        Audio.Output = ears;
        land.Location = "places/village";
        _ = land.Place;
        float Brook(Vector3 at)
        {
            camera.Focus = at;
            for (var i = 0; i < 20; i++) App.Step(.3f);
            // Ears never removes a voice by itself, so those that are over have to be skipped or
            // they would count again.
            return ears.Voices.Where(v => v.Sound.Name == "brook" && !v.IsOver).Sum(v => v.Loudness);
        }
        // The three places are at the water, 18 units away and 62 units away, where nothing may be
        // left.
        Assert.InRange(Brook(new(0, 1, -36)), .2f, 1);
        Assert.InRange(Brook(new(0, 1, -18)), .02f, .2f);
        Assert.Equal(0, Brook(new(8, 1, 26)));
    }

    /// <summary>Every sound is as loud as the others, and doesn't end with a click.</summary>
    [Fact]
    public void EverySoundHasTheRightLoudnessAndNoClick()
    {
        foreach (var name in App.Library.Sounds.Names)
        {
            var samples = App.Library.Sounds.Render(name, rounds: .2f).Left;
            Assert.True(
                Loudest(samples) <= .95f && Sounds.Loudness(samples) is > .025f and < .25f,
                $"{name}: peak {Loudest(samples):0.00}, loudness {Sounds.Loudness(samples):0.000}"
            );
            // A loop may end at any level if it begins at the same one.
            var ends = Math.Abs(samples[^1]) < .01f || Math.Abs(samples[^1] - samples[0]) <= Click(samples);
            // A loop passes if the jump from its last sample to its first is no larger than a step
            // it already contains. Music is exempt from this check, not from the loudness check.
            Assert.True(ends || Assets.Get<Sound>(name).Kind == SoundKind.Music, $"{name} ends with a click");
        }
    }
}
