/*
 * Turns a hero's outfit data into nodes for the weapon, the armour or costume, the face and the
 * hair. ChangeEquipments stores the outfit and quality, then starts the weapon and the body
 * separately; if the hero isn't shown, it only stores them, and Shown calls it again. Template
 * names are worked out from job and gear ids, Wear supplies the node at once or from a routine,
 * and a callback puts it on. Face and hair follow in the body's callback, since they depend on the
 * armour or costume being worn.
 */
using System.Globalization;

namespace Mrvn;

public enum EnEquipType { Weapon = 1, Armor, Face, Hair }

/// <summary>
/// Dresses a hero's model as described by its <see cref="CsHeroCustomData"/>. Each part is a node below the hero, named after its template;
/// the figure wears it for as long as the node is shown. Extra pieces, such as a cape, are part of the same template.
/// </summary>
public partial class CsEquipment : Component
{
    CsHeroCustomData? m_csHeroCustomData;

    /// <summary>The hero's current outfit.</summary>
    public CsHeroCustomData? Look => m_csHeroCustomData;
    Node? m_goArmor;
    Node? m_goWeapon;
    Node? m_goFace;
    Node? m_goHair;
    Node? m_goFishStaff;
    Node? m_goWing;
    Node? m_goCostumeEffect;
    Node? m_goArtifact;
    /// <summary>
    /// Set by ChangeFace and read by ChangeHair, so the face must be chosen first.
    /// </summary>
    bool m_bHelmet;

    /// <summary>Close-up quality, used in menus and for the player's hero. It has its own templates, which are available at once.</summary>
    bool m_bMid;
    bool m_bInGame;

    /// <summary>New parts stay hidden until <see cref="ViewEquipments"/> is called.</summary>
    bool m_bHidden;

    /// <summary>The outfit changed while the hero was hidden, so its parts are loaded when the hero is shown.</summary>
    bool m_bWaitsForShow;
    internal float m_flLegsLengthOffset;

    // Parts being loaded. A newer choice cancels them.
    Routine? m_corWeapon;
    /// <summary>
    /// Shared by armour and costume, so starting either one cancels the other's load.
    /// </summary>
    Routine? m_corArmor;

    public float LegsLengthOffset => m_flLegsLengthOffset;

    string Root => m_bMid ? "Prefab/SelectHero/" : "Prefab/";
    static CsIngameData Cache => CsIngameData.Instance;
    static CsGameData Data => CsGameData.Instance;

    protected override void Shown()
    {
        if (m_bWaitsForShow)
            ChangeEquipments(m_csHeroCustomData!, m_bMid, m_bInGame);
    }

    protected override void Destroyed()
    {
        RemoveEquipments();
        m_csHeroCustomData = null;
    }

    /// <summary>
    /// For weapons and armour, an id above 0 is looked up as gear, and an unknown one gives an
    /// empty name. Otherwise the name is calculated: for job 2, weapon -1 gives "2108" and weapon 0
    /// gives "2100"; hair -1 gives "3" and hair 0 gives "1".
    /// </summary>
    public static string GetTemplateName(EnEquipType enType, int nJobId, int nGearId) => enType switch
    {
        EnEquipType.Weapon or EnEquipType.Armor when nGearId > 0 => Data.GetMainGear(nGearId)?.TemplateName ?? "",
        EnEquipType.Weapon => Number(nJobId * 1000 + (nGearId == -1 ? 108 : 100)),
        EnEquipType.Armor => nGearId == -1 ? "108" : "100",
        EnEquipType.Hair => nGearId == -1 ? "3" : Number(nGearId + 1),
        _ => "",
    };

    static string Number(int n) => n.ToString(CultureInfo.InvariantCulture);

    /// <summary>
    /// Dresses the hero in the lower quality used in the world, where many heroes are visible at once. Parts may appear a moment later.
    /// </summary>
    public void LowChangEquipments(CsHeroCustomData csHeroCustomData) => ChangeEquipments(csHeroCustomData, bMid: false, bInGame: true);

    void ChangeEquipments(CsHeroCustomData csHeroCustomData, bool bMid, bool bInGame)
    {
        (m_csHeroCustomData, m_bMid, m_bInGame) = (csHeroCustomData, bMid, bInGame);
        m_bWaitsForShow = !Node.ActiveInTree;
        if (m_bWaitsForShow)
            return;
        CsCustomizingManager.Instance.SetCustomData(csHeroCustomData);
        // Taken off first because Wear keeps a part whose name matches, even if the new quality
        // would load it from another folder.
        RemoveEquipment(EnEquipType.Weapon);
        ChangeWeapon(csHeroCustomData.JobId, csHeroCustomData.WeaponId, csHeroCustomData.WeaponEnchantLevel);
        // Only the costume branch below creates an effect again, so an old one would otherwise
        // stay on over plain armour.
        RemoveCostumeEffect();
        RemoveEquipment(EnEquipType.Armor);
        if (Data.GetCostume(csHeroCustomData.CostumeId) is { } costume)
            ChangeCostum(costume, Data.GetCostumeEffect(csHeroCustomData.CostumeEffectId));
        else
            ChangeArmor(
                csHeroCustomData.JobId,
                csHeroCustomData.ArmorId,
                csHeroCustomData.CustomPresetHair,
                csHeroCustomData.ArmorEnchantLevel
            );
    }

