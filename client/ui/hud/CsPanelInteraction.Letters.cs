/*
 * Runs one popup per search. The start event creates it and starts a routine that turns the
 * letters until m_bCompletCheck is set, then shows the picked one and removes the popup.
 * Cancelling or leaving the place ends both early through ClosePopupSecretLetter.
 */
namespace Mrvn;

// Shuffles letters beside the hero while he searches a pocket, and finally shows the one he has picked.
public partial class CsPanelInteraction
{
    const string c_strPopupSecretLetter = "PopupSecretLetter";
    const int c_nLetters = 5;
    const float c_flTurn = 0.1f;
    const float c_flShow = 1;

    // Set by the template.
    Template? m_goPopupSecretLetter;
    Routine? m_IEnumeratorImageChange;

    /// <summary>A letter has been picked.</summary>
    bool m_bCompletCheck;

    static CsSecretLetterQuestManager Letters => CsSecretLetterQuestManager.Instance;

    void OnEventSecretLetterPickStart()
    {
        // Clears away an earlier search first, or its routine would go on and two popups would
        // have the same name.
        ClosePopupSecretLetter();
        m_bCompletCheck = false;
        if (m_goPopupSecretLetter != null)
            m_IEnumeratorImageChange = Run(
                SecretLetterImageChange(m_goPopupSecretLetter.Create(Node, c_strPopupSecretLetter), Letters.PickCount + 1)
            );
    }

    /// <summary>
    /// Only sets the flag. The routine sees it after its current wait, at most about 0.1 seconds
    /// later, and ends by itself.
    /// </summary>
    void OnEventSecretLetterPickCompleted() => m_bCompletCheck = true;

    [Hears("EventSecretLetterPickCanceled", "EventMyHeroSecretLetterPickCanceled", "EventPlaceLeft")]
    void ClosePopupSecretLetter()
    {
        Stop(m_IEnumeratorImageChange);
        m_IEnumeratorImageChange = null;
        var popup = Node.Find(c_strPopupSecretLetter);
        if (popup != null)
            popup.Destroy();
    }

    IEnumerator<Wait> SecretLetterImageChange(Node popup, int nCount)
    {
        GetLabel(popup, "ImageBackground/Text").Text = Text("A49_TXT_01001", nCount);
        // Counts 1, 2, 3, 4, 5 and back to 1, because 5 % 5 + 1 is 1.
        for (var nImage = 1; !m_bCompletCheck; nImage = nImage % c_nLetters + 1)
        {
            ShowLetter(popup, nImage);
            yield return Wait.Seconds(c_flTurn);
        }
        // The grade serves as the image number, so it must have an image among those that
        // ShowLetter can load.
        ShowLetter(popup, Letters.PickedLetterGrade);
        yield return Wait.Seconds(c_flShow);
        popup.Destroy();
        m_IEnumeratorImageChange = null;
    }

    static void ShowLetter(Node popup, int nImage) =>
        UI.SetImage(popup.Get("ImageBackground/ImageScroll"), $"GUI/MainUI/ico_quest_scroll0{nImage}");
}
