/*
 * Applies the server's news about heroes to the scene, where the player's hero is m_csPlayer and
 * the others are in m_dicHeros by id. Other acts at once on a hero found there and otherwise hands
 * the action to m_heroArrivals, while Mine drops its action if m_csPlayer is null. A hit goes from
 * OnEventEvtHeroHit to TellDeath if it was fatal, and then to ApproveHit, which lets the attacker
 * show it if he can be found. HoldFight has to run before TakeUpFight, since they share
 * m_fightBefore.
 */
using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

// Server events about heroes. Events about heroes that aren't in view are ignored.
public abstract partial class CsSceneIngame
{
    /// <param name="strNews">What to write to the log.</param>
    protected void Other(Guid guidHeroId, Action<CsOtherPlayer> action, string? strNews = null)
    {
        // Logged before the lookup, so the line appears even if the hero isn't there. The action
        // may run later through m_heroArrivals, so it should use the hero it is given and not one
        // captured earlier.
        Note(strNews);
        if (m_dicHeros.GetValueOrDefault(guidHeroId) is CsOtherPlayer hero && hero != null)
            action(hero);
        else
            m_heroArrivals.Tell(guidHeroId, action);
    }

    /// <summary>
    /// Unlike Other, this keeps nothing for later: while m_csPlayer is null the action is lost and
    /// just the log line remains.
    /// </summary>
    protected void Mine(Action<CsMyPlayer> action, string? strNews = null)
    {
        Note(strNews);
        if (m_csPlayer != null)
            action(m_csPlayer);
    }

    /// <summary>
    /// Written by HoldFight and read by TakeUpFight, which doesn't clear it. A second HoldFight
    /// before TakeUpFight would overwrite the first fight with whatever Ingame.Fight is by then.
    /// </summary>
    CsFight m_fightBefore = CsFight.None;

    /// <summary>Nobody fights during a staged scene.</summary>
    protected void HoldFight()
    {
        // Read before ResetBattleMode, so that the reset can't change what is remembered.
        m_fightBefore = Ingame.Fight;
        Mine(hero => hero.ResetBattleMode());
    }

    /// <summary>The hero strikes whoever is around, if he did so before the scene.</summary>
    protected void TakeUpFight()
    {
        if (m_fightBefore.Foes == EnFoes.Everybody)
            CsMyPlayer.Begin(m_fightBefore);
    }

    static void Note(string? strNews)
    {
        if (strNews != null)
            Log.Info(strNews);
    }

    /// <summary>
    /// False while m_csPlayer is null, so a true result also proves that m_csPlayer is there. The
    /// uses of m_csPlayer! after this check rely on that.
    /// </summary>
    bool IsMine(Guid guidHeroId) => m_csPlayer != null && m_csPlayer.HeroId == guidHeroId;

    static Vector3 At(PDVector3 pDVector3) => CsMrvnSession.Translate(pDVector3);

    /// <summary>After a lost connection, auto-play would lead nowhere.</summary>
    void OnEventDisconnected() => Mine(hero => hero.SetAutoPlay(null));

    // Movement. These events arrive by the hundred, so avoid allocations.

    void OnEventEvtHeroMove(SEBHeroMoveEventBody e)
    {
        // Does the lookup itself, because a call of Other would need a lambda. A move for a hero
        // who is neither in m_dicHeros nor expected is dropped before a closure is allocated.
        if (m_dicHeros.GetValueOrDefault(e.heroId) is CsOtherPlayer hero && hero != null)
            hero.NetEventHeroMove(At(e.position), e.rotationY);
        else if (m_heroArrivals.IsExpected(e.heroId))
            MoveOnArrival(e);
    }

    /// <summary>
    /// Separate because the lambda captures e. C# creates the closure for a captured parameter when
    /// the method is entered, so with the lambda inside OnEventEvtHeroMove even the moves of heroes
    /// in view would allocate.
    /// </summary>
    void MoveOnArrival(SEBHeroMoveEventBody e) => Other(e.heroId, hero => hero.NetEventHeroMove(At(e.position), e.rotationY));

    void OnEventEvtHeroMoveModeChanged(SEBHeroMoveModeChangedEventBody e) =>
        Other(e.heroId, hero => hero.NetEventHeroMoveModeChanged(e.isWalking));
    void OnEventEvtAccelerationStarted(SEBAccelerationStartedEventBody e) => Mine(hero => hero.NetEventAccelerationStarted());
    void OnEventEvtHeroAccelerationStarted(SEBHeroAccelerationStartedEventBody e) =>
        Other(e.heroId, hero => hero.NetEventHeroAccelerationStarted());
    void OnEventEvtHeroAccelerationEnded(SEBHeroAccelerationEndedEventBody e) =>
        Other(e.heroId, hero => hero.NetEventHeroAccelerationEnded());

