/*
 * Asks before releasing the selected creature and previews the food that comes back. The preview
 * is computed on the client from the creature's total experience, while the release itself is only
 * a request sent through Manager. Whether the creature is still in use is checked on confirmation,
 * not when the question opens.
 */
namespace Mrvn;

// Releasing a creature. It returns part of its experience as food.
public partial class CsPopupCreatureTraining
{
    /// <summary>
    /// Divisor that turns the configured rate into a fraction: 5000 gives 0.5.
    /// </summary>
    const float c_flRateWhole = 10000;

    Node m_trPopupRelease;

    void InitializeRelease()
    {
        m_trPopupRelease = InitializeQuestion("PopupRelease");
        GetLabel(m_trPopupRelease, "ImageBackground/TextDescription").Text = Text("A146_TXT_00028");
        GetLabel(m_trPopupRelease, "ImageBackground/FrameReward/TextReward").Text = Text("A146_TXT_00034");
        Bind("PopupRelease/ImageBackground/ButtonCancel", "PUBLIC_BTN_NO", () => m_trPopupRelease.Active = false);
        Bind("PopupRelease/ImageBackground/ButtonOK", "PUBLIC_BTN_YES", OnClickButtonReleaseOK);
    }

    void OnClickButtonRelease()
    {
        // The hero's last creature can't be released, so the question does not even open.
        if (Manager.HeroCreatureList.Count <= 1)
        {
            Toast("A146_TXT_00032");
            return;
        }
        m_trPopupRelease.Active = true;
        var listReward = GetReleaseRewards(UI.ChosenCreature!);
        m_trPopupRelease.Get("ImageBackground/FrameReward").Active = listReward.Count > 0;
        Rows.Fill(m_trPopupRelease.Get("ImageBackground/FrameReward/RewardList"), listReward, (slot, reward) =>
        {
            UI.DisplayItem(slot, reward.Food, true, reward.Count);
            Bind(slot.Get<Button>(), () => Hub.OnEventOpenPopupItemInfo(reward.Food));
        });
    }

    /// <summary>Uses the largest portions first. A remainder smaller than the smallest portion is lost.</summary>
    static List<(CsItem Food, int Count)> GetReleaseRewards(CsHeroCreature creature)
    {
        // Exp counts only within the current level, so the requirements of all lower levels are
        // added. At level 3 with 40 experience, and 100 and 200 needed for levels 1 and 2, the
        // total is 340.
        var nExp =
            creature.Exp + Data.CreatureLevelList.Where(level => level.Level < creature.Level).Sum(level => level.NextLevelUpRequiredExp);
        var nLeft = (int)(Config.CreatureReleaseExpRetrievalRate / c_flRateWhole * nExp);
        List<(CsItem, int)> listReward = [];
        // With 170 left and foods worth 500, 100 and 50, the first is skipped, the others give one
        // each, and 20 remains. Foods worth 0 are filtered out because they would divide by zero.
        // Of two foods with equal worth only the first can appear.
        foreach (
            var food in Data
                .ItemList.Where(item => item.EnItemType == EnItemType.CreatureFood && item.Value1 > 0)
                .OrderByDescending(item => item.Value1)
        )
        {
            if (nLeft / food.Value1 is > 0 and var nCount)
                listReward.Add((food, nCount));
            nLeft %= food.Value1;
        }
        return listReward;
    }

    void OnClickButtonReleaseOK()
    {
        // A creature that takes part or cheers must be sent to rest first. The question then stays
        // open, and closes only once a request was sent.
        var creature = UI.ChosenCreature!;
        if (creature.InstanceId == Manager.ParticipatedCreatureId)
            Toast("A146_TXT_00045");
        else if (creature.Cheered)
            Toast("A146_TXT_00044");
        else if (Manager.SendCreatureRelease(creature.InstanceId))
            m_trPopupRelease.Active = false;
    }
}
