/*
 * Puts boxes, usable objects and timed effects into the dungeon scene. Both public ways to create
 * a box look up its row in the game data and meet in one private overload, which loads the
 * template, initialises the area and records it in m_listBuffArea. Finding, removing and clearing
 * boxes then work on that list by instance id. Effects need two stages: StartLoadEffect fills
 * m_dicDungeonEffect, and NormalEffect only shows what is already there.
 */
using ClientCommon;

namespace Mrvn;

// Boxes that make the hero stronger, objects to use, and temporary effects.
public abstract partial class CsSceneIngameDungeon
{
    readonly List<CsBuffBoxArea> m_listBuffArea = [];
    readonly Dictionary<string, Template> m_dicDungeonEffect = [];

    protected void CreateBuffObject(PDInfiniteWarBuffBoxInstance instance)
    {
        // An id without a row in the game data creates nothing.
        if (Data.InfiniteWar?.GetInfiniteWarBuffBox(instance.id) is { } box)
            CreateBuffObject(box.TemplateName, Net.CsMrvnSession.Translate(instance.position), area => area.Init(instance.instanceId, box));
    }

    protected void CreateBuffObject(PDProofOfValorBuffBoxInstance instance)
    {
        // The arrangement id is looked up in one box after another, and the first box that knows
        // it supplies the template. The return keeps one instance from creating a second box.
        foreach (var box in Data.ProofOfValor?.ProofOfValorBuffBoxList ?? [])
            if (box.GetProofOfValorBuffBoxArrange(instance.arrangeId) is { } arrange)
            {
                CreateBuffObject(box.TemplateName, Net.CsMrvnSession.Translate(instance.position), area =>
                    area.Init(instance.instanceId, box, arrange)
                );
                return;
            }
    }

    void CreateBuffObject(string strTemplate, Vector3 vtPosition, Action<CsBuffBoxArea> init)
    {
        if (
            Ingame
                .LoadAsset<Template>("Prefab/Area/" + strTemplate)
                ?.Create(Node.Get("Area"), strTemplate, vtPosition)
                .Find<CsBuffBoxArea>()
            is not CsBuffBoxArea area
        )
            return;
        // The area gets its instance id before it joins the list, because FindBuffBox compares
        // that id.
        init(area);
        m_listBuffArea.Add(area);
    }

    protected CsBuffBoxArea? FindBuffBox(long lInstanceId) => m_listBuffArea.Find(area => area.InstanceId == lInstanceId);

    protected void RemoveBuffObject(long lInstanceId)
    {
        if (FindBuffBox(lInstanceId) is not CsBuffBoxArea area)
            return;
        m_listBuffArea.Remove(area);
        area.Destroy();
    }

    /// <summary>Removes all boxes; they break, unless they must make room at once.</summary>
    protected void ClearBuffObject(bool bAtOnce = false)
    {
        m_listBuffArea.ForEach(area =>
        {
            if (bAtOnce)
                area.Node.Destroy();
            else
                area.Destroy();
        });
        // Emptied only after the loop, since List.ForEach throws if the list changes while it
        // runs.
        m_listBuffArea.Clear();
    }

    /// <summary>Creates an object that the hero can use here; null if there is no such template.</summary>
    protected T? CreateDungeonObject<T>(string strTemplateName) where T : CsDungeonObject, new()
    {
        if (Ingame.LoadAsset<Template>("Prefab/InteractionObject/" + strTemplateName) is not { } template)
            return null;
        var model = template.Create(Node.Get("Object"));
        // The collider goes on before T, so it is already there when T is added.
        _ = Add<CapsuleCollider>(model);
        return model.Add<T>();
    }

    /// <summary>Loads effects in advance, so that none is late when needed.</summary>
    protected IEnumerator<Wait> StartLoadEffect(params string[] astrName)
    {
        // The effects load one after another. A name that cannot be loaded is skipped, and TryAdd
        // keeps the first template if a name comes twice.
        foreach (var strName in astrName)
        {
            if (Ingame.LoadAssetAsync<Template>("Prefab/Effect/" + strName) is not { } request)
                continue;
            yield return Wait.For(request);
            if (request.asset != null)
                m_dicDungeonEffect.TryAdd(strName, request.asset);
        }
    }

    protected IEnumerator<Wait> NormalEffect(string strEffectName, Node trOwner, Vector3 vtPosition, float flSec)
    {
        // Nothing is loaded at this point: an effect that StartLoadEffect has not stored yet is
        // simply not shown.
        if (!m_dicDungeonEffect.TryGetValue(strEffectName, out var template))
            yield break;
        var effect = template.Create(trOwner, strEffectName, vtPosition);
        yield return Wait.Seconds(flSec);
        // The effect hangs on its owner and may have gone with it during the wait.
        if (effect != null)
            effect.Destroy();
    }
}