    // Fighting

    void OnEventEvtHeroSkillCast(SEBHeroSkillCastEventBody e) =>
        Other(e.heroId, hero => hero.NetEventHeroSkillCast(e.skillId, e.chainSkillId, At(e.heroTargetPosition), At(e.skillTargetPosition)));

    void OnEventEvtHeroJobCommonSkillCast(SEBHeroJobCommonSkillCastEventBody e) =>
        Other(e.heroId, hero => hero.NetEventHeroJobCommonSkillCast(e.skillId, At(e.skillTargetPosition)));

    void OnEventEvtHeroRankActiveSkillCast(SEBHeroRankActiveSkillCastEventBody e) =>
        Other(e.heroId, hero => hero.NetEventHeroRankActiveSkillCast(e.skillId, At(e.skillTargetPosition)));

    void OnEventEvtBattleModeStart(SEBBattleModeStartEventBody e) => Mine(hero => hero.NetEventBattleModeStart());
    void OnEventEvtBattleModeEnd(SEBBattleModeEndEventBody e) => Mine(hero => hero.NetEventBattleModeEnd());
    void OnEventEvtHeroBattleModeStart(SEBHeroBattleModeStartEventBody e) => Other(e.heroId, hero => hero.NetEventEvtHeroBattleMode(true));
    void OnEventEvtHeroBattleModeEnd(SEBHeroBattleModeEndEventBody e) => Other(e.heroId, hero => hero.NetEventEvtHeroBattleMode(false));

    protected virtual void OnEventEvtHeroHit(SEBHeroHitEventBody e)
    {
        if (m_csPlayer == null || FindHero(e.heroId) is not CsHero target || target == null)
        {
            // Both the player's hero and the target must exist. If not, the whole event goes to
            // m_heroArrivals under the target's id, to be handled again from the top, so the
            // lambda ignores the hero it is given. The call is virtual, so an override would then
            // see the event a second time.
            m_heroArrivals.Tell(e.heroId, _ => OnEventEvtHeroHit(e));
            return;
        }
        // An hp of 0 means that the hit was fatal: with 0 TellDeath runs and then ApproveHit, with
        // 120 just ApproveHit. The target thus hears of its death before the hit is passed on to
        // be shown.
        if (e.hitResult.hp == 0)
            TellDeath(e.heroId, target.Node, e.hitResult);
        ApproveHit(e.hitResult, target.Node);
    }

    void TellDeath(Guid guidHeroId, Node trHero, PDHitResult hitResult)
    {
        // ToArray copies the values, here and in the next loop, because a handler that adds an
        // entry to the dictionary would otherwise make the enumeration throw.
        foreach (var monster in m_dicMonsters.Values.ToArray())
            monster.NetEventTargetHeroDead(trHero);
        foreach (var hero in m_dicHeros.Values.ToArray())
            hero.NetEventTargetHeroDead(trHero);
        HeroHit(guidHeroId, GetAttacker(hitResult.attacker), hitResult);
    }

    /// <summary>
    /// Reports a death, whatever hp says, so call it for fatal hits alone. The killer's node goes
    /// to the player's hero; another hero gets just the hit result. An id that matches neither is
    /// ignored and not kept for later.
    /// </summary>
    protected void HeroHit(Guid guidHeroId, Node? trKiller, PDHitResult hitResult)
    {
        if (m_dicHeros.ContainsKey(guidHeroId))
            Other(guidHeroId, hero => hero.NetEventHeroDead(hitResult));
        else if (IsMine(guidHeroId))
            m_csPlayer!.NetEventHeroDead(trKiller, hitResult);
    }

    // The attacker shows the hit when its animation reaches the hit event. Hits by attackers who aren't in view are shown at once.
    void ApproveHit(PDHitResult hitResult, Node trTarget)
    {
        // The guards decide as much as the types. A hero attacker who is neither in m_dicHeros nor
        // the player's fails both hero cases, isn't a monster and so reaches default, as does a
        // null attacker.
        switch (hitResult.attacker)
        {
            case PDHeroAttacker hero when m_dicHeros.ContainsKey(hero.heroId):
                Other(hero.heroId, other => other.NetEventHitApprove(hitResult, trTarget));
                break;
            case PDHeroAttacker hero when IsMine(hero.heroId): m_csPlayer!.NetEventHitApprove(hitResult, trTarget); break;
            case PDMonsterAttacker monster when m_dicMonsters.TryGetValue(monster.monsterInstanceId, out var striker):
                striker.NetEventHitApprove(hitResult, trTarget);
                break;
            default: AttackByHit(trTarget, hitResult, Time.Now, null, bMyHero: false, bKnockback: false); break;
        }
    }

