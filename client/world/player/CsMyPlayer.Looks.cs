/*
 * Keeps the hero's model in step with what the hero wears, and hides or shows it for staged
 * scenes. DressUp builds m_csHeroCustomData from the hero info; the costume, wing and gear
 * handlers write their change into it and then have m_csEquipment update the model. They use that
 * data without a null check, so DressUp has to run first. Without m_csEquipment, only the data
 * changes.
 */
namespace Mrvn;

// What the hero wears, and whether the hero is visible.
public partial class CsMyPlayer
{
    void DressUp()
    {
        // Replaces the old object, so anything that the handlers wrote only there is gone.
        m_csHeroCustomData = new(m_csMyHeroInfo!);
        if (m_csEquipment == null)
            return;
        Redress();
        m_csEquipment.CreateArtifact(m_csHeroCustomData, CsArtifactManager.Instance.EquippedArtifactNo);
        m_csEquipment.CreateWing(m_csHeroCustomData, m_trPivotHUD, false);
    }

    void Redress()
    {
        if (m_csEquipment != null)
            m_csEquipment.MidChangeEquipments(m_csHeroCustomData!, true);
    }

    public void NetEventCostumeEquip(int nCostumeId, int nCostumeEffectId)
    {
        m_csHeroCustomData!.SetCostum(nCostumeId, nCostumeEffectId);
        Redress();
    }

    public void NetEventCostumeEffectApply(int nCostumeEffectId)
    {
        // The costume id is passed back unchanged; only the effect is created anew, without a
        // Redress.
        m_csHeroCustomData!.SetCostum(m_csHeroCustomData.CostumeId, nCostumeEffectId);
        if (m_csEquipment != null)
            m_csEquipment.CreateCostumeEffect(Data.CostumeEffectList.Find(effect => effect.CostumeEffectId == nCostumeEffectId));
    }

    public void NetEventCostumeUnequip() => NetEventCostumeEquip(0, 0);

    public void NetEventArtifactEquip()
    {
        if (m_csEquipment != null)
            m_csEquipment.CreateArtifact(m_csHeroCustomData!, CsArtifactManager.Instance.EquippedArtifactNo);
    }

    void OnEventWingEquip()
    {
        m_csHeroCustomData!.WingId = m_csMyHeroInfo!.EquippedWingId;
        if (m_csEquipment != null)
            m_csEquipment.CreateWing(m_csHeroCustomData, m_trPivotHUD, false);
    }

    void OnEventMainGearChanged(EnMainGearCategory enMainGearCategory, CsHeroMainGear? csHeroMainGear)
    {
        // Null gear becomes a default id with gear 0 and level 0, which overwrites the previous
        // piece.
        var (guid, nGearId, nEnchantLevel) = (
            csHeroMainGear?.Id ?? default,
            csHeroMainGear?.MainGear.MainGearId ?? 0,
            csHeroMainGear?.EnchantLevel ?? 0
        );
        // Stored even in flight, so that the next Redress shows the new piece.
        if (enMainGearCategory == EnMainGearCategory.Armor)
            m_csHeroCustomData!.SetArmor(guid, nGearId, nEnchantLevel);
        else if (enMainGearCategory == EnMainGearCategory.Weapon)
            m_csHeroCustomData!.SetWeapon(guid, nGearId, nEnchantLevel);
        if (!IsTransformationStateFlight()) // dressing also sets the height above the ground
            Redress();
    }

    protected virtual void OnEventMyHeroLevelUp()
    {
        // AttackByHit skips the HP of hits timed before this, so an earlier one can't overwrite
        // it.
        m_flHpChangeTime = Time.Now;
        foreach (var monster in Data.ListMonsterObjectInfo.OfType<CsMonster>())
            monster.OnEventMyHeroLevelUp();
        PlayOnMe("LevelUP", 2.5f);
    }

    /// <summary>Shows or hides the hero and everything attached, for staged scenes.</summary>
    public void MyHeroView(bool bView)
    {
        // Calls aren't counted: a single true undoes any number of false.
        if (bView == m_bView)
            return;
        m_bView = bView;
        if (bView)
            ViewMyHero();
        else
            HideMyHero();
    }

    void ViewMyHero()
    {
        Log.Info($"CsMyPlayer.ViewHero        m_rtfHUD = {m_rtfHUD}");
        ViewHUD(true);
        if (m_csEquipment != null)
            m_csEquipment.ViewEquipments();
        CreateShadow(true);
        ShowForm();
    }

    void HideMyHero()
    {
        Log.Info("CsMyPlayer.HideHero");
        HideLooks();
        ViewHUD(false);
    }
}
