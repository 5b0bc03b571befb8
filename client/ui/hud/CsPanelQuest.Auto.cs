namespace Mrvn;

// Shows what the hero is doing automatically, with a button to stop it.
public partial class CsPanelQuest
{
    Button m_buttonAutoCancel;

    /// <summary>The activity that the button stops.</summary>
    EnAutoStateType m_enShown;

    /// <summary>The quest that continues once an automatic fight is over.</summary>
    EnAutoStateType m_enAutoStateType;

    /// <summary>The hero is playing this quest. In a dungeon, the story only waits until he is back outside.</summary>
    static bool IsOn(CsQuestKind kind) => kind.Auto && CsDungeonKind.Now == null;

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
                return; // the button stops the player's own fight first
            Hub.OnEventDisplayJoystickEffect(true);
        }
        m_enShown = enAutoStateType;
        m_buttonAutoCancel.Node.Active = true;
        UI.SetText(m_buttonAutoCancel.Get<Node>("Text"),
            enAutoStateType switch
            {
                EnAutoStateType.Battle => "PUBLIC_AUTO_BATTLE",
                EnAutoStateType.Move => "PUBLIC_AUTO_1",
                _ => "A04_TXT_00002",
            },
            true
        );
    }

    void DisplayOffAutoCancel()
    {
        if (m_enShown == EnAutoStateType.None)
            return;
        m_enShown = EnAutoStateType.None;
        m_buttonAutoCancel.Node.Active = false;
        Hub.OnEventDisplayJoystickEffect(false);
    }

    /// <summary>An automatic activity has ended without the button.</summary>
    void DisplayOffAutoCancel(EnAutoStateType enAutoStateType)
    {
        if (m_enAutoStateType == enAutoStateType)
            m_enAutoStateType = EnAutoStateType.None;
        if (m_enShown == enAutoStateType)
            DisplayOffAutoCancel();
    }

    /// <summary>Automatic movement has ended, whatever its purpose. Quests report their end themselves.</summary>
    void OnEventAutoStop()
    {
        if (m_enShown == EnAutoStateType.Battle || Kinds.Find(m_enShown) is { Auto: true })
            return;
        DisplayOffAutoCancel(m_enShown);
        ShowWhatGoesOn();
    }

    /// <summary>Fights that are part of a quest don't get the button, only those the player has started.</summary>
    void OnEventChangeAutoBattleMode(EnBattleMode enBattleMode)
    {
        if (enBattleMode != EnBattleMode.None)
        {
            if (!Kinds.All.Exists(IsOn))
                AutoCancelButtonOpen(EnAutoStateType.Battle);
        }
        else if (m_enShown == EnAutoStateType.Battle)
        {
            DisplayOffAutoCancel();
            ShowWhatGoesOn();
        }
    }

    /// <summary>A fight also ends when the hero leaves the place of it, which nobody reports.</summary>
    protected override void Update()
    {
        base.Update();
        if (m_enShown == EnAutoStateType.Battle && CsIngameData.Instance.AutoBattleMode == EnBattleMode.None && !Dungeons.Auto)
            OnEventChangeAutoBattleMode(EnBattleMode.None);
    }

    /// <summary>The hero may have been doing two things at the same time, such as hunting on the way to somebody.</summary>
    void ShowWhatGoesOn()
    {
        var bWalks = m_enAutoStateType != EnAutoStateType.None && Data.AutoMoveLocationId != 0;
        if (Kinds.Find(m_enAutoStateType)?.Auto ?? bWalks)
            AutoCancelButtonOpen(m_enAutoStateType);
        else if (CsIngameData.Instance.AutoBattleMode != EnBattleMode.None || Dungeons.Auto)
            AutoCancelButtonOpen(EnAutoStateType.Battle);
    }

    /// <summary>The hero doesn't fight while a dungeon leads him from chest to chest, but the player can still stop him.</summary>
    void OnEventDungeonStopAutoPlay()
    {
        if (m_enShown == EnAutoStateType.Battle && CsIngameData.Instance.AutoBattleMode == EnBattleMode.None)
            DisplayOffAutoCancel();
    }

    void OnClickAutoCancel()
    {
        var bBattle = m_enShown == EnAutoStateType.Battle;
        UI.AutoStateType = EnAutoStateType.None;
        DisplayOffAutoCancel();
        if (bBattle)
        {
            CsDungeonKind.StopAutoPlay(this);
            ToIngame.OnEventAutoBattleStart(EnBattleMode.None);
            Hub.OnEventChangeAutoBattleMode(EnBattleMode.None);
        }
        else if (!StopQuest())
            ToIngame.OnEventAutoStop(EnAutoStateType.Move);
        ShowWhatGoesOn();
    }

    /// <summary>False if no quest is being played automatically.</summary>
    bool StopQuest()
    {
        var played = Kinds.All.Find(IsOn);
        played?.Stop(this);
        return played != null;
    }

    void OnEventReturnScrollUseStart() => DisplayOffAutoCancel(m_enShown);

    /// <summary>Other pages can also start a quest.</summary>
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

    /// <summary>The player has refused: don't bring up the same step again.</summary>
    void OnEventOnClickPanelDialogCancel() => m_refused = StoryStep;
}