    /// <summary>
    /// Gives null for a null attacker, for one of another kind and for one who isn't in view, so
    /// callers must cope with null. An override also changes the killer that TellDeath reports.
    /// </summary>
    public virtual Node? GetAttacker(PDAttacker? pDAttacker) => pDAttacker switch
    {
        PDMonsterAttacker monster => NodeOf(m_dicMonsters.GetValueOrDefault(monster.monsterInstanceId)),
        PDHeroAttacker hero => NodeOf(FindHero(hero.heroId)),
        _ => null,
    };

    /// <summary>
    /// Gives default for anything but a hero, so that ShowHit can pass the result to FindHero
    /// without testing the attacker's type first.
    /// </summary>
    protected static Guid GetHeroId(PDAttacker? pDAttacker) => pDAttacker is PDHeroAttacker hero ? hero.heroId : default;
    protected static long GetMonsterId(PDAttacker? pDAttacker) => pDAttacker is PDMonsterAttacker monster ? monster.monsterInstanceId : 0;

    static Node? NodeOf(CsMoveUnit? unit) => unit == null ? null : unit.Node;

    /// <summary>A hero in view. If two have the same id, the other player's hero is returned.</summary>
    CsHero? FindHero(Guid guidHeroId) =>
        m_dicHeros.GetValueOrDefault(guidHeroId) is CsOtherPlayer hero && hero != null ? hero
        : IsMine(guidHeroId) ? m_csPlayer
        : null;

    // Levels and hit points

    protected virtual void OnEventEvtHeroLevelUp(SEBHeroLevelUpEventBody e) =>
        Other(e.heroId, hero => hero.NetEventHeroLevelUp(e.level, e.maxHp, e.hp));
    void OnEventEvtMaxHpChanged(SEBMaxHpChangedEventBody e) => Mine(hero => hero.NetEventChangedMaxHp(e.maxHp, e.hp));
    void OnEventEvtHeroMaxHpChanged(SEBHeroMaxHpChangedEventBody e) => Other(e.heroId, hero => hero.NetEventChangedMaxHp(e.maxHp, e.hp));
    void OnEventEvtHeroHpRestored(SEBHeroHpRestoredEventBody e) => Other(e.heroId, hero => hero.NetEventEvtHeroHpRestored(e.hp));

    // Abnormal states

    [Hears("EventEvtHeroAbnormalStateEffectStart")]
    protected virtual void OnEventHeroAbnormalStateEffectStart(SEBHeroAbnormalStateEffectStartEventBody e)
    {
        // FindHero covers the player's hero too, so one call serves both. If nobody is found, the
        // event goes to m_heroArrivals and the lookup is repeated when it comes back.
        if (FindHero(e.heroId) is CsHero hero)
            hero.NetEventHeroAbnormalStateEffectStart(e.abnormalStateEffectInstanceId, e.abnormalStateId, e.sourceJobId, e.level,
                e.damageAbsorbShieldRemainingAbsorbAmount,
                e.remainingTime,
                e.damageAbsorbShieldRemainingAbsorbAmount,
                e.removedAbnormalStateEffects
            );
        else
            m_heroArrivals.Tell(e.heroId, _ => OnEventHeroAbnormalStateEffectStart(e));
    }

    [Hears("EventEvtHeroAbnormalStateEffectHit")]
    protected virtual void OnEventHeroAbnormalStateEffectHit(SEBHeroAbnormalStateEffectHitEventBody e)
    {
        // Looked up when the event comes in. If the hit is passed on later, the lambda still uses
        // this node, or null if the attacker wasn't in view.
        var trAttacker = GetAttacker(e.attacker);
        // Other must also take heroes who haven't arrived, so the last branch is left for an id
        // that is the player's and not in m_dicHeros. While m_csPlayer is null, his own events go
        // to Other too. Both calls pass the same arguments and should change together.
        if (m_dicHeros.ContainsKey(e.heroId) || !IsMine(e.heroId))
            Other(e.heroId, hero =>
                hero.NetEventHeroAbnormalStateEffectHit(
                    e.hp,
                    e.removedAbnormalStateEffects,
                    e.abnormalStateEffectInstanceId,
                    e.damage,
                    e.hpDamage,
                    trAttacker
                )
            );
        else
            m_csPlayer!.NetEventHeroAbnormalStateEffectHit(
                e.hp,
                e.removedAbnormalStateEffects,
                e.abnormalStateEffectInstanceId,
                e.damage,
                e.hpDamage,
                trAttacker
            );
    }

