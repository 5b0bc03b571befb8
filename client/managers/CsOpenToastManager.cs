using ClientCommon;
using Mrvn.Net;

namespace Mrvn;

/// <summary>
/// Announces newly unlocked features and pending tutorials. The views show one item at a time and report when it is finished. The order is
/// creature cards, new skills, new features, tutorials. When nothing is left, the story continues.
/// </summary>
public class CsOpenToastManager : CsManager
{
    /// <summary>Everything the hero could already use. Whatever is open but not in this set is new, however it was unlocked.</summary>
    readonly HashSet<CsMenuContent> m_setOpen = [];

    // The views outlast a lost connection, and then go on with what they were showing.
    [Lasts(EnUntil.OtherHero)] readonly List<int> m_listOpenedSkill = [];
    [Lasts(EnUntil.OtherHero)] readonly List<CsMenuContent> m_listOpenedContent = [];
    readonly List<EnTutorialType> m_listTypeTutorial = [];
    [Lasts(EnUntil.OtherHero)] readonly List<CsMenuContent> m_listTutorialContent = [];

    /// <summary>Something is being shown. The next item waits until it is finished.</summary>
    [Lasts(EnUntil.OtherHero)] bool m_bProgress;

    public CsOpenToastManager()
    {
        Hub.EventMyHeroLevelUp += CollectContents;
        Hub.EventLoadingSliderComplete += CollectContents;
        Hub.EventTutorialEnd += OnEventTutorialEnd;
        Hub.EventReferenceTutorial += OnEventReferenceTutorial;
        CsGameEventToUI.Instance.EventStartTutorial += () => OnEventReferenceTutorial(EnTutorialType.FirstStart);
        CsMainQuestManager.Instance.EventCompleted += (csMainQuest, _, _) => OnEventCompleted(csMainQuest);
        CsMainQuestManager.Instance.EventAccepted += (_, _) => SetNextToast();
    }

    public static CsOpenToastManager Instance => CsSingleton<CsOpenToastManager>.GetInstance();

    static CsGameEventUIToUI Hub => CsGameEventUIToUI.Instance;

    public event Delegate? EventCheckCreatureCardAnimation;
    public event Delegate<int>? EventToastOpenSkill;
    public event Delegate<CsMenuContent>? EventOpenContentAnimation;
    public event Delegate<EnTutorialType>? EventOpenTypeTutorialAnimation;
    public event Delegate<CsMenuContent>? EventOpenTutorialAnimation;

    public override void Login(HeroLoginResponseBody login) => Init();

    public void Init()
    {
        Subscribe();
        m_setOpen.UnionWith(OpenContents);
    }

    /// <summary>The views have just been created, so nothing is being shown.</summary>
    public void StartAnew() => m_bProgress = false;

    /// <summary>Features without a page are never open.</summary>
    static IEnumerable<CsMenuContent> OpenContents =>
        CsGameData.Instance.MenuContentList.Where(content =>
            content.IsDisplay && CsUIData.Instance.MenuContentOpen(content) && MenuButtons.Exists(content)
        );

    // Newly unlocked features

    void OnEventCompleted(CsMainQuest csMainQuest)
    {
        foreach (var skill in MyHero.HeroSkillList)
            if (skill.JobSkillMaster is { } master && master.OpenRequiredMainQuestNo == csMainQuest.GetMainQuestNo())
                m_listOpenedSkill.Add(master.SkillId);
        CollectContents();
        SetNextToast();
    }

    void CollectContents()
    {
        CsMenuContent[] opened = [.. OpenContents.Where(m_setOpen.Add)];
        m_listOpenedContent.AddRange(opened);
        m_listTutorialContent.AddRange(opened.Where(content => content.MenuContentTutorialStepList.Count > 0));
        if (m_listOpenedSkill.Count + m_listOpenedContent.Count > 0)
            SetNextToast();
    }

    void OnEventReferenceTutorial(EnTutorialType enTutorialType)
    {
        if (!m_listTypeTutorial.Contains(enTutorialType))
            m_listTypeTutorial.Add(enTutorialType);
        SetNextToast();
    }

    // One at a time

    public void SetNextToast()
    {
        if (m_bProgress)
            return;
        m_bProgress = true;
        EventCheckCreatureCardAnimation?.Invoke();
    }

    void CheckOpenToast()
    {
        if (m_bProgress)
            return;
        m_bProgress = true;
        if (m_listOpenedSkill.Count > 0)
            EventToastOpenSkill?.Invoke(m_listOpenedSkill[0]);
        else if (m_listOpenedContent.Count > 0)
            EventOpenContentAnimation?.Invoke(m_listOpenedContent[0]);
        else if (TryTake(m_listTypeTutorial, out var enTutorialType))
            EventOpenTypeTutorialAnimation?.Invoke(enTutorialType);
        else if (TryTake(m_listTutorialContent, out var csMenuContent))
            EventOpenTutorialAnimation?.Invoke(csMenuContent);
        else
        {
            m_bProgress = false;
            Hub.OnEventContinueNextQuest();
        }
    }

    static bool TryTake<T>(List<T> list, out T first)
    {
        first = list.FirstOrDefault()!;
        if (list.Count == 0)
            return false;
        list.RemoveAt(0);
        return true;
    }

    public void CreatureCardAnimationFinished() => GoOn();

    public void OpenSkillAnimationFinished()
    {
        TryTake(m_listOpenedSkill, out _);
        GoOn();
    }

    public void OpenContentAnimationFinished()
    {
        TryTake(m_listOpenedContent, out _);
        GoOn();
    }

    void OnEventTutorialEnd() => GoOn();

    void GoOn()
    {
        m_bProgress = false;
        CheckOpenToast();
    }
}
