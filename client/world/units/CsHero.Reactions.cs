/*
 * Turns what the server reports about a hero into changes of his fields, form, state, effects and
 * sounds. The handlers do little themselves: changes of form go through ChangeTransformationState,
 * changes of state through ChangeState, and health is stored together with the time of the change.
 * Carts, the creature and celebrations each have a private helper that several entry points share.
 * The creature's model loads in a routine held in m_corCreature, which has to be stopped before
 * the creature is replaced or removed.
 */
namespace Mrvn;

// Server events about a hero, and the resulting effects and sounds.
public partial class CsHero
{
    /// <summary>
    /// Seconds that a Celebrate effect stays, so it holds for a revival as well as for entering.
    /// </summary>
    const float c_flEnterEffectTime = 3.5f;
    /// <summary>
    /// Seconds until the effect of a present, created on the hero, is destroyed again.
    /// </summary>
    const float c_flPresentEffectTime = 2.5f;

    public void NetEventHeroAbnormalStateEffectStart(
        long lAbnormalStateEffectInstanceId,
        int nAbnormalStateId,
        int nSourceJobId,
        int nAbnormalLevel,
        int nDamageAbsorbShieldRemainingAbsorbAmount,
        float flRemainTime, int nDamageAbsorbShieldRemain, long[]? alRemovedAbnormalStateEffects)
    {
        // Effects that the new one displaces go first, then the new one is set. The speed is
        // renewed last, when both changes are in place.
        RemoveAbnormalEffect(alRemovedAbnormalStateEffects);
        AbnormalSet(
            nAbnormalStateId,
            lAbnormalStateEffectInstanceId,
            nSourceJobId,
            nAbnormalLevel,
            nDamageAbsorbShieldRemain,
            flRemainTime,
            true
        );
        RenewMoveSpeed();
    }

    public void NetEventHeroAbnormalStateEffectFinished(long lAbnormalStateEffectInstanceId)
    {
        // The id names this one instance of an effect, not its kind, so another effect of the same
        // kind isn't meant. The speed follows once the effect is gone.
        RemoveAbnormalEffect(lAbnormalStateEffectInstanceId);
        RenewMoveSpeed();
    }

    /// <summary>
    /// Starting battle mode also takes the hero off a mount or cart, see ChangeBattleMode; ending
    /// it leaves his form alone.
    /// </summary>
    public void NetEventBattleModeStart() => ChangeBattleMode(true);
    public virtual void NetEventBattleModeEnd() => ChangeBattleMode(false);

    public virtual void NetEventChangedMaxHp(int nMaxHp, int nHp)
    {
        Log.Info("NetEventEvtMaxHpChanged()");
        // Maximum and current health arrive together and are stored in one step with one
        // timestamp.
        ChangeHealth(nMaxHp, nHp);
    }

    /// <summary>Timestamped, so that a hit from before can't undo it.</summary>
    void ChangeHealth(int nMaxHp, int nHp) => (MaxHp, Hp, m_flHpChangeTime) = (nMaxHp, nHp, Time.Now);

    public virtual void NetEventChangeHp(int nHp)
    {
        // Only the current health changes here. The time is stored with it, just as ChangeHealth
        // does.
        Log.Info($"NetEventChangeHp() nHp = {nHp}");
        (Hp, m_flHpChangeTime) = (nHp, Time.Now);
    }

    public void NetEventFishingZoneEnter()
    {
        Log.Info("NetEventFishingZoneEnter()");
        // Asks for no form at all, so whatever the hero rides or has turned into is given up, not
        // just a cart.
        ChangeTransformationState(EnTransformationState.None, true, null);
    }

    // Carts

    public void NetEventCartGetOn(CsCartObject csCartObject)
    {
        Log.Info($"NetEventCartGetOn()   csCartObject = {csCartObject}");
        SitOn(csCartObject);
    }

    public void NetEventCartChange(CsCartObject csCartObject)
    {
        Log.Info("NetEventCartChange()");
        SitOn(csCartObject);
    }

