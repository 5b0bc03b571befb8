using System.Globalization;

namespace Mrvn;

public enum EnEquipType { Weapon = 1, Armor, Face, Hair }

/// <summary>
/// Dresses the model of a hero by its <see cref="CsHeroCustomData"/>. Each part is a node below the hero, named after its
/// template; the figure wears it as long as it is shown.
/// </summary>
public partial class CsEquipment : Component
{
    CsHeroCustomData? m_csHeroCustomData;
    Node? m_goArmor;
    Node? m_goWeapon;
    Node? m_goFace;
    Node? m_goHair;
    Node? m_goCostumeEffect;
    bool m_bHelmet;

    /// <summary>The close-up quality of menus; its templates are other ones.</summary>
    bool m_bMid;
    bool m_bInGame;
    internal float m_flLegsLengthOffset;

    public float LegsLengthOffset => m_flLegsLengthOffset;

    string Root => m_bMid ? "Prefab/SelectHero/" : "Prefab/";

    public static string GetTemplateName(EnEquipType enType, int nJobId, int nGearId) => enType switch
    {
        EnEquipType.Weapon or EnEquipType.Armor when nGearId > 0 => CsGameData.Instance.GetMainGear(nGearId)?.TemplateName ?? "",
        EnEquipType.Weapon => Number(nJobId * 1000 + (nGearId == -1 ? 108 : 100)),
        EnEquipType.Armor => nGearId == -1 ? "108" : "100",
        EnEquipType.Hair => nGearId == -1 ? "3" : Number(nGearId + 1),
        _ => "",
    };

    static string Number(int n) => n.ToString(CultureInfo.InvariantCulture);

    public void ChangeWeapon(int nJobId, int nWeaponId, int nEnchantLevel) => Wear(ref m_goWeapon, "HeroWeapon/", GetTemplateName(EnEquipType.Weapon, nJobId, nWeaponId));

    public void ChangeArmor(int nJobId, int nArmorId, int nHairId, int nEnchantLevel)
    {
        var strName = GetTemplateName(EnEquipType.Armor, nJobId, nArmorId);
        if (m_goArmor != null && m_goArmor.Name == strName)
            ShowBody();
        else
        {
            Wear(ref m_goArmor, $"HeroArmor/{nJobId}/", strName);
            RemoveEquipment(EnEquipType.Face);
            ChangeFace(nJobId, strName, m_bMid);
            RemoveEquipment(EnEquipType.Hair);
            ChangeHair(nJobId, nJobId == (int)EnJob.Witch && strName is "104" or "105" or "106" or "107" ? 1 : nHairId, m_bMid);
        }
        CsCustomizingManager.Instance.SetMyHeroCustom(m_csHeroCustomData!, Node, m_bMid);
    }

    void ShowBody()
    {
        foreach (var part in (ReadOnlySpan<Node?>)[m_goArmor, m_goFace, m_goHair])
            if (part != null)
                part.Active = true;
    }

    public void ChangeFace(int nJobId, string strArmorName, bool bMid)
    {
        (var nFace, m_bHelmet) = FaceUnder((EnJob)nJobId, strArmorName);
        Log.Info($"ChangeFace   : {nFace} , {m_bHelmet}");
        Wear(ref m_goFace, $"HeroFace/{nJobId}/", Number(nFace));
    }

    static (int Face, bool Helmet) FaceUnder(EnJob enJob, string strArmorName) => (enJob, strArmorName) switch
    {
        (EnJob.Gaia or EnJob.Deva, "108") => (3, true),
        (EnJob.Gaia or EnJob.Deva, "107") => (2, true),
        (EnJob.Asura, "108") => (3, false),
        (EnJob.Asura, "107") => (2, true),
        (EnJob.Asura, "106") => (1, true),
        (EnJob.Witch, "108") => (3, false),
        (EnJob.Witch, "107") => (2, false),
        _ => (1, false),
    };

    public void ChangeHair(int nJobId, int nHairId, bool bMid)
    {
        if (m_bHelmet)
        {
            Log.Info($"ChangeHair    No Hair  >>  Equipted a Helmet : {m_bHelmet}");
            return;
        }
        var strName = GetTemplateName(EnEquipType.Hair, nJobId, nHairId);
        Log.Info($"ChangeHair    : {nHairId} , {strName}");
        Wear(ref m_goHair, $"HeroHair/{nJobId}/", strName);
    }

    public void ChangeCostum(CsCostume csCostume, CsCostumeEffect? csCostumeEffect)
    {
        var nJobId = m_csHeroCustomData!.JobId;
        Log.Info($"ChangeCostum             JobId = {nJobId}");
        Wear(ref m_goArmor, $"HeroArmor/{nJobId}/", csCostume.TemplateName);
        RemoveEquipment(EnEquipType.Face);
        RemoveEquipment(EnEquipType.Hair);
        if (csCostume.CostumeDisplayList.Find(display => display.JobId == nJobId) is { } display)
        {
            m_bHelmet = false;
            Wear(ref m_goFace, $"HeroFace/{nJobId}/", display.FaceTemplateName);
            Wear(ref m_goHair, $"HeroHair/{nJobId}/", display.HairTemplateName);
        }
        else
            Log.Info("ChangeCostum    csCostumeDisplay == null");
        CreateCostumeEffect(csCostumeEffect);
        CsCustomizingManager.Instance.SetMyHeroCustom(m_csHeroCustomData, Node, m_bMid);
    }

    public void CreateCostumeEffect(CsCostumeEffect? csCostumeEffect)
    {
        RemoveCostumeEffect();
        if (csCostumeEffect == null || CsRes.Load<Template>("Prefab/CostumeEffect/" + csCostumeEffect.TemplateName) is not { } template)
            return;
        m_goCostumeEffect = template.Create(Node, csCostumeEffect.TemplateName);
        m_goCostumeEffect.LocalPosition = Vector3.UnitY;
        m_goCostumeEffect.SetLayerBelow(Node.Layer);
    }

    public void RemoveCostumeEffect() => Remove(ref m_goCostumeEffect);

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

    /// <summary>Puts on a part; the same one again is only shown. Without a template, nothing is worn.</summary>
    void Wear(ref Node? part, string strFolder, string strName)
    {
        if (part != null && part.Name == strName)
        {
            part.Active = true;
            return;
        }
        Remove(ref part);
        if (strName != "" && CsRes.Load<Template>(Root + strFolder + strName) is { } template)
            part = template.Create(Node, strName);
    }

    // At once: what comes next must not find the old one still on the figure.
    static void Remove(ref Node? part)
    {
        if (part != null)
            part.DestroyNow();
        part = null;
    }
}
