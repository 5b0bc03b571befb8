namespace Mrvn;

// Small objects of a place that react to the player's hero.

/// <summary>The guild's altar.</summary>
public class CsAltarArea : CsBaseArea
{
    static CsGuildManager Manager => CsGuildManager.Instance;

    protected override void Started()
    {
        Node.Layer = IgnoreRaycast;
        if (CsGameData.Instance.GuildAltar?.GuildTerritoryNpc is not { } npc)
            return;
        Node.Position = npc.Position;
        Get<SphereCollider>().Radius = npc.InteractionMaxRange;
    }

    protected override void EnterAction()
    {
        Log.Info($"AltarEnter  TriggerIn {Manager.AltarEnter}");
        Manager.GuildAltarGoOut(true);
    }

    protected override void StayAction()
    {
        if (!Manager.AltarEnter)
            EnterAction();
    }

    protected override void ExitAction()
    {
        Log.Info($"AltarEnter  TriggerExit {Manager.AltarEnter}");
        Manager.GuildAltarGoOut(false);
    }

    protected override void Destroyed()
    {
        if (Manager.AltarEnter)
            Manager.GuildAltarGoOut(false);
    }
}

/// <summary>A door that opens automatically.</summary>
public class CsDoorArea : CsBaseArea
{
    protected override void EnterAction() => Get<Animator>().Set("Status", 1);
    protected override void ExitAction() => Get<Animator>().Set("Status", 0);
}

/// <summary>The bridge to the dragon. It moves without the hero.</summary>
public class CsDragonMoveBridgeArea : CsBaseArea;

/// <summary>Shows its children only while the hero is inside.</summary>
public abstract class CsShowingArea : CsBaseArea
{
    protected override void Created() => Show(false);
    protected override void EnterAction() => Show(true);
    protected override void ExitAction() => Show(false);

    void Show(bool bShow)
    {
        foreach (var child in Node.Children)
            child.Active = bShow;
    }
}

/// <summary>Falling leaves.</summary>
public class CsLeafEffectArea : CsShowingArea
{
    protected override void Created()
    {
        base.Created();
        if (Find<BoxCollider>() is { } box)
            (box.IsTrigger, box.Size) = (true, new(40));
    }
}

/// <summary>A light that switches on, even if the hero was there before it.</summary>
public class CsLightArea : CsShowingArea
{
    protected override void Created()
    {
        base.Created();
        if (Find<SphereCollider>() is { } sphere)
            sphere.IsTrigger = true;
    }

    protected override void StayAction() => EnterAction();
}

/// <summary>An object that breaks or burns when the hero has used something here.</summary>
public class CsInteractionObjectArea : CsBaseArea
{
    static CsContinentObjectManager Manager => CsContinentObjectManager.Instance;

    /// <summary>The kind of object here whose use for the story leaves a lasting mark. 0 for none.</summary>
    public int ObjectId;

    protected override void Started()
    {
        if (ObjectId != 0 && CsMainQuestManager.Instance.HasUsed(ObjectId))
            React();
    }

    protected override void EnterAction()
    {
        ExitAction();
        Manager.EventMyHeroContinentObjectInteractionFinished += OnEventMyHeroContinentObjectInteractionFinished;
    }

    protected override void ExitAction() =>
        Manager.EventMyHeroContinentObjectInteractionFinished -= OnEventMyHeroContinentObjectInteractionFinished;

    protected override void Destroyed() => ExitAction();

    void OnEventMyHeroContinentObjectInteractionFinished(long lInstanceId) => React();

    void React()
    {
        if (Find<Animator>() is { } animator)
            animator.Trigger("dead");
        else if (Node.Name == "FX_ObjFire" && Node.Find("Burn") is { } burn)
            burn.Active = true;
    }

    public void OnAnimSound()
    {
        if (Find<SoundSource>() is { } source)
            source.PlayOnce(CsIngameData.Instance.LoadAsset<Sound>("Sound/Monster/SFX_Mon_Magicstone_Die01"));
    }
}

/// <summary>Water that splashes under the hero's feet.</summary>
public class CsWaveArea : CsBaseArea
{
    const float c_flWaveTime = 1.5f;

    Template? m_goGroundWave;
    float m_flTimer;
    Vector3 m_vtPlayerPrevPos;

    public float Looptime = 0.25f;

    /// <summary>0 small waves, 1 big ones.</summary>
    public int WaveType;

    protected override void EnterAction()
    {
        (m_flTimer, m_vtPlayerPrevPos) = (0, default);
        m_goGroundWave ??= WaveType switch
        {
            0 => CsIngameData.Instance.LoadAsset<Template>("Prefab/Area/Wave"),
            1 => CsIngameData.Instance.LoadAsset<Template>("Prefab/Area/WaveBig"),
            _ => null,
        };
    }

    protected override void StayAction(Collider other)
    {
        if (m_goGroundWave == null || Time.Now <= m_flTimer + Looptime)
            return;
        m_flTimer = Time.Now;
        var vtPos = other.Node.Position;
        if (vtPos.Near(m_vtPlayerPrevPos))
            return;
        m_vtPlayerPrevPos = vtPos;
        m_goGroundWave.Create(at: vtPos).Destroy(c_flWaveTime);
    }
}

/// <summary>
/// All the water of a landscape that is shallow enough to wade through. Its trigger covers the whole landscape; a hero below the water
/// level is in the water.
/// </summary>
public class CsShallows : CsWaveArea
{
    protected override void StayAction(Collider other)
    {
        if (Node.Parent!.Get<Landscape>("Ground").Place is { } place && other.Node.Position.Y < place.WaterLevel)
            base.StayAction(other);
    }
}