    /// <summary>
    /// Shared by getting on and by changing carts. It may be called while the hero already drives:
    /// with the same cart nothing is left first, with another one he gets off before the new cart
    /// is stored.
    /// </summary>
    void SitOn(CsCartObject csCartObject)
    {
        // This must come before the assignment below. CartGetOff detaches whatever m_csCartObject
        // holds, so with the new cart already stored, the old one would stay attached to the hero.
        if (IsTransformationStateCart() && m_csCartObject != csCartObject)
            NetEventCartGetOff(); // a quest has given him another cart
        m_csCartObject = csCartObject;
        ChangeTransformationState(EnTransformationState.Cart, false, null);
    }

    public void NetEventCartGetOff()
    {
        Log.Info("NetEventCartGetOff()");
        ChangeTransformationState(EnTransformationState.None, false, null);
    }

    public void NetEventCartAccelerate(bool bSuccess)
    {
        Log.Info($"NetEventCartAccelerate() bSuccess = {bSuccess}");
        // A failed attempt passes false and thereby sets normal speed, even if the cart was fast
        // before.
        ChangeCartSpeed(bSuccess);
    }

    public void NetEventCartHighSpeedEnd()
    {
        Log.Info("NetEventCartHighSpeedEnd()");
        ChangeCartSpeed(false);
    }

    /// <summary>
    /// Keeps three things in step: the flag, the state of the cart and the speed of the hero. The
    /// flag is set first and the speed is worked out last, so that GetHeroMoveSpeed runs when the
    /// other two are up to date.
    /// </summary>
    void ChangeCartSpeed(bool bFast)
    {
        // The flag is stored even without a cart or with one that stands still. An idle cart keeps
        // its idle state, since Move or Acceleration would show it driving on the spot.
        m_bCartAccelerate = bFast;
        if (m_csCartObject != null && m_csCartObject.CartState != EnCartState.Idle)
            ChangeCartState(bFast ? EnCartState.Acceleration : EnCartState.Move);
        ChangeHeroMoveSpeed(GetHeroMoveSpeed());
    }

    // Turning into a monster

    /// <summary>A driver has to park his cart, or he couldn't get on again afterwards.</summary>
    public void NetEventTransformationMonster(int nTransformationMonsterId, int nMaxHp, int nHp, long[]? alRemovedAbnormalStateEffects)
    {
        // The overload does the change of form and the removal of effects; this one only adds the
        // health that comes with the new form.
        NetEventTransformationMonster(nTransformationMonsterId, alRemovedAbnormalStateEffects);
        ChangeHealth(nMaxHp, nHp);
    }

    /// <summary>The hero keeps his health, so blows that are still to be seen count.</summary>
    public void NetEventTransformationMonster(int nTransformationMonsterId, long[]? alRemovedAbnormalStateEffects)
    {
        // An id of 0 means that there is no monster to turn into. The effects below are removed
        // all the same, and the longer overload still sets the health.
        if (nTransformationMonsterId != 0)
        {
            Log.Info($"NetEventTransformationMonster()    nTransformationMonsterId = {nTransformationMonsterId}");
            ChangeTransformationState(
                EnTransformationState.Monster,
                IsTransformationStateCart(),
                CsGameData.Instance.GetMonsterInfo(nTransformationMonsterId)
            );
        }
        RemoveAbnormalEffect(alRemovedAbnormalStateEffects);
    }

    /// <summary>A hero who gets on his cart becomes himself again by that, and stays on it.</summary>
    public void NetEventTransformationMonsterFinish(int nMaxHp, int nHp, long[]? alRemovedAbnormalStateEffects)
    {
        Log.Info("NetEventTransformationMonsterFinish()    ");
        ChangeHealth(nMaxHp, nHp);
        RemoveAbnormalEffect(alRemovedAbnormalStateEffects);
        // Looks at the form he has and at the one he is changing to. Without the second check, a
        // hero who is just getting on his cart would be sent back to no form by this late event.
        if (!IsTransformationStateCart() && m_enNextTransformationState != EnTransformationState.Cart)
            ChangeTransformationState(EnTransformationState.None, false, null);
    }

