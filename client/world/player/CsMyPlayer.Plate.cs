/*
 * Creates the plate above the hero or his cart and keeps it in m_rtfHUD, which ViewHUD switches on
 * and off. When the guild, nation war state or title changes, UpdateHUD requests a whole new plate
 * from current data instead of editing the old one.
 */
namespace Mrvn;

// The hero's name plate.
public partial class CsMyPlayer
{
    public void CreateMyHeroHUD()
    {
        Log.Info("CsMyPlayer.CreateMyHeroHUD()");
        // The remaining time is compared with the clock: 100 at time 90 leaves 10, so the flag is
        // set. This line can't clear it.
        m_bDistortion |= m_csMyHeroInfo!.RemainingDistortionTime - Time.Real > 0;
        m_rtfHUD = ToUI.OnEventCreateHeroHUD(
            m_csMyHeroInfo, CsGuildManager.Instance.GuildName, CsGuildManager.Instance.GuildMemberGrade?.MemberGrade ?? 0,
            CsSecretLetterQuestManager.Instance.PickedLetterGrade, CsMysteryBoxQuestManager.Instance.PickedBoxGrade, m_bDistortion, false,
            m_enNationWarPlayerState,
            m_csMyHeroInfo.GetMyNationNoblesseInstance(HeroId)?.NoblesseId ?? 0,
            CsTitleManager.Instance.DisplayTitleId
        );
    }

    // On a tamed monster, only the hero's body is hidden.
    protected override bool IsOutOfPicture => !m_bView && !IsTransformationStateTame();

    public void ViewHUD(bool bView)
    {
        if (m_rtfHUD != null)
            m_rtfHUD.Node.Active = bView;
    }

    public void NetMyGuildHUDUpdate()
    {
        Log.Info("NetMyGuildHUDUpdate");
        UpdateHUD();
    }

    /// <summary>While the hero is driving a cart, only the cart has a name plate.</summary>
    void UpdateHUD()
    {
        // If he is riding but CartInstance is null, he gets his own plate.
        if (CsCartManager.Instance.IsMyHeroRidingCart && m_csMyHeroInfo!.CartInstance is { } cart)
            m_rtfHUD = ToUI.OnEventCreateCartHUD(cart.instanceId);
        else
            CreateMyHeroHUD();
    }

    public void NetEventNationWarChangeState()
    {
        Log.Info("MyPlayer.NetEventNationWarChangeState ");
        UpdateHUD();
    }

    public void NetEventDisplayTitleChange()
    {
        Log.Info("MyPlayer.NetEventDisplayTitleSet()");
        UpdateHUD();
    }
}
