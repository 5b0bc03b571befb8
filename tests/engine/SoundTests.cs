using Sounds = Engine.Art.Sounds;

namespace Tests;

public class SoundTests() : ClientTest(new() { Sources = [new FolderSource(ContentFolder.Home)] })
{
    static float Loudest(ReadOnlySpan<float> heard)
    {
        var most = 0f;
        foreach (var s in heard) most = Math.Max(most, Math.Abs(s));
        return most;
    }

    /// <summary>The largest step between two samples that a calm tone of this kind does not have itself.</summary>
    static float Click(ReadOnlySpan<float> heard)
    {
        var most = 0f;
        for (var i = 1; i < heard.Length; i++) most = Math.Max(most, Math.Abs(heard[i] - heard[i - 1]));
        return most;
    }

    static Sound Tone(float seconds, string location = "tone", SoundKind kind = SoundKind.Effects) =>
        new(location, [.. Enumerable.Range(0, (int)(seconds * Mixer.Rate)).Select(i => MathF.Sin(i * 2 * MathF.PI * 200 / Mixer.Rate) * .5f)], kind);

    readonly Mixer _mixer = new();

    SoundSource Source()
    {
        Audio.Output = _mixer;
        return new Node("source").Add<SoundSource>();
    }

    /// <summary>Steps the app and hears what it plays meanwhile.</summary>
    float[] Hear(float seconds)
    {
        var heard = new List<float>();
        var part = new float[Mixer.Rate / 100];
        for (var i = 0; i < seconds * 100; i++)
        {
            App.Step(.01f);
            _mixer.Read(part);
            heard.AddRange(part);
        }
        return [.. heard];
    }

    [Fact]
    public void AClipPlaysOnceOrRound()
    {
        var source = Source();
        source.Clip = Tone(.5f);
        Assert.False(source.IsPlaying);
        source.Play();
        Assert.True(source.IsPlaying);
        Assert.Equal(.5f, Loudest(Hear(.3f)), .01f);
        Hear(.3f);
        Assert.False(source.IsPlaying);

        source.Loop = true;
        source.Play();
        Hear(3);
        Assert.True(source.IsPlaying);
        source.Loop = false;                    // to the end of this round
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
        Assert.InRange(Click(Hear(.1f)), 0, calm * 1.5f);
        source.Volume = 1;
        Assert.InRange(Click(Hear(.1f)), 0, calm * 1.5f);
        source.Stop();
        Assert.False(source.IsPlaying);
        Assert.InRange(Click(Hear(.2f)), 0, calm * 1.5f);
        Assert.Equal(0, Loudest(Hear(.1f)));
        source.Play();
        Hear(.1f);
        source.Node.DestroyNow();
        Assert.InRange(Click(Hear(.2f)), 0, calm * 1.5f);
        Assert.Equal(0, Loudest(Hear(.1f)));
    }

    [Fact]
    public void OneShotsOverlapAndNeverClip()
    {
        var source = Source();
        for (var i = 0; i < 20; i++) source.PlayOnce(Tone(1));
        Assert.InRange(Loudest(Hear(.5f)), .9f, 1);
        source.PlayOnce(null);
        Assert.True(source.IsPlaying);
    }

    [Fact]
    public void MusicFadesIntoTheNextAndHasItsOwnVolume()
    {
        Audio.Music = .5f;
        var source = Source();
        source.Loop = true;
        source.Change(Tone(2, "one", SoundKind.Music), 1);
        Assert.InRange(Loudest(Hear(.1f)), .01f, .05f);
        Hear(1);
        Assert.Equal(.25f, Loudest(Hear(.1f)), .01f);
        source.Change(Tone(2, "one", SoundKind.Music));         // plays already
        Assert.Equal(.25f, Loudest(Hear(.1f)), .01f);
        source.Change(Tone(2, "two", SoundKind.Music), 1);
        Hear(1.1f);
        Audio.Music = 0;
        Hear(.1f);
        Assert.Equal(0, Loudest(Hear(.1f)), .001f);
        source.PlayOnce(Tone(1));
        Assert.Equal(.5f, Loudest(Hear(.1f)), .01f);
    }

    [Theory]
    [InlineData("Sound/UI/SFX_ui_button_01", "click", SoundKind.Effects)]
    [InlineData("sound/ui/sfx_UI_BUTTON_02", "click", SoundKind.Effects)]
    [InlineData("Sound/UI/BGM_Intro_Main", "title", SoundKind.Music)]
    [InlineData("Sound/Hero/Sound_PC_04_Skill01_02", "bolt", SoundKind.Effects)]
    [InlineData("Sound/Object/SFX_NPCVoice_Nobody_1", null, SoundKind.Effects)]
    public void LocationsHaveTheirSounds(string location, string? sound, SoundKind kind)
    {
        var found = Assets.Get<Sound>(location);
        Assert.Equal((kind, Path.GetFileName(location)), (found.Kind, found.Name));
        Assert.Equal(sound is null ? 0 : App.Library.Sounds.Make(sound).Length / (float)Sounds.Rate, found.Length, .001f);
    }

    /// <summary>Loud enough beside the others, and without a click at its end.</summary>
    [Fact]
    public void EverySoundIsFitToBeHeard()
    {
        foreach (var name in App.Library.Sounds.Names)
        {
            var samples = App.Library.Sounds.Make(name);
            // The loudest tenth of a second counts, as it does for the ear.
            var power = samples.Chunk(Mixer.Rate / 10).Max(part => MathF.Sqrt(part.Sum(s => s * s) / (Mixer.Rate / 10)));
            Assert.True(Loudest(samples) <= .95f && power is > .04f and < .45f, $"{name}: peak {Loudest(samples):0.00}, power {power:0.000}");
            Assert.True(Math.Abs(samples[^1] - samples[0]) < .06f, $"{name} ends with a click");
        }
    }
}
