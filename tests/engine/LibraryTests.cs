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
        var (camp, home) = (Visit(library, "camp"), library.Place("home"));

        for (var i = 0; i < Library.KeptPlaces; i++) library.EnterPlace();
        GC.Collect();
        Assert.All(camp, left => Assert.True(left.IsAlive));

        library.EnterPlace();
        GC.Collect();
        Assert.All(camp, left => Assert.False(left.IsAlive));
        Assert.Same(home, library.Place("home"));
        Assert.Single(library.Place("camp").Things);
    }

    [Fact]
    public void A_place_that_is_like_itself_is_a_fault()
    {
        var library = new Library([new TextSource { ["places/home.place"] = "like camp", ["places/camp.place"] = "like home" }]);
        Assert.Contains("in a circle", Assert.Throws<FormatException>(() => library.Place("home")).Message);
    }

    // In a method of its own, so that no variable of the test still refers to them.
    [MethodImpl(MethodImplOptions.NoInlining)]
    static WeakReference[] Visit(Library library, string place) => [new(library.Place(place)), new(library.Model("tent"))];
}
