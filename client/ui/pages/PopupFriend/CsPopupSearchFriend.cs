/*
 * Searches heroes by name and sends a friend request to the one selected in the results.
 * OnClickSearchFriend checks the input and passes it to CsFriendManager. The answer arrives in
 * OnEventHeroSearchForFriendApplication, which replaces the results and clears the selection. Draw
 * builds the rows from these two fields, and the add button works only while a hero is selected.
 */
using System.Text.RegularExpressions;
using ClientCommon;

namespace Mrvn;

/// <summary>Finds a hero by name, to send him a friend request.</summary>
public partial class CsPopupSearchFriend : Popup
{
    const int c_nLongestName = 8;

    Template m_goToggleSearchFriendInfo;
    TextField m_inputField;
    /// <summary>
    /// Null until a search has been answered, empty when the answer held no hero. Draw shows a
    /// different text for each case.
    /// </summary>
    PDSearchHero[]? m_aFound;
    Guid m_guidSelectSearchFriendId;
    string m_strSearchValue = "";

    protected override object[] Sources => [Hub, CsFriendManager.Instance];

    /// <summary>
    /// Matches a single character that is not a digit, a Latin letter, a Hangul syllable or a
    /// Chinese character, so one hit is enough to refuse the name.
    /// </summary>
    [GeneratedRegex("[^0-9a-zA-Z가-힣一-鿿]")]
    private static partial Regex NotInNames { get; }

    protected override void InitializeUI()
    {
        GetLabel("ImageBackground/TextPopupName").Text = Text("A108_NAME_00004");
        m_inputField = Get<TextField>("ImageBackground/InputField");
        GetLabel("ImageBackground/InputField/Placeholder").Text = Text("A108_TXT_00002");
        m_inputField.Submitted.Set(_ => OnClickSearchFriend(m_inputField.Text));
        Bind("ImageBackground/ButtonSearch", "A108_BTN_SEARCH", () => OnClickSearchFriend(m_inputField.Text));
        Bind("ImageBackground/ButtonAdd", "A108_BTN_00020", OnClickSearchFriendApply);
    }

    protected override void Draw()
    {
        Rows.Fill(Get<Node>("ImageBackground/Scroll View/Viewport/Content"), m_goToggleSearchFriendInfo, m_aFound ?? [], DrawHero);
        GetLabel("ImageBackground/TextSearch").Text = m_aFound == null ? Text("A108_TXT_00003") : Text("A108_TXT_01009", m_strSearchValue);
        // The pattern covers both null and an empty array. One hero found hides the text.
        Get<Node>("ImageBackground/TextSearch").Active = m_aFound is not { Length: > 0 };
        UI.DisplayButtonInteractable(Get<Button>("ImageBackground/ButtonAdd"), m_guidSelectSearchFriendId != default);
    }

    void DrawHero(Node row, PDSearchHero hero)
    {
        UI.SetImage(row.Get("ImageJobIcon"), $"GUI/Common/ico_small_emblem_off_{hero.jobId}");
        GetLabel(row, "TextLevelName").Text = Text("A108_TXT_01024", hero.level, hero.name);
        GetLabel(row, "TextHeroId").Text = Text("A108_TXT_01036", hero.heroId);
        var toggle = row.Get<Toggle>();
        toggle.SetSilently(hero.heroId == m_guidSelectSearchFriendId);
        toggle.Changed.Set(bOn => OnValueChangedToggleSearchFriendInfo(bOn, hero.heroId));
    }

    void OnValueChangedToggleSearchFriendInfo(bool bOn, Guid guidHeroId)
    {
        // Only the selected hero's own row may clear the selection. If row A reports off after row
        // B has reported on, the id already belongs to B and stays.
        if (bOn)
            m_guidSelectSearchFriendId = guidHeroId;
        else if (m_guidSelectSearchFriendId == guidHeroId)
            m_guidSelectSearchFriendId = default;
        Redraw();
    }

    /// <summary>With a full friend list, the other reasons against a request don't matter.</summary>
    void OnClickSearchFriendApply()
    {
        if (CsFriendManager.Instance.FriendList.Count < Config.FriendMaxCount)
            CsFriendManager.Instance.Befriend(m_guidSelectSearchFriendId);
    }

    void OnClickSearchFriend(string strSearchValue)
    {
        if (strSearchValue.Length > c_nLongestName)
            return;
        // The first reason that applies wins. Spaces, ordinary or full-width, are tested before
        // the pattern, which would match them too and lead to the other message.
        var strWhyNot =
            strSearchValue == "" ? "A108_TXT_02012"
            : strSearchValue.AsSpan().ContainsAny(' ', '　') ? "A58_TXT_02024"
            : NotInNames.IsMatch(strSearchValue) ? "A58_TXT_02023"
            : null;
        if (strWhyNot != null)
        {
            Hub.OnEventToastMessage(EnToastType.Normal, Text(strWhyNot));
            return;
        }
        if (CsFriendManager.Instance.SendHeroSearchForFriendApplication(strSearchValue))
            m_strSearchValue = strSearchValue;
    }

    void OnEventHeroSearchForFriendApplication(PDSearchHero[] aFound)
    {
        // The selected hero need not be among the new results, so the selection goes with the old
        // ones.
        m_aFound = aFound;
        m_guidSelectSearchFriendId = default;
        Get<ScrollView>("ImageBackground/Scroll View").ToStart();
    }
}