    [Hears("EventEvtHeroAbnormalStateEffectFinished")]
    protected virtual void EventHeroAbnormalStateEffectFinished(SEBHeroAbnormalStateEffectFinishedEventBody e)
    {
        // Needs m_csPlayer even if the hero is another player's, which the start of an effect
        // doesn't. Without it the event goes to m_heroArrivals.
        if (m_csPlayer != null && FindHero(e.heroId) is CsHero hero)
            hero.NetEventHeroAbnormalStateEffectFinished(e.abnormalStateEffectInstanceId);
        else
            m_heroArrivals.Tell(e.heroId, _ => EventHeroAbnormalStateEffectFinished(e));
    }

    // Turning into a monster

    void OnEventEvtMainQuestMonsterTransformationCanceled(SEBMainQuestMonsterTransformationCanceledEventBody e) =>
        Mine(
            hero => hero.NetEventTransformationMonsterFinish(e.maxHP, e.hp, e.removedAbnormalStateEffects),
            nameof(OnEventEvtMainQuestMonsterTransformationCanceled)
        );

    void OnEventEvtMainQuestMonsterTransformationFinished(SEBMainQuestMonsterTransformationFinishedEventBody e) =>
        Mine(
            hero => hero.NetEventTransformationMonsterFinish(e.maxHP, e.hp, e.removedAbnormalStateEffects),
            nameof(OnEventEvtMainQuestMonsterTransformationFinished)
        );

    void OnEventEvtHeroMainQuestMonsterTransformationStarted(SEBHeroMainQuestMonsterTransformationStartedEventBody e) =>
        Other(e.heroId, hero => hero.NetEventTransformationMonster(e.transformationMonsterId, e.maxHP, e.hp, e.removedAbnormalStateEffects),
            nameof(OnEventEvtHeroMainQuestMonsterTransformationStarted));

    void OnEventEvtHeroMainQuestMonsterTransformationCanceled(SEBHeroMainQuestMonsterTransformationCanceledEventBody e) =>
        Other(
            e.heroId,
            hero => hero.NetEventTransformationMonsterFinish(e.maxHP, e.hp, e.removedAbnormalStateEffects),
            nameof(OnEventEvtHeroMainQuestMonsterTransformationCanceled)
        );

    void OnEventEvtHeroMainQuestMonsterTransformationFinished(SEBHeroMainQuestMonsterTransformationFinishedEventBody e) =>
        Other(
            e.heroId,
            hero => hero.NetEventTransformationMonsterFinish(e.maxHP, e.hp, e.removedAbnormalStateEffects),
            nameof(OnEventEvtHeroMainQuestMonsterTransformationFinished)
        );

    void OnEventEvtHeroMainQuestTransformationMonsterSkillCast(SEBHeroMainQuestTransformationMonsterSkillCastEventBody e) =>
        Other(
            e.heroId,
            hero => hero.NetEventTransformationMonsterSkillCast(e.skillId, At(e.skillTargetPosition)),
            nameof(OnEventEvtHeroMainQuestTransformationMonsterSkillCast)
        );

    // Mounts

    void OnEventEvtHeroMountGetOn(SEBHeroMountGetOnEventBody e) =>
        Other(e.heroId, hero => hero.NetEventHeroMountGetOn(e.mountId, e.level), nameof(OnEventEvtHeroMountGetOn));
    void OnEventEvtHeroMountLevelUp(SEBHeroMountLevelUpEventBody e) =>
        Other(e.heroId, hero => hero.NetEventHeroMountLevelUp(e.mountId, e.mountLevel), nameof(OnEventEvtHeroMountLevelUp));

    void OnEventEvtHeroMountGetOff(SEBHeroMountGetOffEventBody e)
    {
        Note(nameof(OnEventEvtHeroMountGetOff));
        // Compares with MyHero.HeroId because IsMine is false while m_csPlayer is null. In that
        // state the player's own id fails both tests and reaches the last branch, which clears
        // IsRiding. With IsMine the event would go to Other instead and IsRiding would stay as it
        // was.
        if (m_dicHeros.ContainsKey(e.heroId) || e.heroId != MyHero.HeroId)
            Other(e.heroId, hero => hero.NetEventHeroMountGetOff());
        else if (m_csPlayer != null)
            m_csPlayer.NetEventHeroMountGetOff();
        else
            MyHero.IsRiding = false;
    }

