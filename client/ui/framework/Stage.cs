namespace Mrvn;

/// <summary>
/// Shows models on the "stage" part of a page, one at a time. Each model is fitted to the stage whatever its size, so no tables of
/// positions and scales are needed. The player can turn it by dragging.
/// </summary>
public class Stage : Component, IDrag
{
    const string c_strLayer = "UIChar";
    const string c_strMount = "Mount";
    const float c_flDegreesPerUnit = .5f;

    /// <summary>Models face the player, but riders a little to the side, or the mount's neck would hide them.</summary>
    const float c_flFront = 180, c_flRider = 150;

    string m_strTemplate = "";
    Action<Node>? m_dress;
    Routine? m_loading;

    public static Stage On(Node stage) => stage.Find<Stage>() ?? stage.Add<Stage>();

    static CsMyHeroInfo MyHero => CsGameData.Instance.MyHeroInfo!;

    IEnumerable<Node> Models => Node.Children.Where(child => child.Layer == App.Layer(c_strLayer));

    /// <summary>The player's hero as he looks now.</summary>
    public void ShowHero() => ShowHero(MyHero.Job, () => new(MyHero));

    /// <summary>The player's hero trying on other wings.</summary>
    public void ShowHero(int nWingId) => ShowHero(MyHero.Job, () => new(MyHero) { WingId = nWingId });

    /// <summary>
    /// The player's hero trying on a costume, an effect or a mount. With 0 or null he keeps what he has; without a mount he stands.
    /// </summary>
    public void ShowHero(int nCostumeId, int nCostumeEffectId, string? strMount) => ShowHero(MyHero.Job, () =>
    {
        var look = new CsHeroCustomData(MyHero);
        look.SetCostum(nCostumeId != 0 ? nCostumeId : look.CostumeId, nCostumeEffectId != 0 ? nCostumeEffectId : look.CostumeEffectId);
        return look;
    }, model =>
    {
        if (model.Find<CsEquipment>() is { Look: { } look } equipment)
            equipment.CreateCostumeEffect(CsGameData.Instance.GetCostumeEffect(look.CostumeEffectId)); // also shown without a costume
        Saddle(model, strMount);
    });

    public void ShowHero(CsHeroInfo csHeroInfo) => ShowHero(csHeroInfo.Job, () => new(csHeroInfo));

    void ShowHero(CsJob? csJob, Func<CsHeroCustomData> look, Action<Node>? then = null) =>
        Show("GUI/Common/Character" + (csJob is { ParentJobId: not 0 } ? csJob.ParentJobId : csJob?.JobId ?? 0), model =>
        {
            Dress(model, look());
            then?.Invoke(model);
        });

    /// <summary>Puts the hero on a mount, or back on his feet.</summary>
    void Saddle(Node model, string? strMount)
    {
        var bRode = false;
        if (model.Find(c_strMount) is { } old)
        {
            bRode = true;
            old.DestroyNow();
        }
        var mount =
            strMount == null
                ? null
                : CsIngameData.Instance.LoadAsset<Template>("Prefab/MountObject/" + strMount)?.Create(model, c_strMount);
        if (mount != null)
            mount.SetLayerBelow(App.Layer(c_strLayer));
        if (bRode != (mount != null))
            model.Angles = new(0, mount == null ? c_flFront : c_flRider, 0);
        if (model.Find<Figure>() is { } figure)
            figure.Seat = CsForms.SeatOf(mount);
        if (model.Find<StageRider>() == null)
            model.Add<StageRider>();
        if (model.Find<Animator>() is { } animator)
            animator.Set("status", (int)(mount == null ? CsHero.EnAnimStatus.Idle : CsHero.EnAnimStatus.Riding));
    }

    static void Dress(Node model, CsHeroCustomData look)
    {
        if (model.Find<CsEquipment>() is not { } equipment)
            return;
        equipment.MidChangeEquipments(look, false);
        equipment.CreateWing(look, null, true);
    }

    /// <summary>Shows the model of a template. One that was shown here before reappears at once and is dressed again.</summary>
    public void Show(string strTemplate, Action<Node>? dress = null)
    {
        (m_strTemplate, m_dress) = (strTemplate, dress);
        Node.Active = true;
        if (Node.ActiveInTree)
            Shown();
    }

    // The model may be chosen before the page appears.
    protected override void Shown()
    {
        var strName = Path.GetFileName(m_strTemplate);
        foreach (var model in Models)
            model.Active = model.Name == strName;
        Stop(m_loading);
        if (Node.Find(strName) is { } known)
            m_dress?.Invoke(known);
        else if (strName != "")
            m_loading = Run(Load(strName));
    }

    IEnumerator<Wait> Load(string strName)
    {
        var request = CsUIData.Instance.LoadAssetAsync<Template>(m_strTemplate);
        yield return Wait.For(request);
        if (request.asset is not { } template)
            yield break;
        var model = template.Create(Node, strName);
        model.SetLayerBelow(App.Layer(c_strLayer));
        model.Tag = "Untagged";
        model.Angles = new(0, c_flFront, 0);
        m_dress?.Invoke(model);
    }

    public void Clear()
    {
        m_strTemplate = "";
        foreach (var model in Models)
            model.Destroy();
    }

    void IDrag.Drag(Pointer pointer)
    {
        foreach (var model in Models)
            model.Angles -= new Vector3(0, pointer.Delta.X * c_flDegreesPerUnit, 0);
    }
}

/// <summary>
/// The animation clip reports when the rider is in the saddle. In the world he can then move; on a stage he just sits there.
/// </summary>
public class StageRider : Component
{
    public void OnAnimMount() { } // already seated
}
