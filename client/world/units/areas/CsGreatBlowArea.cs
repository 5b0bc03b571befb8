namespace Mrvn;

/// <summary>
/// Marks where an announced attack will land. The ring shows its range, and the disc inside is full when it lands. Heroes who have left by
/// then aren't hit.
/// </summary>
public class CsGreatBlowArea : Component
{
    const string c_strTemplate = "Prefab/Area/GreatBlow",
        c_strBurst = "Monster_15_Skill02",
        c_strWarning = "Sound/Monster/GreatBlow",
        c_strLanding = "Sound/Monster/GreatBlowLands";

    /// <summary>The parts that show the whole range from the beginning.</summary>
    static readonly string[] s_aWhole = ["Ring", "Range"];

    /// <summary>The ring stays visible for a moment, to show why the hero was hurt.</summary>
    const float c_flAfterwards = .25f;

    CsMonster? m_csMonster;
    float m_flRadius, m_flBegan, m_flSeconds;
    bool m_bLanded;

    public static void Show(CsMonster csMonster, Vector3 vtPosition, CsMonsterSkill skill)
    {
        if (CsIngameData.Instance.LoadAsset<Template>(c_strTemplate) is not { } template)
            return;
        if (Navigation.Nearest(vtPosition, 3, out var vtGround))
            vtPosition = vtGround;
        var area = template.Create(at: vtPosition).Get<CsGreatBlowArea>();
        (area.m_csMonster, area.m_flRadius, area.m_flBegan, area.m_flSeconds) = (
            csMonster,
            skill.HitAreaValue1,
            Time.Now,
            skill.SsStartDelay
        );
        foreach (var strPart in s_aWhole)
            area.Node.Get(strPart).Get<Projector>().Size = skill.HitAreaValue1;
        area.Grow();
        area.Get<SoundSource>().IsPlaced = true;
        Play(area, c_strWarning);
    }

    static void Play(Component who, string strSound)
    {
        if (CsIngameData.Instance.EffectSound && who.Find<SoundSource>() is { } source)
            source.PlayOnce(CsIngameData.Instance.LoadAsset<Sound>(strSound));
    }

    protected override void Update()
    {
        if (m_csMonster == null || m_csMonster.Dead && !m_bLanded)
            Node.Destroy();
        else
            Grow();
    }

    void Grow()
    {
        var flShare = Math.Min(1, (Time.Now - m_flBegan) / m_flSeconds);
        var drawer = Node.Get("Fill").Get<CsSkillAreaDrawer>();
        (drawer.Degree, drawer.Radius) = (360, m_flRadius * flShare);
        if (flShare < 1 || m_bLanded)
            return;
        m_bLanded = true;
        Play(m_csMonster!, c_strLanding); // played by the monster, because the sound outlasts the ring
        var pool = CsEffectPoolManager.Instance;
        if (CsIngameData.Instance.Effect != 0 && pool != null)
            pool.PlayEffect(CsEffectPoolManager.EnEffectOwner.None, Node, Node.Position, c_strBurst, .8f);
        Node.Destroy(c_flAfterwards);
    }
}
