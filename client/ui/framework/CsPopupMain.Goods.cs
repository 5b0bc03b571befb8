/*
 * Keeps the frame's goods, notice marks and warehouse lock up to date by polling the hero's data.
 * FindGoods must run first, as it looks up the labels and the lock that the other methods use.
 * Goods are rewritten only when a value differs, and marks are checked about once a second. The
 * lock sits on a toggle that other menus use too, so CheckWarehouse also has to consider which
 * menu is shown.
 */
namespace Mrvn;

// The player's goods above the tabs, the marks on the tabs, and the lock of the warehouse.
public partial class CsPopupMain
{
    const int c_nWarehouseVipLevel = 1;

    /// <summary>What has something to do for the player.</summary>
    static readonly Dictionary<EnSubMenu, Func<bool>> s_dicNotice = new()
    {
        [EnSubMenu.Costume] = () => CsCostumeManager.Instance.CheckCostumeEnchant(),
        [EnSubMenu.Skill] = () => MyHero.CheckNoticeSkill(),
        [EnSubMenu.MainGearEnchant] = () => MyHero.CheckNoticeMainGearEnchant(),
        [EnSubMenu.SubGearLevelUp] = () => MyHero.CheckNoticeSubGearLevelUp(),
        [EnSubMenu.SubGearSoulstone] = () => MyHero.CheckNoticeSubGearSoulstone(),
        [EnSubMenu.SubGearRune] = () => MyHero.CheckNoticeSubGearRune(),
        [EnSubMenu.Mail] = () => MyHero.CheckNoticeMail(),
        [EnSubMenu.MountLevelUp] = () => MyHero.CheckMountLevelUp(),
        [EnSubMenu.MountAwakening] = () => MyHero.CheckMountAwakeningLevelUp(),
        [EnSubMenu.WingEnchant] = () => MyHero.CheckWingEnchant(),
        [EnSubMenu.WingEquipment] = () => MyHero.CheckWingInstall(),
        [EnSubMenu.VipInfo] = () => MyHero.CheckVipRewardsReceivable(),
        [EnSubMenu.Class] = () => MyHero.CheckRankReward(),
        [EnSubMenu.ClassSkill] = () => MyHero.CheckRankSkillLevelUp(),
        [EnSubMenu.RankingIndividual] = () => MyHero.CheckRanking(),
        [EnSubMenu.GuildMember] = () => CsGuildManager.Instance.CheckGuild(),
        [EnSubMenu.GuildEvent] = () => CsGuildManager.Instance.CheckWeeklyObjectiveSettingEnabled(),
        [EnSubMenu.NationInfo] = () => MyHero.CheckNation(),
        [EnSubMenu.Accomplishment] = () => CsAccomplishmentManager.Instance.CheckAccomplishmentNotice(),
        [EnSubMenu.CardCollection] = () => CsCreatureCardManager.Instance.CheckCreatureCardCollictionNotice(),
        [EnSubMenu.Biography] = () => CsBiographyManager.Instance.CheckBiographyNotices(),
        [EnSubMenu.FriendBlessing] = () => CsBlessingQuestManager.Instance.CheckProspectQuest(),
    };

    Label m_textGold;
    Label m_textOwnDia;
    Label m_textUnOwnDia;
    Label m_textSoulPowder;
    Image? m_imageWarehouseLock;
    (long Gold, int OwnDia, int UnOwnDia, int SoulPowder)? m_goods;
    /// <summary>
    /// When the marks were last checked, in Time.Now seconds.
    /// </summary>
    float m_flTime;

    void FindGoods()
    {
        m_textGold = FindGood("TextGold");
        m_textOwnDia = FindGood("TextOwnDia");
        m_textUnOwnDia = FindGood("TextUnOwnDia");
        m_textSoulPowder = FindGood("TextSoulPowder");
        // The tab is looked up in the Character menu's data, whichever menu is shown. Without a
        // warehouse entry there the lock stays null, and CheckWarehouse does nothing.
        var tab = WarehouseTab();
        m_imageWarehouseLock = tab != null ? tab.Find<Image>("ImageLock") : null;
    }

    Label FindGood(string strName)
    {
        var label = m_trBackground.Get<Label>(strName);
        UI.SetFont(label);
        return label;
    }

    // Whatever changes them, the bar shows it: they are compared once a frame.
    void UpdateResources()
    {
        var goods = (MyHero.Gold, MyHero.OwnDia, MyHero.UnOwnDia, MyHero.SoulPowder);
        // m_goods is null at first, so the first call always fills the labels. Later a change of
        // one value rewrites all four.
        if (goods == m_goods)
            return;
        m_goods = goods;
        // The format groups thousands and keeps a zero: 1234567 becomes 1,234,567 where the
        // culture uses commas, and 0 stays 0.
        m_textGold.Text = goods.Gold.ToString("#,##0");
        m_textOwnDia.Text = goods.OwnDia.ToString("#,##0");
        m_textUnOwnDia.Text = goods.UnOwnDia.ToString("#,##0");
        m_textSoulPowder.Text = goods.SoulPowder.ToString("#,##0");
    }

    // Cards are paid with soul powder.
    void MenuGoodsCheck()
    {
        if (MainMenu != EnMainMenu.Collection)
            return;
        // UpdateResources writes to both labels whether they are visible or not, so the powder is
        // current when it appears.
        m_textGold.Node.Active = false;
        m_textSoulPowder.Node.Active = true;
    }

    void UpdateNotices()
    {
        // After a check at 10.0 the next one runs in the first frame later than 11.0. Marks that
        // PrepareTab has turned off come back only with such a check.
        if (Time.Now <= m_flTime + 1)
            return;
        m_flTime = Time.Now;
        // The position in the list is also the number in the toggle's name. Menus without an entry
        // in s_dicNotice are left alone.
        foreach (var (nIndex, csSubMenu) in m_csMainMenu!.SubMenuList.Index())
            if (s_dicNotice.TryGetValue(csSubMenu.EnSubMenu, out var check))
                SetNoticeSubMenu(nIndex, check());
    }

    void SetNoticeSubMenu(int nIndex, bool bOn) => Tab(nIndex).Get<Node>("ImageNotice").Active = bOn;

    /// <summary>The tabs of a menu are numbered in their order, from 1.</summary>
    Toggle? WarehouseTab() =>
        CsGameData.Instance.GetMainMenu((int)EnMainMenu.Character)?.GetSubMenu((int)EnSubMenu.Warehouse) is { } csSubMenu ? Tab(csSubMenu.SortNo - 1) : null;

    void CheckWarehouse()
    {
        if (m_imageWarehouseLock == null)
            return;
        // At VIP level 0 the tab is locked, from level 1 it is open. In any other menu the same
        // toggle is an ordinary tab, so the lock is hidden there.
        var bLocked = MyHero.VipLevel.VipLevel < c_nWarehouseVipLevel && MainMenu == EnMainMenu.Character;
        m_imageWarehouseLock.Node.Active = bLocked;
        // Not null here, since the lock was found through this very tab.
        WarehouseTab()!.Interactable = !bLocked;
    }
}
