namespace Mrvn;

// The hero's visibility: tag, model and name plate.
public partial class CsOtherPlayer
{
    const string c_strTagHero = "Hero";
    const string c_strTagEnemyHero = "EnemyHero";

    static CsGameData Data => CsGameData.Instance;

    /// <summary>While the hero is driving a cart, only the cart has a name plate.</summary>
    void CreateHeroHUD()
    {
        if (IsTransformationStateCart())
            return;
        m_rtfHUD = CsGameEventToUI.Instance.OnEventCreateHeroHUD(
            m_csHeroBase!, m_strGuildName, m_nGuildMemberGrade, m_nPickedSecretLetterGrade, m_nPickedMysteryBoxGrade,
            m_bDistortion, m_bSafeMode, m_enNationWarPlayerState, NoblesseId, m_nDisplayTitleId);
    }

    /// <summary>The hero's office in its nation; 0 for none.</summary>
    int NoblesseId =>
        m_csMyHeroInfo?.GetNationInstance(NationId)?.GetNationNoblesseInstanceByHeroId(HeroId)?.NoblesseId ?? 0;

    /// <summary>Only heroes with the enemy tag can be attacked.</summary>
    public void SetHeroTagSetting()
    {
        var bWasEnemy = Node.Tag == c_strTagEnemyHero;
        (Node.Layer, Node.Tag) = (App.Layer("Hero"), c_strTagHero);
        if (!m_bSafeMode && !m_bDistortion && (IsContinentRule ? CsNationWarManager.Instance.IsEnemyNation(NationId) : IsArena))
            Node.Tag = c_strTagEnemyHero;
        else if (m_bSafeMode || m_bDistortion || bWasEnemy)
            ResetTarget(); // a new ally, for example, would be attacked in vain
    }

    void ResetTarget()
    {
        if (IsTarget)
            Ingame?.TartgetReset();
    }

    int MyLocationId => m_csMyHeroInfo?.LocationId ?? 0;
    bool IsContinentRule => Ingame?.IsContinent() == true || Data.UndergroundMaze?.LocationId == MyLocationId;

    /// <summary>Places where everyone fights everyone.</summary>
    bool IsArena =>
        MyLocationId == Data.FieldOfHonor?.LocationId
        || MyLocationId == Data.InfiniteWar?.Location?.LocationId
        || MyLocationId == Data.TeamBattlefield?.Location?.LocationId;

    /// <summary>
    /// Shows or hides the hero according to the player's options. With bChangEquipment it is dressed again even if hidden.
    /// </summary>
    public void SetHeroViewSetting(bool bChangEquipment)
    {
        if (IsTarget || IsWanted)
        {
            ViewHero(bChangEquipment);
            return;
        }
        if (bChangEquipment)
            ViewHero(true);
        HideHero();
    }

    bool IsWanted
    {
        get
        {
            var enFilter = CsIngameData.Instance.UserViewFilter;
            if (Ingame?.IsContinent() == true)
                return enFilter != (CsNationWarManager.Instance.IsEnemyNation(NationId) ? EnUserViewFilter.Other : EnUserViewFilter.Enemy);
            return enFilter != EnUserViewFilter.Other || CsDungeonKind.Now is { IsAgainstHeroes: true };
        }
    }

    public void ViewHero(bool bChangEquipment)
    {
        m_bView = true;
        if (m_csEquipment != null)
        {
            m_csEquipment.ViewEquipments();
            if (bChangEquipment)
                Dress(m_csEquipment);
        }
        CreateShadow(false);
        ShowForm();
    }

    void Dress(CsEquipment csEquipment)
    {
        csEquipment.CreateArtifact(m_csHeroCustomData!, m_nEquippedArtifactNo);
        csEquipment.CreateWing(m_csHeroCustomData!, m_trPivotHUD, false);
        csEquipment.LowChangEquipments(m_csHeroCustomData!);
    }

    /// <summary>Hides the hero, unless it is the selected target.</summary>
    public void HideHero()
    {
        if (IsTarget || !m_bView)
            return;
        m_bView = false;
        HideLooks();
    }

    public void SelectHero(bool bSelect)
    {
        if (bSelect)
            ViewHero(false);
        else
            SetHeroViewSetting(false);
    }

    public void ChangeViewHero(bool bView)
    {
        if (bView == m_bView)
            return;
        if (bView)
            SetHeroViewSetting(false);
        else
            HideHero();
    }

    public void OnEventHideOptionChange() => SetHeroViewSetting(false);
}
