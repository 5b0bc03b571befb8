/*
 * Answers questions about the scene's units and passes requests on to the player's hero, the
 * managers and the UI. Lookups go from a node to one of its components through On, or from an id
 * to the scene's dictionaries, and give null, zero or a default when nothing matches. Actions on
 * heroes are handed as lambdas to Mine for the player's own hero and to Other for someone else's.
 * Steps that take time, such as ending a staged sequence, are coroutines started with Run. The
 * public methods are virtual, so a scene can replace single answers.
 */
using ClientCommon;

namespace Mrvn;

// What units, managers and auto-play need from the scene.
public abstract partial class CsSceneIngame
{
    const float c_flCartRange = 2;

    // Identifying units

    static T? On<T>(Node? node) where T : class => node == null ? null : node.Find<T>();

    /// <summary>
    /// Gives 0 when the node is null or has no CsMoveUnit, so callers have to treat 0 as no unit.
    /// </summary>
    public virtual long GetInstanceId(Node? trTarget) => On<CsMoveUnit>(trTarget) is CsMoveUnit unit ? unit.InstanceId : 0;
    public virtual int GetNpcId(Node? trNpc) => On<CsNpc>(trNpc) is CsNpc npc ? npc.NpcId : 0;
    public virtual CsMoveUnit? GetCsMoveUnit(Node? trTarget) => On<CsMoveUnit>(trTarget);
    public virtual string? GetName(Node? trTarget) => On<CsMoveUnit>(trTarget) is CsMoveUnit unit ? unit.Name : null;
    public virtual CsJob? GetHeroJob(Node? trTarget) => On<CsHero>(trTarget) is CsHero hero ? hero.Job : null;
    public virtual CsNpcInfo? GetNpcInfo(Node? trTarget) => On<CsNpc>(trTarget) is CsNpc npc ? npc.NpcInfo : null;
    public virtual CsHero? GetHero(Node? trHero) => On<CsHero>(trHero);
    public virtual Guid GetHeroId(Node? trHero) => On<CsHero>(trHero) is CsHero hero ? hero.HeroId : default;
    /// <summary>
    /// The player's own hero is never put into m_dicHeros, because AsyncCreateHero turns that id
    /// away, so it is answered from m_csPlayer, which may be null.
    /// </summary>
    public virtual CsHero? GetHero(Guid guidHeroId) => IsMine(guidHeroId) ? m_csPlayer : m_dicHeros.GetValueOrDefault(guidHeroId);
    public virtual float GetHeroHeight(Guid guidHeroId) => GetHero(guidHeroId) is CsHero hero ? hero.PlateHeight : 0;
    public virtual CsCartObject? GetCsCartObject(long lInstaceId) => m_dicCart.GetValueOrDefault(lInstaceId);

    /// <summary>
    /// Several objects in the scene can share one ObjectId, so this picks the unfinished one
    /// nearest to the hero, or null if there is none.
    /// </summary>
    public virtual CsInteractionObject? GetInteractionObject(int nObjectId)
    {
        if (Data.MyHeroTransform == null)
            return null;
        var vtHero = Data.MyHeroTransform.Position;
        // Squared distances sort in the same order as real ones and save the square root. MinBy
        // gives null for an empty sequence here, as the element is a class.
        return m_dicInteractionObject.Values
            .Where(thing => thing != null && thing.ContinentObject?.ObjectId == nObjectId && !thing.IsFinished)
            .MinBy(thing => Vector3.DistanceSquared(thing.Node.Position, vtHero));
    }

    /// <summary>
    /// The limits 6 and 4 are one above the voice counts 5 and 3 in s_astrObjectSound and have to
    /// change together with them.
    /// </summary>
    public virtual Sound? GetNpcVoice(string strTemplateName) =>
        GetMonsterSound($"SFX_NPCVoice_{strTemplateName}_{Rand.Range(1, strTemplateName == "7013" ? 6 : 4)}");
    /// <summary>
    /// Only looks in the cache that ObjectSoundAsyncLoad fills and loads nothing itself, so a sound
    /// that isn't there yet gives null.
    /// </summary>
    public virtual Sound? GetMonsterSound(string strName) => Ingame.ObjectSound.GetValueOrDefault(strName);

