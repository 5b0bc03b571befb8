/*
 * Creates and removes other players' heroes and monsters, and holds the helpers for adding
 * components and emptying dictionaries. An asynchronous creation announces its id with Expect,
 * waits for staged sequences and for the model, and then closes with Arrive; events gathered
 * meanwhile are replayed on the finished unit. Removal cancels the expectation too, so that a unit
 * that left during loading isn't put down afterwards. Monster templates are cached by name in
 * m_dicMonsterResources, which StartMonsterReourcesAsync can fill beforehand. CreateMonster takes
 * the same path without waiting.
 */
using ClientCommon;

namespace Mrvn;

// Creating and removing heroes and monsters.
public abstract partial class CsSceneIngame
{
    const int c_nMaxRemoved = 200;
    const string c_strNoMonsterModel = "########        StartMonsterReourcesAsync()         ##########    req.asset == nul      ";

    /// <summary>
    /// Holds new units back while a staged sequence is playing; CinemaEnd clears the flag that this
    /// waits for.
    /// </summary>
    static Wait NoDirecting => Wait.Until(() => !Ingame.Directing);

    protected IEnumerator<Wait> AsyncCreateHero(
        PDHero pDHero,
        bool bFirst,
        bool bRevivalEnter,
        float flRevivalInvincibilityRemainingTime,
        bool bTrap
    )
    {
        // Expect stands last, so an id is announced only if the hero is neither the player's own
        // nor already there. From here on, each way out has to close the expectation with Arrive
        // or Cancel.
        if (IsMine(pDHero.id) || m_dicHeros.ContainsKey(pDHero.id) || m_heroArrivals.Expect(pDHero.id) is not { } news)
            yield break;
        yield return NoDirecting;
        if (
            Data.GetJob(pDHero.jobId) is not { } job
            || Ingame.LoadAssetAsync<Template>("Prefab/Player/Other/" + JobName(job)) is not { } request
        )
        {
            Log.Error($"A hero is not shown, because the job {pDHero.jobId} is unknown");
            // Without this the id would stay expected, and SeatRider would go on waiting for this
            // hero.
            m_heroArrivals.Cancel(pDHero.id);
            yield break;
        }
        Log.Info("  CreateHero  ###  create");
        yield return Wait.For(request);
        // Arrive is asked first, so the expectation is closed even if the model is missing.
        // CsOtherPlayer must already be part of the template; unlike a monster's component, it
        // isn't added here.
        if (
            !m_heroArrivals.Arrive(pDHero.id, news)
            || request.asset == null
            || request.asset.Create(Node.Get("OtherPlayer")).Find<CsOtherPlayer>() is not { } hero
        )
            yield break;
        m_dicHeros[pDHero.id] = hero;
        hero.Init(pDHero, bFirst, bRevivalEnter, flRevivalInvincibilityRemainingTime);
        if (bTrap)
            hero.NetStartTrap();
        // Replayed last, because these events happened after the data in pDHero was sent and need
        // an initialised hero.
        news.ForEach(happened => happened(hero));
        yield return Wait.Seconds(1);
        // Within that second the hero may have been removed, or replaced by a new one with the
        // same id. Only the one still registered joins the list that IsViewHero counts.
        if (hero != null && m_dicHeros.GetValueOrDefault(pDHero.id) == hero)
            m_listOtherPlayer.Add(hero);
    }

    protected void RemoveHero(Guid guidHeroId)
    {
        // Comes before the dictionary check, because a hero who is still loading has no entry but
        // must not appear later.
        m_heroArrivals.Cancel(guidHeroId);
        if (!m_dicHeros.Remove(guidHeroId, out var hero))
            return;
        m_listOtherPlayer.Remove(hero);
        // Casts are ended while the hero's node still exists.
        hero.EndAllCasts();
        hero.Node.Destroy();
        RemoveObjectCheck();
    }

    protected void ClearHero()
    {
        m_heroArrivals.Clear();
        m_listOtherPlayer.Clear();
        Clear(m_dicHeros);
    }

