/*
 * Lists the level rewards and sends the claim for one of them. Draw runs again after a claim or a
 * level-up, the two changes that StateOf depends on.
 */
namespace Mrvn;

/// <summary>A reward every few levels.</summary>
public class CsLevelUpReward : CsPopupSub
{
    Template m_goRewardItem;

    protected override void InitializeUI() => GetLabel("TextInfo").Text = Text("A37_TXT_00001");

    [Hears("EventLevelUpRewardReceive", "EventMyHeroLevelUp")]
    protected override void Draw() =>
        Rows.Fill(
            Get<Node>("Scroll View/Viewport/Content"),
            m_goRewardItem,
            Data.LevelUpRewardEntryList,
            DrawEntry
        );

    /// <summary>
    /// A claimed entry stays Taken whatever the level. Otherwise the required level itself
    /// suffices: at level 10, an entry for 10 is Ready and one for 15 is Later.
    /// </summary>
    static EnGift StateOf(CsLevelUpRewardEntry entry) =>
        MyHero.ReceivedLevelUpRewardList.Contains(entry.EntryId) ? EnGift.Taken : MyHero.Level >= entry.Level ? EnGift.Ready : EnGift.Later;

    static void DrawEntry(Node row, CsLevelUpRewardEntry entry) => Gift.Draw(row, Text("A37_BTN_01001", entry.Level), "",
        entry.LevelUpRewardItemList.Select(item => item.ItemReward),
        StateOf(entry),
        () => CsCommandEventManager.Instance.SendLevelUpRewardReceive(entry.EntryId)
    );
}
