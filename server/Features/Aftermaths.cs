/*
 * Turns certain skill hits into states that last for a set time on a monster or a hero. Both Leave
 * methods have Begin look up the state and enter it in _lasting, then add who is to be told and
 * the closing message, and announce the start. End looks through the list ten times a second,
 * removes what has run out and sends that message. IsStunned and IsHeld answer from the same list.
 */
using ClientCommon;

namespace Server;

/// <summary>What blows leave behind for a while: whoever is stunned can't strike, and whoever is held can't walk, which is up to the clients.</summary>
sealed class Aftermaths : Rules
{
    const int Stun = 1;

    /// <summary>
    /// Heroes and monsters share this list and are told apart by reference. Begin keeps at most one
    /// entry for each target and state.
    /// </summary>
    readonly List<Aftermath> _lasting = [];

    public bool IsStunned(Hero hero) => _lasting.Exists(one => one.Whom == hero && one.StateId == Stun);

    /// <summary>It neither walks nor strikes, whichever of them it is.</summary>
    public bool IsHeld(Monster monster) => _lasting.Exists(one => one.Whom == monster);

    public void Leave(Monster monster, int jobId, CEBSkillHitEventBody hit)
    {
        // Health is checked first because Begin already changes the list, which mustn't happen for
        // a dead monster.
        if (monster.Hp <= 0 || Begin(monster, jobId, hit) is not { } begun)
            return;
        // Witnesses is a function, so the end is told to those who are near by then, not to those
        // who saw the start. End relies on both values being set here.
        var (aftermath, start) = begun;
        (aftermath.Witnesses, aftermath.End) = (() => monster.Place.Around(monster),
            new SEBMonsterAbnormalStateEffectFinishedEventBody { monsterInstanceId = monster.InstanceId, abnormalStateEffectInstanceId = aftermath.Id });
        // The next cast is only ever put off: with a stun until second 5, a cast due at second 3
        // moves to 5, and one due at 8 stays.
        if (aftermath.StateId == Stun && monster.NextCast < aftermath.Until)
            monster.NextCast = aftermath.Until;
        Tell(aftermath.Witnesses().ToArray(), start.CopyTo(new SEBMonsterAbnormalStateEffectStartEventBody { monsterInstanceId = monster.InstanceId }));
    }

    /// <summary>
    /// Nothing on the hero himself changes here; his stun takes effect through IsStunned. He is
    /// among the witnesses, along with those in view.
    /// </summary>
    public void Leave(Hero hero, int jobId, CEBSkillHitEventBody hit)
    {
        if (hero.Peek<HeroSheet>().Hp <= 0 || Begin(hero, jobId, hit) is not { } begun)
            return;
        var (aftermath, start) = begun;
        (aftermath.Witnesses, aftermath.End) = (() => [hero, .. InView(hero)],
            new SEBHeroAbnormalStateEffectFinishedEventBody { heroId = hero.Id, abnormalStateEffectInstanceId = aftermath.Id });
        Tell(aftermath.Witnesses(), start.CopyTo(new SEBHeroAbnormalStateEffectStartEventBody { heroId = hero.Id }));
    }

    /// <summary>Few hits leave anything. The same once more takes the place of what was left of it.</summary>
    (Aftermath, Onset)? Begin(object whom, int jobId, CEBSkillHitEventBody hit)
    {
        if (hit.chainSkillId != 0 || Data.One(Data.Rows.jobSkillHitAbnormalStates, row => (row.jobId, row.skillId, row.hitId), (jobId, hit.skillId, hit.hitId)) is not { } mark
            || Data.One(Data.Rows.abnormalStateLevels, row => (row.abnormalStateId, row.jobId), (mark.abnormalStateId, jobId)) is not { } level)
            return null;
        // Time doesn't add up: a state of 3 seconds that is renewed after 2 ends at second 5, not
        // 6. The replaced entry gets no closing message of its own, so its id travels with the
        // start of the new one.
        var before = _lasting.FindAll(one => one.Whom == whom && one.StateId == mark.abnormalStateId);
        _lasting.RemoveAll(before.Contains);
        var aftermath = new Aftermath(whom, mark.abnormalStateId, Game.NewId(), Now.AddSeconds(level.duration));
        _lasting.Add(aftermath);
        return (aftermath, new()
        {
            abnormalStateEffectInstanceId = aftermath.Id,
            abnormalStateId = mark.abnormalStateId,
            sourceJobId = jobId,
            level = level.level,
            remainingTime = level.duration,
            removedAbnormalStateEffects = [.. before.Select(one => one.Id)],
        });
    }

    [Every(0.1)]
    void End()
    {
        // FindAll returns a separate list, so entries can be removed during the loop. A state
        // holds until it is removed here, which can be slightly after Until.
        foreach (var over in _lasting.FindAll(one => one.Until <= Now))
        {
            _lasting.Remove(over);
            Tell(over.Witnesses().ToArray(), over.End!);
        }
    }

    sealed class Aftermath(object whom, int stateId, long id, DateTimeOffset until)
    {
        public object Whom => whom;
        public int StateId => stateId;
        public long Id => id;
        public DateTimeOffset Until => until;
        public Func<IEnumerable<Hero>> Witnesses = () => [];
        public Body? End;
    }

    /// <summary>What is told of its beginning, of heroes and of monsters alike.</summary>
    sealed class Onset
    {
        public long abnormalStateEffectInstanceId;
        public int abnormalStateId, sourceJobId, level;
        public float remainingTime;
        public long[] removedAbnormalStateEffects = [];
    }
}
