namespace Mrvn;

/// <summary>
/// Holds the short effects of the world, each loaded once, and plays copies of them: attacks and skills, hits, states, projectiles. Effects
/// that are unknown or not loaded yet are skipped.
/// </summary>
public partial class CsEffectPoolManager : Component
{
    /// <summary>User: the effect moves with its owner. None: it stays where it was created.</summary>
    public enum EnEffectOwner { None, User }

    sealed class State { public CsEffectPoolManager? Pool; }

    static readonly string[] s_astrEffectName =
    [
        "Asura_Attack_01", "Asura_Attack_02", "Asura_Attack_03", "Asura_Skill_01_01", "Asura_Skill_01_02", "Asura_Skill_02",
        "Asura_Skill_03", "Asura_Skill_03_Casting", "Asura_Skill_04", "Asura_Skill_04_Casting", "Asura_Hit",
        "Deva_Attack_00",
        "Deva_Attack_01",
        "Deva_Attack_01_Smoke",
        "Deva_Attack_03_01",
        "Deva_Attack_03_02",
        "Deva_Skill_01",
        "Deva_Skill_02",
        "Deva_Skill_03", "Deva_Skill_03_Casting", "Deva_Skill_04_01", "Deva_Skill_04_Hand", "Deva_Hit",
        "Gaia_Attack_01",
        "Gaia_Attack_02",
        "Gaia_Attack_03_01",
        "Gaia_Attack_03_02",
        "Gaia_Skill_01_01",
        "Gaia_Skill_01_02",
        "Gaia_Skill_01_03",
        "Gaia_Skill_02", "Gaia_Skill_03", "Gaia_Skill_03_Casting", "Gaia_Skill_04", "Gaia_Hit",
        "Witch_Attack_01", "Witch_Attack_02", "Witch_Attack_03_01", "Witch_Attack_03_02", "Witch_Skill_01_01", "Witch_Skill_01_02",
        "Witch_Skill_02_01", "Witch_Skill_02_02", "Witch_Skill_02_03", "Witch_Skill_03", "Witch_Skill_03_Casting", "Witch_Skill_04_01",
        "Witch_Skill_04_01_Ball", "Witch_Skill_04_02", "Witch_Hit",
        "LevelUP", "Spawn", "Aggro", "HeroEnter", "HeroRevive",
        "Abnormal_1", "Abnormal_2", "Abnormal_9", "Abnormal_10", "Abnormal_11", "Abnormal_12", "Abnormal_13", "Abnormal_111", "Dash01",
        "Monster_Hit", "Monster_Bullet_Hit", "Monster_3_Skill01", "Monster_3_Skill01_Hit", "Monster_3_Skill02", "Monster_15_Skill01",
        "Monster_15_Skill02", "Monster_19_Skill01", "Monster_19_Skill02", "Monster_20_Skill01", "Monster_20_Skill02", "Monster_67_Skill01",
        "Monster_Smoke",
        "Tayming01", "Tayming02", "Tayming03", "RFX_darkFog", "MetalSkill", "Flight_Accelerate", "Flight_Direction",
    ];

    readonly Dictionary<string, Node> m_dicObject = [];
    Routine? m_crtn;
    int m_nTotalCount;
    int m_nCurrentCount;

    public static CsEffectPoolManager? Instance => App.Single<State>().Pool;

    public int TotalCount => m_nTotalCount;
    public int CurrentCount => m_nCurrentCount;

    /// <summary>The first instance is kept across scenes; any other one is removed at once.</summary>
    protected override void Created()
    {
        var state = App.Single<State>();
        if (state.Pool != null)
        {
            Node.Destroy();
            return;
        }
        state.Pool = this;
    }

    protected override void Started()
    {
        Node.Parent = null;
        Node.Survive();
    }

    /// <summary>Starts loading the effects. Calling it again does nothing.</summary>
    public void Init()
    {
        Log.Info("CsEffectPoolManager.Init()");
        if (m_crtn == null)
            m_crtn = Run(Load());
    }

    /// <summary>Runs a loading routine for callers that aren't components themselves.</summary>
    public void Load(IEnumerator<Wait> steps) => Run(steps);

    IEnumerator<Wait> Load()
    {
        (m_nCurrentCount, m_nTotalCount) = (0, s_astrEffectName.Length);
        foreach (var strName in s_astrEffectName)
        {
            var request = CsIngameData.Instance.LoadAssetAsync<Template>("Prefab/Effect/" + strName)!;
            yield return Wait.For(request);
            if (request.asset is { } template)
                Keep(strName, template);
            else
                Log.Warning($"CsEffectPoolManager: there is no effect \"{strName}\"");
            m_nCurrentCount++;
        }
    }

    void Keep(string strName, Template template)
    {
        var go = template.Create(Node, strName);
        go.Active = false;
        m_dicObject[strName] = go;
    }

    public bool Has(string strEffectName) => m_dicObject.ContainsKey(strEffectName);

    /// <summary>A copy that isn't shown yet; null if the effect doesn't exist.</summary>
    Node? Copy(string strEffectName, Vector3 vtPos, Quaternion qtnRotation, Node trParent)
    {
        if (!m_dicObject.TryGetValue(strEffectName, out var template))
            return null;
        var go = template.Copy(trParent);
        (go.Position, go.Rotation) = (vtPos, qtnRotation);
        return go;
    }
}
