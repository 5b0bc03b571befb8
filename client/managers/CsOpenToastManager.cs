namespace Mrvn;

/// <summary>The toasts for what opens with the hero's level.</summary>
public class CsOpenToastManager : CsManager
{
    public CsOpenToastManager() => CsMainQuestManager.Instance.EventCompleted += (_, _, _) => CsGameEventUIToUI.Instance.OnEventContinueNextQuest();

    public static CsOpenToastManager Instance => CsSingleton<CsOpenToastManager>.GetInstance();

    public void Init() => Subscribe();

    public event Delegate<int>? EventToastOpenSkill;
    public event Delegate<CsMenuContent>? EventOpenContentAnimation;
    public event Delegate<CsMenuContent>? EventOpenTutorialAnimation;
    public event Delegate<EnTutorialType>? EventOpenTypeTutorialAnimation;

    public void OnEventToastOpenSkill(int nSkillId) => EventToastOpenSkill?.Invoke(nSkillId);
    public void OnEventOpenContentAnimation(CsMenuContent csMenuContent) => EventOpenContentAnimation?.Invoke(csMenuContent);
    public void OnEventOpenTutorialAnimation(CsMenuContent csMenuContent) => EventOpenTutorialAnimation?.Invoke(csMenuContent);
    public void OnEventOpenTypeTutorialAnimation(EnTutorialType enTutorialType) => EventOpenTypeTutorialAnimation?.Invoke(enTutorialType);

    public void OpenSkillAnimationFinished() { }
    public void OpenContentAnimationFinished() { }
}