    /// <summary>
    /// If the limit covers all listed heroes, the answer is true without looking at the node.
    /// Otherwise those listed first win: with a limit of 5 and 8 others, the first five are in view
    /// and the rest are not. A hero enters the list about a second after being created.
    /// </summary>
    public virtual bool IsViewHero(Node trHero) =>
        m_nUserViewLimit >= m_listOtherPlayer.Count
        || m_listOtherPlayer.Take(m_nUserViewLimit).Any(hero => hero != null && hero.Node == trHero);

    // Current state

    public virtual bool IsContinent() => Data.MyHeroInfo is not { } hero || Data.GetContinent(hero.LocationId) != null;
    public virtual bool IsDungeonStart() => CsDungeonManager.Instance.DungeonStart();
    /// <summary>
    /// This and the next two checks are false while there is no hero, so false doesn't prove that
    /// the hero is in some other state.
    /// </summary>
    public virtual bool IsHeroStateIdle() => m_csPlayer != null && m_csPlayer.IsStateIdle;
    public virtual bool IsHeroStateAttack() => m_csPlayer != null && m_csPlayer.IsStateAttack;
    public virtual bool IsHeroStateNoJoyOfMove() => m_csPlayer != null && m_csPlayer.IsStateNoJoyOfMove();

    // The player's hero

    protected void DungeonEnter() => Mine(hero =>
    {
        hero.RestAutoPlay(true);
        hero.ChangeTransformationState(CsHero.EnTransformationState.None, true, null);
    });

    /// <summary>
    /// Without a hero there is nobody to call DeadSetting on, so the shared flag is cleared
    /// directly and doesn't stay set.
    /// </summary>
    protected void DungeonExit()
    {
        Log.Info("DungeonExit()");
        if (m_csPlayer != null)
            m_csPlayer.DeadSetting(bDead: false, bEffect: false);
        else
            Ingame.MyHeroDead = false;
    }

    public virtual void TartgetReset() => Mine(hero => hero.ResetTarget());
    public virtual void TrasfomationAttackStart() => Mine(hero => hero.TrasfomationAttackStart());
    public virtual void TrasfomationAttackEnd() => Mine(hero => hero.TrasfomationAttackEnd());

    public virtual void SelectHero(Node? trHero, bool bSelect)
    {
        // Nodes with another tag, such as monsters, are ignored.
        if (trHero != null && trHero.Tag == "Hero")
            Other(GetHeroId(trHero), hero => hero.SelectHero(bSelect));
    }

    public virtual void PortalAreaEnter(int nPortalId)
    {
        // The hero is told about the portal in any case; only the sound depends on the player's
        // setting.
        Mine(hero => hero.NetPortalEnter(nPortalId));
        if (Ingame.EffectSound && m_audioSource != null)
            m_audioSource.PlayOnce(Ingame.LoadAsset<Sound>("Sound/Etc/SFX_potal_enter"));
    }

    public virtual void NpcDialog(int nNpcId)
    {
        // Battle mode and joystick are reset even if the NPC isn't in m_dicNpcs; only the dialog
        // itself needs it there.
        Mine(hero => hero.ResetBattleMode());
        ToUI.OnEventJoystickReset();
        if (m_dicNpcs.TryGetValue(nNpcId, out var npc))
            npc.NetDialog();
    }

    /// <summary>
    /// The result says whether a quest cart was within reach. If one was, the hero is first brought
    /// out of any transformation; if not, nothing is changed.
    /// </summary>
    public virtual bool MyHeroRequestRidingCart()
    {
        if (!IsNearQuestCart())
            return false;
        Mine(hero =>
        {
            if (!hero.IsTransformationStateNone())
                hero.ChangeTransformationState(CsHero.EnTransformationState.None, true, null);
        });
        return true;
    }

    bool IsNearQuestCart()
    {
        var (main, supply, guild) = (
            CsMainQuestManager.Instance,
            CsSupplySupportQuestManager.Instance,
            CsGuildManager.Instance.GuildSupplySupportQuestPlay
        );
        // The null check guards only the guild part, as && binds tighter than ||. Without a guild
        // quest the other two carts still count.
        return IsNearCart(main.CartContinentId, main.CartPosition) || IsNearCart(supply.CartContinentId, supply.CartPosition)
            || guild != null && IsNearCart(guild.CartContinentId, guild.CartPosition);
    }

    /// <summary>
    /// The continent has to match as well, because coordinates on another continent could happen to
    /// be close. The range is exclusive, so a cart at exactly 2 is out of reach.
    /// </summary>
    bool IsNearCart(int nContinentId, Vector3 vtPosition) =>
        m_csPlayer != null && nContinentId == MyHero.LocationId && m_csPlayer.GetDistanceFormTarget(vtPosition) < c_flCartRange;

