/*
 * Checks how long loaded assets are kept and when they are read again. The library tests feed
 * small text sources to a Library and use weak references to see what it still holds, which works
 * only if a garbage collection comes first. The last test changes a package in the middle of a
 * read.
 */
using System.Runtime.CompilerServices;
using Engine.Art;

namespace Engine.Tests;

public class LibraryTests
{
    [Fact]
    public void Places_and_their_things_are_released_after_the_player_has_left_them_unless_they_are_in_use()
    {
        var library = new Library([
            new TextSource
            {
                ["places/camp.place"] = "place size=20\nput tent 0,0",
                ["places/home.place"] = "place size=20",
                ["models/tent.model"] = "size block=1",
            },
        ]);
        // Camp is held only by weak references, home by an ordinary variable, so home counts as in
        // use throughout.
        var (camp, home) = (Visit(library, "camp"), library.Place("home"));

        for (var i = 0; i < Library.KeptPlaces; i++) library.EnterPlace();
        GC.Collect();
        Assert.All(camp, left => Assert.True(left.IsAlive));

        // One entry more than KeptPlaces is what lets go of camp and its tent.
        library.EnterPlace();
        GC.Collect();
        Assert.All(camp, left => Assert.False(left.IsAlive));
        Assert.Same(home, library.Place("home"));
        // Camp is read from its source again, complete with its one tent.
        Assert.Single(library.Place("camp").Things);
    }

    [Fact]
    public void A_place_that_is_like_itself_is_a_fault()
    {
        var library = new Library([new TextSource { ["places/home.place"] = "like camp", ["places/camp.place"] = "like home" }]);
        Assert.Contains("in a circle", Assert.Throws<FormatException>(() => library.Place("home")).Message);
    }

    sealed class Draft(Action whileReading) : IAssetSource
    {
        int _reads;

        public AssetFile? Find(string file) => file == "Note.txt" ? new("Note", file, Open) : null;

        MemoryStream Open()
        {
            // Only the first read triggers the update, and it still returns the old text, as a
            // read that began earlier would.
            if (_reads++ > 0) return new("new"u8.ToArray());
            whileReading();
            return new("old"u8.ToArray());
        }
    }

    [Fact]
    public void What_was_read_while_a_package_changed_is_not_kept()
    {
        using var app = new App(new() { Sources = [new Draft(Update)] });
        // The first caller gets what it read, but that is not cached: the second call reads again
        // and finds the new text.
        Assert.Equal(["old", "new", "new"], app.Do(() => Enumerable.Range(0, 3).Select(_ => Assets.Get<string>("Note")).ToArray()));

        static void Update()
        {
            var update = Package.Get("content").UpdateManifest("content");
            SpinWait.SpinUntil(() => update.IsDone);
        }
    }

    // In a method of its own, so that no variable of the test still refers to them.
    [MethodImpl(MethodImplOptions.NoInlining)]
    static WeakReference[] Visit(Library library, string place) => [new(library.Place(place)), new(library.Model("tent"))];
}
