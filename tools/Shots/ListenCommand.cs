/*
 * Plays a place through a Mixer instead of the loudspeakers and writes what it yields to a WAV
 * file. Run sets the mixer as output, has Scene build the land, air, camera and sound source, then
 * advances the app in steps of 1/50 second and reads the matching stretch of sound after each.
 */
using Engine.Art;

namespace Shots;

/// <summary>Records a minute at a spot of a place: its music, its surroundings, and somebody's actions.</summary>
sealed class ListenCommand : ICommand
{
    const int Steps = 50;

    public string Name => "listen";
    public string Help =>
        "PLACE [--at x,z] [--hour 11] [--seconds 60] [--music NAME|none] [--does SOUND,SOUND]  records what is heard there; the sounds of --does are played once a second";

    public bool Run(Arguments given)
    {
        if (given.Words is not [var place]) return false;
        using var app = new App(
            new() { Sources = [new FolderSource(ContentFolder.Home)], Log = line => Console.Error.WriteLine(line.Text) }
        );
        using var stay = app.Enter();
        var mixer = new Mixer();
        Audio.Output = mixer;
        var source = Scene(place, given);
        var does = (given["does"] ?? "").Split(',', StringSplitOptions.RemoveEmptyEntries);
        // Left and right samples alternate, hence twice the rate for each second.
        var heard = new float[(int)(given.Number("seconds", 60) * Mixer.Rate) * 2];
        // Dividing before doubling keeps the part even, so that no step splits a left and right
        // pair.
        var part = Mixer.Rate / Steps * 2;
        // A rest shorter than a step is not filled and stays silent at the end.
        for (var i = 0; (i + 1) * part <= heard.Length; i++)
        {
            // Step 0, 50, 100 and so on begin a second. With two sounds, seconds 0 and 2 play the
            // first and second 1 the other.
            if (does.Length > 0 && i % Steps == 0) source.PlayOnce(Assets.Get<Sound>(does[i / Steps % does.Length]));
            app.Step(1f / Steps);
            // The steps don't run in real time, so sounds that are computed for the first time need a pause.
            if (i % 10 == 0) Thread.Sleep(i < Steps ? 50 : 2);
            mixer.Read(heard.AsSpan(i * part, part));
        }
        var (left, right) = (heard.Where((_, i) => i % 2 == 0).ToArray(), heard.Where((_, i) => i % 2 == 1).ToArray());
        File.WriteAllBytes(Path.ChangeExtension(given.File("listen-" + place), ".wav"), Sounds.Wav(left, right));
        return true;
    }

    static SoundSource Scene(string place, Arguments given)
    {
        var at = (given["at"] ?? "0,0").Split(',').Select(Rect.Number).ToArray();
        var land = new Node("Map").Add<Landscape>();
        land.Location = "places/" + place;
        // The place can only be asked for once Location is set; null here means that the name is
        // unknown.
        var ground = land.Place ?? throw new FormatException($"there is no place '{place}'; they are in content/places");
        var spot = ground.On(at[0], at[1], 1);
        land.Node.Add<Air>().Hour = given.Number("hour", Air.Noon);
        var camera = new Node("Camera").Add<Camera>();
        (camera.Node.Position, camera.Focus) = (spot + new Vector3(0, 6, -12), spot);
        var source = land.Node.Add<SoundSource>();
        source.Loop = true;
        // Without --music the clip has the name of the place; with "none" the source is started
        // without a clip.
        if (given["music"] is not "none") source.Clip = Assets.Get<Sound>(given["music"] ?? place);
        source.Play();
        return source;
    }
}
