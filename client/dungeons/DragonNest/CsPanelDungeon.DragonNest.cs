/*
 * Shows the result of a run through the dragon's nest. Booty is kept after each step until the run
 * ends.
 */
using ClientCommon;

namespace Mrvn;

public partial class CsPanelDungeon
{
    /// <summary>
    /// The player is left out of the list. Heroes of another nation or already in the party get no
    /// invitation; without a party, those of the same nation do.
    /// </summary>
    void OnEventDragonNestClear(PDSimpleHero[] aHero) => Ended(new(true)
    {
        People =
        [
            .. aHero
                .Where(hero => hero.id != MyHero.HeroId)
                .Select(hero => new CsDungeonPerson(Text("INPUT_LEVEL_NAME", hero.level, hero.name), hero.jobId)
        {
            IsFriend = CsFriendManager.Instance.FriendList.Exists(friend => friend.Id == hero.id),
            Invite = hero.nationId != MyHero.Nation?.NationId || MyHero.Party?.GetMember(hero.id) != null
                ? null
                : () => CsCommandEventManager.Instance.Invite(hero.id),
        })],
        Rewards = StepRewards,
    });

    void OnEventDragonNestFail() => Ended(new(false) { Detail = Text("A121_TXT_00004") });

    void OnEventDragonNestStepCompleted(PDItemBooty[] aBooty) => KeepForResult(aBooty);
}