    // Using objects

    public virtual void Interaction(long lInstanceId, EnInteractionQuestType enInteractionQuestType, CsContinentObject csContinentObject) =>
        CsContinentObjectManager.Instance.Interaction(lInstanceId, enInteractionQuestType, csContinentObject);

    /// <summary>Only one thing can be used at a time, so stop the first one in progress.</summary>
    public virtual void StateEndOfInteraction()
    {
        // The order sets the priority: if a continent object and a guild interaction were both in
        // progress, only the first would be cancelled by this call.
        if (CsContinentObjectManager.Instance.Isinteracting) CsContinentObjectManager.Instance.TryContinentObjectInteractionCancel();
        else if (CsDimensionRaidQuestManager.Instance.Interaction)
            CsDimensionRaidQuestManager.Instance.SendDimensionRaidInteractionCancel();
        else if (CsGuildManager.Instance.Interaction) CsGuildManager.Instance.GuildInteractionCancel();
        else if (CsSecretLetterQuestManager.Instance.SecretLetterPick) CsSecretLetterQuestManager.Instance.SendSecretLetterPickCancel();
        else if (CsMysteryBoxQuestManager.Instance.MysteryBoxPick) CsMysteryBoxQuestManager.Instance.SendMysteryBoxPickCancel();
        else if (CsDungeonManager.Instance.IsStateinteracting) CsDungeonManager.Instance.TryDungeonObjectInteractionCancel();
        else if (CsTrueHeroQuestManager.Instance.IsStateinteracting) CsTrueHeroQuestManager.Instance.TryTrueHeroObjectInteractionCancel();
    }

    // Staged sequences

    public virtual void DirectingEnd(bool bFade) => Run(CinemaEnd(bFade));

    IEnumerator<Wait> CinemaEnd(bool bFade)
    {
        Mine(hero => hero.MyHeroView(true));
        if (bFade)
        {
            ToUI.OnEventFade(bFadeStart: true, bFast: false);
            yield return Wait.Seconds(.5f);
        }
        // Cleared only after the half-second fade. Heroes and monsters held back by NoDirecting
        // begin to appear from here on, so clearing it earlier would let them in while the picture
        // is still fading.
        Ingame.Directing = false;
        ToUI.OnEventHideMainUI(false);
    }

    public virtual void LookAtTarget(Vector3 vtPos) => Run(DelayLookAtTarget(vtPos));

    IEnumerator<Wait> DelayLookAtTarget(Vector3 vtPos)
    {
        // Lets a running skill animation finish before the hero turns. The null test also ends the
        // wait if the hero is removed meanwhile; the next check then tells the two cases apart.
        yield return Wait.Until(() => m_csPlayer == null || !m_csPlayer.SkillStatus.IsStatusPlayAnim);
        if (m_csPlayer == null)
            yield break;
        m_csPlayer.LookAtPosition(vtPos);
        // Turns the camera sideways only, to face the way the hero now looks, so it has to follow
        // LookAtPosition. The angle is converted from degrees to radians: 90 becomes about 1.57.
        if (Ingame.InGameCamera != null)
            Ingame.InGameCamera.ChangeCamera(
                bUpDown: false,
                bRightLeft: true,
                bZoom: false,
                0,
                m_csPlayer.Node.Angles.Y * MathF.PI / 180,
                0,
                1
            );
    }

    // Auto-play

    public virtual void InitPlayThemes()
    {
        // Clears the old themes first, so that calling this again doesn't add to those of an
        // earlier call.
        UninitPlayThemes();
        AddPlayTheme(new CsPlayThemeBattle());
        AddPlayTheme(new CsPlayThemeMoveMove());
    }

    public virtual void UninitPlayThemes() => Mine(hero => hero.UninitPlayThemes());
    protected void AddPlayTheme(CsPlayTheme csPlayTheme) => Mine(hero => hero.AddPlayTheme(csPlayTheme));

    // For scenes that support them

    public virtual void CreateGold(Node trMonster) => CreateGoldItem(trMonster);
    /// <summary>
    /// Does nothing unless a scene overrides it; callers go through CreateGold.
    /// </summary>
    protected virtual void CreateGoldItem(Node trMonster) { }
    public virtual void Test(int nNum) { }
}
