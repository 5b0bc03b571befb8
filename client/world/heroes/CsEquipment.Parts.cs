namespace Mrvn;

// Putting on and removing parts. If a part has no template, nothing is worn.
public partial class CsEquipment
{
    /// <summary>Default height of the hero's centre above the feet, for heroes that don't define their own.</summary>
    const float c_flUsualCenter = 1;

    /// <summary>
    /// Loads a part and passes it to onReady, or passes the worn one if it is the same. In menus, parts are available at once, even on
    /// models that aren't shown yet; in the world they load in the background.
    /// </summary>
    Routine? Wear(string strName, Node? goCached, string strFolder, Node? goWorn, Action<Node?> onReady)
    {
        if (goWorn != null && goWorn.Name == strName)
            onReady(goWorn);
        else if (m_bMid)
            onReady(Cache.LoadAsset<Template>(Path(strFolder, strName))?.Create(Node, strName));
        else if (goCached != null)
            onReady(goCached.Copy(Node, strName));
        else
            return Run(Load(strName, strFolder, onReady));
        return null;
    }

    IEnumerator<Wait> Load(string strName, string strFolder, Action<Node?> onReady)
    {
        var request = Cache.LoadAssetAsync<Template>(Path(strFolder, strName));
        if (request != null && !request.PollDone())
            yield return Wait.For(request);
        onReady(request?.asset?.Create(Node, strName));
    }

    string? Path(string strFolder, string strName) => strName == "" ? null : Root + strFolder + strName;

    // Faces and hair are small and load together with the armour.
    void Wear(ref Node? part, Dictionary<string, Node>? cache, string strFolder, int nJobId, string strName)
    {
        var goCached = m_bMid ? null : cache?.GetValueOrDefault(nJobId + strName);
        if (part != null && part.Name == strName)
            Put(ref part, part);
        else if (goCached != null)
            Put(ref part, goCached.Copy(Node, strName));
        else
            Put(ref part, Cache.LoadAsset<Template>(Path(strFolder, strName))?.Create(Node, strName));
    }

    // A part must be activated once, or the figure doesn't know that it is worn.
    void Put(ref Node? part, Node? go)
    {
        if (part != go)
            Remove(ref part);
        part = go;
        if (go == null)
            return;
        go.SetLayerBelow(Node.Layer);
        go.Active = true;
        go.Active = !m_bHidden;
    }

    // Destroyed immediately, because the next part mustn't find the old one still on the figure.
    static void Remove(ref Node? part)
    {
        if (part != null)
            part.DestroyNow();
        part = null;
    }

    public void CreateCostumeEffect(CsCostumeEffect? csCostumeEffect)
    {
        RemoveCostumeEffect();
        if (csCostumeEffect == null)
            return;
        Attach(ref m_goCostumeEffect, Node, "Prefab/CostumeEffect/", csCostumeEffect.TemplateName);
        if (m_goCostumeEffect != null)
            m_goCostumeEffect.Position = Node.Position + Vector3.UnitY * (Cache.HeroCenter == 0 ? c_flUsualCenter : Cache.HeroCenter);
    }

    /// <summary>Attaches the wings to the back. Without a pivot, they use the hero's own skeleton.</summary>
    public void CreateWing(CsHeroCustomData csHeroCustomData, Node? trPivot, bool bMenuCharacter)
    {
        RemoveWing();
        if (Data.GetWing(csHeroCustomData.WingId) is not { } wing)
            return;
        var flScale = (EnJob)csHeroCustomData.JobId switch { EnJob.Gaia => 2, EnJob.Asura => 1.6f, EnJob.Deva => 1.7f, _ => 1.5f };
        if (csHeroCustomData.JobId == (int)EnJob.Asura)
            trPivot = Node.Find("Bip01");
        else if (trPivot == null)
            trPivot = Node.Find("Bip001");
        if (trPivot == null || trPivot.Find($"{trPivot.Name} Pelvis/{trPivot.Name} Spine/{trPivot.Name} Spine1") is not { } back)
            return;
        Attach(ref m_goWing, back, "Prefab/WingObject/", wing.TemplateName);
        if (m_goWing == null)
            return;
        (m_goWing.LocalScale, m_goWing.Tag) = (new(flScale), Node.Tag);
        if (bMenuCharacter)
            m_goWing.SetLayerBelow(App.Layer("UIChar"));
    }

    public void CreateArtifact(CsHeroCustomData csHeroCustomData, int nArtifactNo)
    {
        Log.Info($"CreateArtifact {nArtifactNo}");
        RemoveArtifact();
        m_csHeroCustomData = csHeroCustomData;
        if (Data.GetArtifact(nArtifactNo) is not { } artifact)
            return;
        Attach(ref m_goArtifact, Node, "Prefab/ArteffectObject/", artifact.TemplateName);
        var flWidth = (EnJob)csHeroCustomData.JobId switch { EnJob.Gaia => 1.3f, EnJob.Deva => 1.1f, _ => 1 };
        if (m_goArtifact != null)
            m_goArtifact.LocalScale = new(flWidth, 1, flWidth);
    }

    /// <summary>While it exists, the fishing rod replaces the weapon in the hero's hands.</summary>
    public void CreateFishStaff(int nJobId)
    {
        RemoveFishStaff();
        Attach(ref m_goFishStaff, Node, "Prefab/FishStaff/", Number(nJobId));
    }

    void Attach(ref Node? part, Node parent, string strFolder, string strName) =>
        Put(ref part, Cache.LoadAsset<Template>(strFolder + strName)?.Create(parent, strName));

    public void RemoveEquipment(EnEquipType enType)
    {
        switch (enType)
        {
            case EnEquipType.Weapon: Remove(ref m_goWeapon); break;
            case EnEquipType.Armor: Remove(ref m_goArmor); break;
            case EnEquipType.Face: Remove(ref m_goFace); break;
            case EnEquipType.Hair: Remove(ref m_goHair); break;
        }
    }

    public void RemoveEquipments()
    {
        RemoveArtifact();
        RemoveWing();
        RemoveFishStaff();
        RemoveCostumeEffect();
        foreach (var enType in Enum.GetValues<EnEquipType>())
            RemoveEquipment(enType);
    }

    public void RemoveCostumeEffect() => Remove(ref m_goCostumeEffect);
    public void RemoveWing() => Remove(ref m_goWing);
    public void RemoveArtifact() => Remove(ref m_goArtifact);
    public void RemoveFishStaff() => Remove(ref m_goFishStaff);

    public void HideEquipments() => Show(false);
    public void ViewEquipments() => Show(true);

    void Show(bool bView)
    {
        m_bHidden = !bView;
        foreach (
            var part in (ReadOnlySpan<Node?>)
                [m_goWing, m_goArtifact, m_goArmor, m_goCostumeEffect, m_goWeapon, m_goFace, m_goHair, m_goFishStaff]
        )
            if (part != null)
                part.Active = bView;
    }
}