    // The companion creature

    public void NetEventCreatureParticipated(CsCreature? csCreature)
    {
        // Without a creature nothing happens, and one that is already there stays. Removing it
        // takes NetEventCreatureParticipationCanceled.
        if (csCreature == null)
            return;
        Log.Info("NetEventCreatureParticipated");
        CreateCreature(csCreature);
    }

    public void NetEventCreatureParticipationCanceled()
    {
        Log.Info("NetEventCreatureParticipationCanceled");
        RemoveCreature();
    }

    /// <summary>
    /// The loading of the creature. CreateCreature and RemoveCreature both stop it first, so at
    /// most one load can still deliver a model.
    /// </summary>
    Routine? m_corCreature;

    /// <summary>The last choice counts, even if an earlier creature is still loading.</summary>
    protected void CreateCreature(CsCreature csCreature)
    {
        Stop(m_corCreature);
        m_corCreature = Run(LoadCreature(csCreature));
    }

    /// <summary>
    /// Waits for the model, then swaps creatures in one go. The path is built from the template
    /// name of the creature's character, in the same folder as the monsters.
    /// </summary>
    IEnumerator<Wait> LoadCreature(CsCreature csCreature)
    {
        var request = CsIngameData.Instance.LoadAssetAsync<Template>("Prefab/MonsterObject/" + csCreature.CreatureCharacter.TemplateName)!;
        yield return Wait.For(request);
        // If the model is missing, the routine ends before the swap, and the hero keeps the
        // creature he had.
        if (request.asset is not { } template)
            yield break;
        // The old creature is destroyed only now, so it stays visible while the new one loads.
        DestroyCreature();
        var go = template.Create(Node.Parent);
        // An agent that the model already has is kept; one is added only if there is none.
        if (go.Find<Agent>() == null)
            go.Add<Agent>();
        m_csCreatureObject = go.Add<CsCreatureObject>();
        m_csCreatureObject.Init(csCreature, Node);
    }

    public void RemoveCreature()
    {
        // Stopping comes first. A load still in progress would otherwise finish later and bring
        // back a creature that has just been removed.
        Stop(m_corCreature);
        DestroyCreature();
    }

    void DestroyCreature()
    {
        // Makes repeated calls harmless, for example when a first creature is created or when one
        // is removed before it has loaded.
        if (m_csCreatureObject == null)
            return;
        m_csCreatureObject.Node.Destroy();
        m_csCreatureObject = null;
    }

    // Hits, death and revival

    /// <summary>Returns false if the trap has killed the hero.</summary>
    protected virtual bool HeroTrapHit(
        int nHp,
        int nDamage,
        int nHpDamage,
        long[]? alRemovedAbnormalStateEffects,
        bool bSlowMoveSpeed,
        int nTrapPenaltyMoveSpeed
    )
    {
        RemoveAbnormalEffect(alRemovedAbnormalStateEffects);
        // Without a slowdown, m_flTrapMoveSpeed keeps its earlier value; it isn't reset here.
        if (bSlowMoveSpeed)
        {
            // The penalty comes in ten-thousandths: 2500 becomes 0.25. The f makes this a float
            // division; between integers it would give 0.
            m_flTrapMoveSpeed = nTrapPenaltyMoveSpeed / 10000f;
            Log.Info($"HeroTrapHit      SlowMoveSpeed               >>>>               m_flTrapMoveSpeed = {m_flTrapMoveSpeed}");
        }
        // A hero who was dead before the hit gives true as well, so a caller that reacts to false
        // handles each death once.
        return nHp != 0 || Dead;
    }