    protected IEnumerator<Wait> AsyncCreateMonster(PDMonsterInstance? pdMon)
    {
        if (pdMon == null || m_dicMonsters.ContainsKey(pdMon.instanceId) || m_monsterArrivals.Expect(pdMon.instanceId) is not { } news)
            yield break;
        yield return NoDirecting;
        var info = FindMonsterInfo(pdMon);
        // Only the first monster of a kind has to wait for its model; later ones find it in the
        // cache. An unknown monster doesn't return early, because Arrive below still has to close
        // the expectation.
        if (info != null && !m_dicMonsterResources.ContainsKey(info.MonsterCharacter.TemplateName))
            yield return Wait.For(LoadMonsterModel(info.MonsterCharacter.TemplateName));
        // If the model failed to load, PutMonster returns null and the gathered events are
        // dropped.
        if (m_monsterArrivals.Arrive(pdMon.instanceId, news) && info != null && PutMonster(pdMon, info) is CsMonster monster)
            news.ForEach(happened => happened(monster));
    }

    static CsMonsterInfo? FindMonsterInfo(PDMonsterInstance pdMon)
    {
        var info = Data.MonsterInfoList.Find(monster => monster.MonsterId == pdMon.monsterId);
        if (info == null)
            Log.Error($"A monster is not shown, because its id {pdMon.monsterId} is unknown");
        return info;
    }

    IEnumerator<Wait> LoadMonsterModel(string strName)
    {
        if (Ingame.LoadAssetAsync<Template>("Prefab/MonsterObject/" + strName) is not { } request)
            yield break;
        yield return Wait.For(request);
        KeepMonsterModel(strName, request.asset);
    }

    void KeepMonsterModel(string strName, Template? template, string strMissing = c_strNoMonsterModel)
    {
        // Two monsters of the same kind can load the same model at once. TryAdd keeps the first
        // template, where Add would throw on the second.
        if (template != null)
            m_dicMonsterResources.TryAdd(strName, template);
        else
            Log.Info($"{strMissing} PrefabName = {strName}");
    }

    CsMonster? PutMonster(PDMonsterInstance pdMon, CsMonsterInfo info)
    {
        if (!m_dicMonsterResources.TryGetValue(info.MonsterCharacter.TemplateName, out var template))
            return null;
        var model = template.Create(Node.Get("Monster"), at: At(pdMon.position));
        model.Active = true;
        _ = (Add<Agent>(model), Add<CapsuleCollider>(model), Add<SoundSource>(model));
        // Goes through the virtual method so that a scene can use its own monster type. The other
        // components are added first and are there when this one is created.
        var monster = AddMonster(model);
        // Add throws if the id is already registered, so callers must rule that out beforehand.
        m_dicMonsters.Add(pdMon.instanceId, monster);
        monster.Init(
            info,
            pdMon.instanceId,
            pdMon.type,
            pdMon.maxHP,
            pdMon.hp,
            pdMon.maxMentalStrength,
            pdMon.mentalStrength,
            At(pdMon.spawnedPosition),
            pdMon.spawnedRotationY,
            At(pdMon.position),
            pdMon.rotationY,
            pdMon.ownerId,
            (CsMonster.EnOwnership)pdMon.ownerType,
            pdMon.isExclusive,
            pdMon.exclusiveHeroId, pdMon.exclusiveHeroName, pdMon.nationId, IsBoss(pdMon));
        // Comes after Init, which sets the starting values that these changes build on.
        TakeState(monster, pdMon);
        return monster;
    }

    /// <summary>Bosses don't flinch, whether the hero has seen them appear or has only arrived afterwards.</summary>
    protected virtual bool IsBoss(PDMonsterInstance monster) => false;

    /// <summary>Adds the monster component. The model may already have one, such as a boss; scenes may use their own type.</summary>
    protected virtual CsMonster AddMonster(Node model) => Add<CsMonster>(model);

    /// <summary>Finds a component, or adds it if the model doesn't have one.</summary>
    protected static T Add<T>(Node model) where T : Component, new() => model.Find<T>() ?? model.Add<T>();

    // Applies what happened to the monster before it came into view and while its model was loading.
    void TakeState(CsMonster monster, PDMonsterInstance pdMon)
    {
        ForAll(pdMon.abnormalStateEffects, effect =>
            monster.NetEventMonsterAbnormalStateEffectStart(
                effect.instanceId,
                effect.abnormalStateId,
                effect.sourceJobId,
            effect.level, effect.damageAbsorbShieldRemainingAbsorbAmount, effect.remainingTime, null));
        if (pdMon.isReturnMode)
            monster.NetEventMonsterReturnToSpawnedPosition(true);
        // An ownership change can come in before its monster exists and is then kept in this
        // dictionary. It replaces the owner given to Init, and taking it out ensures that it is
        // applied only once.
        if (m_dicMissingOwnership.Remove(pdMon.instanceId, out var change))
            monster.NetEventChangeOwnership(change.ownerId, (CsMonster.EnOwnership)change.ownerType);
    }

