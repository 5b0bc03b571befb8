namespace Mrvn;

// Small talk: conversations that neither start nor end a quest, though they may offer choices.
public partial class CsPanelDialog
{
    static readonly string[] s_astrChoice = ["Button0", "Button1", "Button2"];

    CsNpcTalk? m_csNpcTalk;

    void OnEventNpcTalk(CsNpcTalk csNpcTalk) => Begin([new(csNpcTalk.NpcId, csNpcTalk.Words)], null, Fitting(csNpcTalk));

    /// <summary>A choice has opened a page, which would be covered by the conversation.</summary>
    void OnEventPopupOpen(EnMainMenu enMainMenu, EnSubMenu enSubMenu, CsHeroInfo? csHeroInfo)
    {
        if (m_csNpcTalk != null)
            Close(bShowMainUI: true);
    }

    /// <summary>If there are no choices, the key that advances the lines also ends the conversation.</summary>
    bool IsSaid => m_csNpcTalk is { Choices.Count: 0 } && !IsTyping;

    void HideChoices()
    {
        foreach (var strChoice in s_astrChoice)
            Show(GetRef(strChoice), false);
    }

    /// <summary>
    /// If there are more choices than buttons, the last button switches to the remaining ones, and finally back to the first.
    /// </summary>
    CsNpcTalk Fitting(CsNpcTalk talk)
    {
        if (talk.Choices.Count <= s_astrChoice.Length)
            return talk;
        var nShown = s_astrChoice.Length - 1;
        var rest = talk with { Choices = [.. talk.Choices.Skip(nShown), .. talk.Choices.Take(nShown)] };
        return talk with
        {
            Choices = [.. talk.Choices.Take(nShown), new(CsConfiguration.Instance.GetString("PUBLIC_BTN_OTHERS"), () => TurnTo(rest))],
        };
    }

    void TurnTo(CsNpcTalk rest)
    {
        HideChoices();
        ShowChoices(m_csNpcTalk = Fitting(rest));
    }

    void ShowChoices(CsNpcTalk talk)
    {
        TakeAnswer(talk.Choices.Count > 0);
        Show(m_trButtonCancel, true);
        foreach (var (choice, strButton) in talk.Choices.Zip(s_astrChoice))
            if (Bind(strButton, () => m_answer.Give(() => Choose(choice))) is var button && button != null)
            {
                UI.SetText(button.Get("Text"), choice.Caption, false);
                button.Active = true;
            }
        if (talk.Choices.Any(choice => choice.Now != null))
            WatchChoicesAsync(talk, m_csLifetime.Token).Forget();
    }

    async Task WatchChoicesAsync(CsNpcTalk talk, CancellationToken token)
    {
        while (m_csNpcTalk == talk)
        {
            foreach (var (choice, strButton) in talk.Choices.Zip(s_astrChoice))
                if (choice.Now?.Invoke() is var (strCaption, bOpen) && GetRef(strButton) is var button && button != null)
                {
                    UI.SetText(button.Get("Text"), strCaption, false);
                    UI.DisplayButtonInteractable(button.Get<Button>(), bOpen);
                    if (choice.IsPaid?.Invoke() == false)
                        button.Get<Label>("Text").Color = UI.ColorRed;
                }
            await CsTimer.Delay(1, token: token);
        }
    }

    void Choose(CsNpcChoice choice)
    {
        var talk = m_csNpcTalk;
        // The choice may have started the next conversation.
        if (choice.Choose() && m_csNpcTalk == talk && m_csQuestTalk == null)
            Close(bShowMainUI: true);
    }
}
