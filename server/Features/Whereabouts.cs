using System.Runtime.InteropServices;
using ClientCommon;

namespace Server;

/// <summary>
/// Notes every few seconds where the heroes are, so that a crash costs them only their last steps. There is one document for all, because a
/// full server would stall if it saved each of them. Hardly anybody needs it: whoever leaves a place is saved at once.
/// </summary>
sealed class Whereabouts : Rules
{
    /// <summary>Of heroes in play, and of those whose logout couldn't be saved.</summary>
    Dictionary<Guid, Spot> Spots => field ??= Game.World.Peek<Notes>().Read()
        .Where(spot => Game.People.Hero(spot.HeroId) is { } hero && IsLast(hero, spot)).ToDictionary(spot => spot.HeroId);

    [Every(5)]
    public void Note(Hero hero)
    {
        if (The<Continents>().IsAmongOthers(hero))
            Spots[hero.Id] =
                new(hero.Id, hero.Peek<HeroSheet>().Journeys, hero.Position, hero.RotationY, The<Carts>().IsDriving(hero));
    }

    [Every(5)]
    public void Save() => Game.World.State<Notes>().Packed = MemoryMarshal.AsBytes<Spot>(Spots.Values.ToArray()).ToArray();

    public override void Logout(Hero hero) => Forget(hero);

    public override void Interrupted(Hero hero, DateTimeOffset since, DateTimeOffset until) => Recall(hero);

    /// <summary>Puts a hero whose logout wasn't saved where it was last noted, unless it has left that place since.</summary>
    public void Recall(Hero hero)
    {
        if (Forget(hero) is not { } spot || !IsLast(hero, spot))
            return;
        The<Continents>().Recall(hero, spot.At, spot.RotationY);
        if (spot.IsDriving)
            Carts.Recall(hero);
        hero.Sheet.Journeys++;
    }

    Spot? Forget(Hero hero)
    {
        if (!Spots.Remove(hero.Id, out var spot))
            return null;
        Game.Store.OrElse(() => Spots[hero.Id] = spot);
        return spot;
    }

    static bool IsLast(Hero hero, Spot spot) => hero.Peek<HeroSheet>().Journeys == spot.Journeys;

    sealed class Notes
    {
        /// <summary>Text would take several times as long.</summary>
        public byte[] Packed = [];

        public Spot[] Read() => MemoryMarshal.Cast<byte, Spot>(Packed).ToArray();
    }

    /// <summary>
    /// Where a hero was in its place. Which place that is, the hero itself knows. This is stored as it is, so it can't get new fields.
    /// </summary>
    [StructLayout(LayoutKind.Sequential, Pack = 1)]
    readonly record struct Spot(Guid HeroId, int Journeys, PDVector3 At, float RotationY, bool IsDriving);
}