    /// <summary>Creates a monster without delay, for scenes that continue with it.</summary>
    protected CsMonster? CreateMonster(PDMonsterInstance? pdMon)
    {
        // Gives null for missing data, an unknown monster, one that already exists or, further
        // down, a model that can't be loaded, so callers have to check the result.
        if (pdMon == null || m_dicMonsters.ContainsKey(pdMon.instanceId) || FindMonsterInfo(pdMon) is not { } info)
            return null;
        var strName = info.MonsterCharacter.TemplateName;
        if (!m_dicMonsterResources.ContainsKey(strName))
            KeepMonsterModel(
                strName,
                Ingame.LoadAsset<Template>("Prefab/MonsterObject/" + strName),
                "CreateMonster         需要确认预制体名称        "
            );
        if (m_dicMissingOwnership.ContainsKey(pdMon.instanceId))
            Log.Info("AddMonster  遗漏的OwnershipChange处理");
        // An asynchronous creation may be loading this same monster. Cancelling it keeps it from
        // reaching PutMonster later, where the duplicate id would throw.
        m_monsterArrivals.Cancel(pdMon.instanceId);
        return PutMonster(pdMon, info);
    }

    /// <summary>Loads the models of all the continent's monsters, one after another.</summary>
    protected IEnumerator<Wait> StartMonsterReourcesAsync()
    {
        var continent = Data.ContinentList.Find(land => land.SceneName == Node.Name); // the hero is still on the way here
        // Walks over a copy, since the waits leave time for the list to change. If no continent
        // has this scene's name, there is nothing to load.
        foreach (var map in continent?.ContinentMapMonsterList.ToArray() ?? [])
            if (map.MonsterInfo?.MonsterCharacter is { } character && !m_dicMonsterResources.ContainsKey(character.TemplateName))
                yield return Wait.For(LoadMonsterModel(character.TemplateName));
    }

    protected void RemoveMonster(long lInstanceId)
    {
        // Both lines come before the dictionary check, as the monster may still be loading. A
        // leftover ownership change would otherwise be applied to a later monster with the same
        // id.
        m_monsterArrivals.Cancel(lInstanceId);
        m_dicMissingOwnership.Remove(lInstanceId);
        if (!m_dicMonsters.Remove(lInstanceId, out var monster))
            return;
        if (monster != null)
        {
            // Hits not yet shown need the monster, so they are shown before it is destroyed.
            monster.ShowWaitingHits();
            monster.Node.DestroyNow();
        }
        RemoveObjectCheck();
    }

    public virtual void MonsterDead(long lInstanceId) => RemoveMonster(lInstanceId);

    protected void ClearMonster()
    {
        m_monsterArrivals.Clear();
        m_dicMissingOwnership.Clear();
        Clear(m_dicMonsters);
    }

    protected void ClearMyHero()
    {
        if (m_csPlayer != null)
            m_csPlayer.Node.DestroyNow();
        m_csPlayer = null;
    }

    /// <summary>
    /// Empties a dictionary and destroys its units without counting them for RemoveObjectCheck. It
    /// doesn't touch units still loading, so callers clear the matching arrivals first.
    /// </summary>
    static void Clear<TKey, TUnit>(Dictionary<TKey, TUnit> units) where TKey : notnull where TUnit : Component
    {
        foreach (var unit in units.Values)
            if (unit != null)
                unit.Node.Destroy();
        units.Clear();
    }

    /// <summary>After many units have been removed, their models may still be in memory.</summary>
    protected void RemoveObjectCheck()
    {
        // Removals 1 to 200 return here; the 201st starts the clean-up and the count begins again
        // at 0.
        if (++m_nRemoveObjectCount <= c_nMaxRemoved)
            return;
        Log.Info($"RemoveObjectCheck()  {m_nRemoveObjectCount} > {c_nMaxRemoved}  UnloadUnusedAssets");
        m_nRemoveObjectCount = 0;
        _ = CsRes.ReclaimUnusedAssets("RemoveObjectCheck");
    }
}
