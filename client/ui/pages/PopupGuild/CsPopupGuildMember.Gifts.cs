/*
 * Prepares the donation and gift windows once, from the page's InitializeUI, and refreshes them
 * with each Draw that has a guild. The donation rows follow the game data, so their texts are
 * written once and later only the buttons change; the gift rows are filled from the manager's list
 * at each refresh. The notice marks on the page's two opening buttons are updated along with them,
 * even while the windows are closed. Donating sends a request, and the page redraws on
 * EventGuildDonate.
 */
namespace Mrvn;

// Donations to the guild, and gifts from it.
public partial class CsPopupGuildMember
{
    const int c_nGold = 1;
    const float c_flPale = .7f;

    void InitializeDonation()
    {
        var window = BindWindow("PopupGuildDonate");
        GetLabel(window, "TextPopupName").Text = Text("A58_TXT_00012");
        GetLabel(window, "TextDonate").Text = Text("A58_TXT_00013");
        GetLabel(window, "TextGuildGold").Text = Text("A58_TXT_00014");
        Bind("ButtonDedicate", "A58_BTN_00005", () => Get<Node>("PopupGuildDonate").Active = true);
        // DrawDonation finds these rows again as DonateItem0, DonateItem1 and so on, so the row
        // names and the order of the entries have to agree.
        Rows.Fill(window.Get("DonateList"), Data.GuildDonationEntryList, InitializeDonation);
    }

    void InitializeDonation(Node item, CsGuildDonationEntry entry)
    {
        var row = item.Get("ImageBackground");
        GetLabel(row, "Text").Text = entry.Name;
        GetLabel(row, "Exploit/Text").Text = Text("A58_TXT_00015");
        // A missing reward formats to an empty text, not to 0.
        GetLabel(row, "Exploit/TextValue").Text = $"{entry.GuildContributionPointReward?.Value:#,##0}";
        GetLabel(row, "Gold/Text").Text = Text("A58_TXT_00016");
        GetLabel(row, "Gold/TextValue").Text = $"{entry.GuildFundReward?.Value:#,##0}";
        GetLabel(row, "ButtonDonate/Text").Text = $"{entry.MoneyAmount:#,##0}";
        UI.SetImage(row.Get("ButtonDonate/ImageIcon"), entry.MoneyType == c_nGold ? "GUI/Common/ico_goods03" : "GUI/Common/ico_goods02");
        Bind(row.Get<Button>("ButtonDonate"), () => Manager.SendGuildDonate(entry.EntryId));
    }

    void DrawDonation()
    {
        // Without a VIP level the maximum is 0, which disables the donation buttons.
        var (window, nMost) = (Get<Node>("PopupGuildDonate/ImageBackground"), MyHero.VipLevel?.GuildDonationMaxCount ?? 0);
        GetLabel(window, "ImageBackgroundGold/TextValue").Text = $"{MyHero.Gold:#,##0}";
        GetLabel(window, "ImageBackgroundDia/TextValue").Text = $"{MyHero.Dia:#,##0}";
        GetLabel(window, "TextTodayCount").Text = Text("INPUT_SLASH", Manager.DailyGuildDonationCount, nMost);
        GetLabel(window, "TextGoldValue").Text = $"{Manager.Fund:#,##0}";
        // An entry that has no row in the window is skipped.
        foreach (var (i, entry) in Data.GuildDonationEntryList.Index())
            if (window.Find($"DonateList/DonateItem{i}/ImageBackground/ButtonDonate") is { } button)
            {
                // Both conditions count: after 3 donations of 3 the button is off even if the hero
                // could pay, and with donations left it is off when he can't.
                var bReady = Manager.DailyGuildDonationCount < nMost && CsGuildManager.CanPay(entry);
                UI.DisplayButtonInteractable(button.Get<Button>(), bReady);
                button.Get("ImageIcon").Rect.Alpha = bReady ? 1 : c_flPale;
            }
        Get<Node>("ButtonDedicate/ImageNotice").Active = Manager.CanDonate;
    }

    void InitializeRewards()
    {
        GetLabel(BindWindow("PopupGuildReward"), "TextPopupName").Text = Text("A58_TXT_00021");
        Bind("ButtonGuildReward", "A58_BTN_00010", () => Get<Node>("PopupGuildReward").Active = true);
    }

    void DrawRewards()
    {
        // A single gift that is ready is enough for the mark.
        Get<Node>("ButtonGuildReward/ImageNotice").Active = Manager.Gifts.Exists(gift => gift.State == EnGift.Ready);
        Rows.Fill(
            Get<Node>("PopupGuildReward/ImageBackground/Scroll View/Viewport/Content"),
            m_goGuildRewardItem,
            Manager.Gifts,
            DrawReward
        );
    }

    void DrawReward(Node row, CsGuildGift gift)
    {
        GetLabel(row, "TextName").Text = Text(gift.NameKey);
        GetLabel(row, "TextDescription").Text = Text(gift.DescriptionKey);
        if (gift.Reward() is { } reward)
            UI.DisplayItem(row.Get("ItemSlot"), reward, EnItemSlotSize.Medium);
        // A taken gift shows the text in place of the button. A ready one has a working button,
        // and any other state a visible but disabled one.
        var button = row.Get<Button>("ButtonReceive");
        GetLabel(button.Node, "Text").Text = Text("A58_BTN_00011");
        GetLabel(row, "TextReceiveComplete").Text = Text("A58_TXT_00030");
        (button.Node.Active, row.Get("TextReceiveComplete").Active) = (gift.State != EnGift.Taken, gift.State == EnGift.Taken);
        UI.DisplayButtonInteractable(button, gift.State == EnGift.Ready);
        Bind(button, gift.Take);
    }
}
