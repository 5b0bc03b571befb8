using ClientCommon;

namespace Server;

/// <summary>
/// Places where heroes meet although they aren't continents, such as the maze. A hero who logs out there, or was there when the server
/// stopped, wakes up there.
/// </summary>
/// <typeparam name="TStay">says in which of the feature's places a hero is</typeparam>
abstract class SharedPlaces<TStay> : Rules, ISharedPlaces where TStay : Stay, new()
{
    public abstract bool IsInside(Hero hero);

    /// <summary>Notes in which of the places the hero is, or that it is in none of them.</summary>
    protected abstract void Note(Hero hero, TStay stay);

    /// <summary>The scene that the client loads for a hero who wakes up; null if it is no longer allowed there.</summary>
    protected abstract (int LocationId, int Parameter)? SceneOf(Hero hero, TStay stay);

    protected abstract PDContinentEntranceInfo Return(Hero hero, TStay stay);

    public void Remember(Hero hero)
    {
        if (!IsInside(hero) && hero.Peek<TStay>().IsOver)
            return;
        var stay = hero.State<TStay>();
        Note(hero, stay);
        Put(hero, stay, hero.Position, hero.RotationY);
    }

    public bool Recall(Hero hero, PDVector3 position, float rotationY)
    {
        if (hero.Peek<TStay>().IsOver)
            return false;
        Put(hero, hero.State<TStay>(), position, rotationY);
        return true;
    }

    static void Put(Hero hero, TStay stay, PDVector3 position, float rotationY) =>
        (stay.At, stay.Yaw) = (hero.Peek<HeroSheet>().Hp > 0 ? position : null, rotationY);

    public (int LocationId, int Parameter)? SceneToWakeIn(Hero hero) =>
        hero.Peek<TStay>() is { IsOver: false } stay ? SceneOf(hero, stay) : null;

    public PDContinentEntranceInfo Return(Hero hero)
    {
        Require(SceneToWakeIn(hero) != null, 101); // the hero may have lost its guild or given the maze away since it logged in
        return Return(hero, hero.Peek<TStay>());
    }
}

interface ISharedPlaces
{
    bool IsInside(Hero hero);

    /// <summary>Saves where the hero is, in case it logs out or the server stops.</summary>
    void Remember(Hero hero);

    /// <summary>If the hero was in one of these places, it wakes up at this spot.</summary>
    bool Recall(Hero hero, PDVector3 position, float rotationY);

    /// <summary>Null if the hero wasn't in one of these places or may not return.</summary>
    (int LocationId, int Parameter)? SceneToWakeIn(Hero hero);

    /// <summary>The hero's client has loaded that scene.</summary>
    PDContinentEntranceInfo Return(Hero hero);
}

/// <summary>Where in such a place a hero is, or was when it logged out.</summary>
abstract class Stay
{
    public abstract bool IsOver { get; }

    /// <summary>Null for the start of the place, where fallen heroes revive: logging out is no free revival on the spot.</summary>
    public PDVector3? At;
    public float Yaw;
}