    public void ChangeWeapon(int nJobId, int nWeaponId, int nEnchantLevel)
    {
        Stop(m_corWeapon);
        var strName = GetTemplateName(EnEquipType.Weapon, nJobId, nWeaponId);
        m_corWeapon = Wear(strName, Cache.Weapon.GetValueOrDefault(strName), "HeroWeapon/", m_goWeapon, CreateWeapon);
    }

    /// <summary>
    /// Followers are matched to the weapon's child nodes, so the weapon must be in place first.
    /// With null, the old weapon goes and its followers are deactivated.
    /// </summary>
    void CreateWeapon(Node? goWeapon)
    {
        Put(ref m_goWeapon, goWeapon);
        FindWeaponAttachFollowers();
    }

    public void ChangeArmor(int nJobId, int nArmorId, int nHairId, int nEnchantLevel)
    {
        Stop(m_corArmor);
        var strName = GetTemplateName(EnEquipType.Armor, nJobId, nArmorId);
        // Default armour names such as "100" are the same for each job, so the cache key starts
        // with the job: job 3 with "108" looks up "3108".
        m_corArmor = Wear(strName, Cache.Armor.GetValueOrDefault(nJobId + strName), $"HeroArmor/{nJobId}/", m_goArmor, goArmor =>
        {
            // Compared before Put, which overwrites m_goArmor. If the worn armour comes back, the
            // head is kept unless the face is missing.
            var bNew = goArmor != m_goArmor;
            Put(ref m_goArmor, goArmor);
            if (bNew || m_goFace == null)
                ChangeHead(nJobId, strName, nHairId);
            ShowLook();
        });
    }

    void ChangeHead(int nJobId, string strArmorName, int nHairId)
    {
        RemoveEquipment(EnEquipType.Face);
        ChangeFace(nJobId, strArmorName, m_bMid);
        // ChangeHair returns early under a helmet, so the old hair has to be removed here.
        RemoveEquipment(EnEquipType.Hair);
        // A Witch in armour "104" to "107" gets hair id 1, and so template "2", whatever hair was
        // chosen.
        ChangeHair(nJobId, nJobId == (int)EnJob.Witch && strArmorName is "104" or "105" or "106" or "107" ? 1 : nHairId, m_bMid);
    }

    void ShowLook() => CsCustomizingManager.Instance.SetMyHeroCustom(m_csHeroCustomData!, Node, m_bMid);

    public void ChangeFace(int nJobId, string strArmorName, bool bMid)
    {
        (var nFace, m_bHelmet) = FaceUnder((EnJob)nJobId, strArmorName);
        Log.Info($"ChangeFace   : {nFace} , {m_bHelmet}");
        Wear(ref m_goFace, Cache.Face, $"HeroFace/{nJobId}/", nJobId, Number(nFace));
    }

    /// <summary>
    /// For Asura, "107" gives face 2 and a helmet, so no hair is added, while "108" gives face 3
    /// and leaves the hair on. A name that isn't listed for the job gives face 1 without a helmet.
    /// </summary>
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
        Wear(ref m_goHair, Cache.Hair, $"HeroHair/{nJobId}/", nJobId, strName);
    }

    public void ChangeCostum(CsCostume csCostume, CsCostumeEffect? csCostumeEffect)
    {
        Stop(m_corArmor);
        var nJobId = m_csHeroCustomData!.JobId;
        Log.Info($"ChangeCostum             JobId = {nJobId}");
        // No cached node is passed, so outside menus a costume that isn't already worn loads in
        // the background.
        m_corArmor = Wear(csCostume.TemplateName, null, $"HeroArmor/{nJobId}/", m_goArmor, goArmor =>
        {
            Put(ref m_goArmor, goArmor);
            ChangeHead(nJobId, csCostume);
            CreateCostumeEffect(csCostumeEffect);
            ShowLook();
        });
    }

    void ChangeHead(int nJobId, CsCostume csCostume)
    {
        RemoveEquipment(EnEquipType.Face);
        RemoveEquipment(EnEquipType.Hair);
        // A costume without an entry for this job leaves the hero with neither face nor hair.
        if (csCostume.CostumeDisplayList.Find(display => display.JobId == nJobId) is not { } display)
        {
            Log.Info("ChangeCostum    csCostumeDisplay == null");
            return;
        }
        m_bHelmet = false;
        Wear(ref m_goFace, null, $"HeroFace/{nJobId}/", nJobId, display.FaceTemplateName);
        Wear(ref m_goHair, null, $"HeroHair/{nJobId}/", nJobId, display.HairTemplateName);
    }
}