    // Safe mode, stealing, return scrolls and ranks

    void OnEventEvtSafeModeStarted(SEBSafeModeStartedEventBody e) => Mine(hero => hero.NetEventSafeModeStarted());
    void OnEventEvtSafeModeEnded(SEBSafeModeEndedEventBody e) => Mine(hero => hero.NetEventSafeModeEnded());
    void OnEventEvtHeroSafeModeStarted(SEBHeroSafeModeStartedEventBody e) => Other(e.heroId, hero => hero.NetEventSafeModeStarted());
    void OnEventEvtHeroSafeModeEnded(SEBHeroSafeModeEndedEventBody e) => Other(e.heroId, hero => hero.NetEventSafeModeEnded());

    /// <summary>
    /// A return code of 0 reaches the hero as true, any other, such as 5, as false. The code is
    /// logged in both cases.
    /// </summary>
    void OnEventResGroggyMonsterItemStealStart(int nReturnCode, GroggyMonsterItemStealStartResponseBody csRes) =>
        Mine(
            hero => hero.NetGroggyMonsterItemStealStart(nReturnCode == 0),
            $"OnEventResGroggyMonsterItemStealStart     nReturnCode = {nReturnCode}"
        );

    void OnEventEvtGroggyMonsterItemStealFinished(SEBGroggyMonsterItemStealFinishedEventBody e) =>
        Mine(hero => hero.NetGroggyMonsterItemStealFinished(), nameof(OnEventEvtGroggyMonsterItemStealFinished));
    void OnEventEvtGroggyMonsterItemStealCancel(SEBGroggyMonsterItemStealCancelEventBody e) =>
        Mine(hero => hero.NetGroggyMonsterItemStealFinished(), nameof(OnEventEvtGroggyMonsterItemStealCancel));
    /// <summary>
    /// StealNews asks m_dicHeros merely to choose between the text and null. The action itself
    /// still goes to m_heroArrivals if the hero isn't there.
    /// </summary>
    void OnEventEvtHeroGroggyMonsterItemStealStart(SEBHeroGroggyMonsterItemStealStartEventBody e) =>
        StealNews(e.heroId, hero => hero.NetGroggyMonsterItemStealStart(), nameof(OnEventEvtHeroGroggyMonsterItemStealStart));
    void OnEventEvtHeroGroggyMonsterItemStealFinished(SEBHeroGroggyMonsterItemStealFinishedEventBody e) =>
        StealNews(e.heroId, hero => hero.NetGroggyMonsterItemStealFinished(), nameof(OnEventEvtHeroGroggyMonsterItemStealFinished));
    void OnEventEvtHeroGroggyMonsterItemStealCancel(SEBHeroGroggyMonsterItemStealCancelEventBody e) =>
        StealNews(e.heroId, hero => hero.NetGroggyMonsterItemStealFinished(), nameof(OnEventEvtHeroGroggyMonsterItemStealCancel));

    // Only log this for heroes in view.
    void StealNews(Guid guidHeroId, Action<CsOtherPlayer> action, string strNews) =>
        Other(guidHeroId, action, m_dicHeros.ContainsKey(guidHeroId) ? strNews : null);

    void OnEventEvtHeroReturnScrollUseStart(SEBHeroReturnScrollUseStartEventBody e) =>
        Other(e.heroId, hero => hero.NetEventHeroReturnScrollCastStart());
    void OnEventEvtHeroReturnScrollUseCancel(SEBHeroReturnScrollUseCancelEventBody e) =>
        Other(e.heroId, hero => hero.NetEventHeroReturnScrollCastEnd());
    void OnEventEvtHeroReturnScrollUseFinished(SEBHeroReturnScrollUseFinishedEventBody e) =>
        Other(e.heroId, hero => hero.NetEventHeroReturnScrollCastEnd());

    [Hears("EventEvtHeroRankAcquired")]
    void OnEventHeroRankAcquired(SEBHeroRankAcquiredEventBody e) => Other(e.heroId, hero => hero.NetEventHeroDisplayRank(e.rankNo));

    /// <summary>
    /// Nothing is kept for later here: if the receiver isn't in view or GetPresent finds nothing
    /// for the id, the event is dropped.
    /// </summary>
    void OnEventEvtHeroPresent(SEBHeroPresentEventBody e)
    {
        if (FindHero(e.targetId) is CsHero hero && CsGameData.Instance.GetPresent(e.presentId) is { } present)
            hero.NetEventHeroPresent(present);
    }
}
