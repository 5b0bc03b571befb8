namespace Mrvn;

// What the hero does by itself, and the button that ends it.
public partial class CsPanelQuest
{
    Button m_buttonAutoCancel;

    /// <summary>What the button stops.</summary>
    EnAutoStateType m_enShown;

    /// <summary>The quest or the way that goes on behind a fight.</summary>
    EnAutoStateType m_enAutoStateType;

    void InitializeAutoCancel()
    {
        m_buttonAutoCancel = Get<Button>("ButtonAutoCancel");
        UI.SetButton(m_buttonAutoCancel.Node, OnClickAutoCancel);
    }

    [Hears("EventAutoCancelButtonOpen")]
    void AutoCancelButtonOpen(EnAutoStateType enAutoStateType)
    {
        UI.AutoStateType = enAutoStateType;
        if (enAutoStateType is not (EnAutoStateType.Battle or EnAutoStateType.Move))
        {
            m_enAutoStateType = enAutoStateType;
            if (m_enShown == EnAutoStateType.Battle)
                return;                         // the player's own fight is ended first
            Hub.OnEventDisplayJoystickEffect(true);
        }
        m_enShown = enAutoStateType;
        m_buttonAutoCancel.Node.Active = true;
        UI.SetText(m_buttonAutoCancel.Get<Node>("Text"),
            enAutoStateType switch { EnAutoStateType.Battle => "PUBLIC_AUTO_BATTLE", EnAutoStateType.Move => "PUBLIC_AUTO_1", _ => "A04_TXT_00002" }, true);
    }

    void DisplayOffAutoCancel()
    {
        if (m_enShown == EnAutoStateType.None)
            return;
        m_enShown = EnAutoStateType.None;
        m_buttonAutoCancel.Node.Active = false;
        Hub.OnEventDisplayJoystickEffect(false);
    }

    /// <summary>Something has ended by itself.</summary>
    void DisplayOffAutoCancel(EnAutoStateType enAutoStateType)
    {
        if (m_enAutoStateType == enAutoStateType)
            m_enAutoStateType = EnAutoStateType.None;
        if (m_enShown == enAutoStateType)
            DisplayOffAutoCancel();
    }

    /// <summary>A way has ended, whatever it was for. Quests tell their end themselves.</summary>
    void OnEventAutoStop()
    {
        if (m_enShown != EnAutoStateType.Battle && Kinds.Find(m_enShown) is not { Auto: true })
            DisplayOffAutoCancel(m_enShown);
    }

    /// <summary>Quests bring their fights along; only a fight of its own has the button.</summary>
    void OnEventChangeAutoBattleMode(EnBattleMode enBattleMode)
    {
        if (enBattleMode != EnBattleMode.None)
        {
            if (!Kinds.All.Exists(kind => kind.Auto))
                AutoCancelButtonOpen(EnAutoStateType.Battle);
        }
        else if (m_enShown == EnAutoStateType.Battle)
        {
            DisplayOffAutoCancel();
            ShowWhatGoesOn();
        }
    }

    void ShowWhatGoesOn()
    {
        if (Kinds.Find(m_enAutoStateType) is { Auto: true })
            AutoCancelButtonOpen(m_enAutoStateType);
    }

    void OnClickAutoCancel()
    {
        var bBattle = m_enShown == EnAutoStateType.Battle;
        UI.AutoStateType = EnAutoStateType.None;
        DisplayOffAutoCancel();
        if (bBattle)
        {
            ToIngame.OnEventAutoBattleStart(EnBattleMode.None);
            Hub.OnEventChangeAutoBattleMode(EnBattleMode.None);
            ShowWhatGoesOn();
        }
        else if (!StopQuest())
            ToIngame.OnEventAutoStop(EnAutoStateType.Move);
    }

    /// <summary>False when the hero plays no quest.</summary>
    bool StopQuest()
    {
        var played = Kinds.All.Find(kind => kind.Auto);
        played?.Stop(this);
        return played != null;
    }

    void OnEventReturnScrollUseStart() => DisplayOffAutoCancel(m_enShown);

    /// <summary>Other pages lead the player to a quest, too.</summary>
    void OnEventAutoQuestStart(EnAutoStateType enAutoStateType, int nParam)
    {
        if (Kinds.Find(enAutoStateType) is { } kind && !kind.IsPlayed(nParam))
            kind.Start(nParam);
    }

    void OnEventStartQuestAutoPlay(EnQuestCategoryType enQuestCategoryType)
    {
        if (enQuestCategoryType == EnQuestCategoryType.MainQuest && !Story.Auto)
            Story.Start(0);
    }

    /// <summary>Who says no to somebody doesn't want to be led there again, nor to be asked anew.</summary>
    void OnEventOnClickPanelDialogCancel()
    {
        StopQuest();
        m_refused = StoryStep;
    }
}