    /// <summary>Plays the spark of a landed hit, which only jobs that name a parent have. A base job may name itself.</summary>
    public virtual void AttackHitEffect(Node? trTarget)
    {
        // A missing job and a parent id outside 1 to 4 both end in the empty name, which the check
        // below turns into no effect.
        var strEffect = Job?.ParentJobId switch { 1 => "Gaia_Hit", 2 => "Asura_Hit", 3 => "Deva_Hit", 4 => "Witch_Hit", _ => "" };
        var pool = CsEffectPoolManager.Instance;
        if (CsIngameData.Instance.Effect == 0 || trTarget == null || strEffect == "" || pool == null)
            return;
        // Half a metre back from the target against the hero's facing, so the spark isn't buried
        // in the body. The height is half of the hero's own, not the target's: a hero of 2 metres
        // puts it 1 metre above the target's position. The random part keeps quick hits from
        // landing on one spot.
        var vtPos = trTarget.Position - Node.Forward * 0.5f + new Vector3(Rand.Range(-0.5f, 0.5f), Height * 0.5f, Rand.Range(0, 0.3f));
        pool.PlayHitEffect(CsEffectPoolManager.EnEffectOwner.None, trTarget, vtPos, trTarget.Rotation, strEffect, 0.5f);
    }

    protected void EnterEffectStart() => Celebrate("HeroEnter", "Sound/Etc/SFX_continent_enter");

    protected void HeroReviveEffect() => Celebrate("HeroRevive", "Sound/Etc/SFX_hero_resurrection");

    /// <summary>
    /// Effects and sounds have separate settings, so either can play without the other. A missing
    /// pool or audio source only drops its own half.
    /// </summary>
    void Celebrate(string strEffect, string strSound)
    {
        var pool = CsEffectPoolManager.Instance;
        if (CsIngameData.Instance.Effect != 0 && pool != null)
            pool.PlayEffect(CsEffectPoolManager.EnEffectOwner.None, Node, Node.Position, strEffect, c_flEnterEffectTime);
        if (CsIngameData.Instance.EffectSound && m_audioSource != null)
            m_audioSource.PlayOnce(CsIngameData.Instance.LoadAsset<Sound>(strSound));
    }

    /// <summary>Some presents can be seen by everybody around the hero who gets them.</summary>
    public void NetEventHeroPresent(CsPresent csPresent)
    {
        var world = CsIngameData.Instance;
        // The template is loaded last, so presents without a display, or with effects switched
        // off, cost no loading. A template that can't be found is passed over.
        if (csPresent.IsEffectDisplay && world.Effect != 0
            && world.LoadAsset<Template>("Prefab/Effect/" + csPresent.EffectTemplateName) is { } template)
            template.Create(Node).Destroy(c_flPresentEffectTime);
    }

    /// <summary>
    /// The caller must have set m_bInvincibility and brought the hero to Idle. Otherwise the loop
    /// in StayInvincible ends at once and the flag is cleared straight away.
    /// </summary>
    protected void RevivalInvincibility(float flRemainingTime) => Run(StayInvincible(flRemainingTime));

    // Lasts until the time is over or the hero does something.
    IEnumerator<Wait> StayInvincible(float flRemainingTime)
    {
        Log.Info($" 复活后无敌状态开始    需要无敌状态显示相关处理。若无特效效果可删除。   flRemainingTime = {flRemainingTime}");
        // Three things end it: the flag being cleared elsewhere, the time running out, and a state
        // other than Idle. The flag is cleared afterwards in each case.
        while (m_bInvincibility && flRemainingTime > 0 && IsStateIdle)
        {
            flRemainingTime -= Time.Delta;
            yield return Wait.Frame;
        }
        Log.Info($" 复活后无敌状态结束。     flRemainingTime = {flRemainingTime}");
        m_bInvincibility = false;
    }

    protected virtual void DelayDead()
    {
        // The form is given up before the state changes. SetAnimStatus passes over the hero's own
        // animator when CheckTransformationStatus answers true, and the death has to show on his
        // own body.
        if (!IsTransformationStateNone())
            ChangeTransformationState(EnTransformationState.None, IsMyHero, null);
        // GoOver fires the death trigger on each call, so a hero already in this state would start
        // dying again.
        if (m_enState != EnState.Dead)
            ChangeState(EnState.Dead);
    }

    /// <summary>The animation of being hit has ended. By then, the player may have sent the hero somewhere.</summary>
    public void OnAnimDamageEnd()
    {
        if (m_enState == EnState.Damage)
            ChangeState(EnState.Idle);
    }
}
