namespace Mrvn;

// What the player has done without being told, by key or with the mouse, no lesson explains to him.
public partial class CsPanelToast
{
    /// <summary>The steps of lessons whose control he has used.</summary>
    readonly HashSet<ICsTutorialStep> m_setPractised = [];

    /// <summary>There are many ways to talk to somebody and to use something. What counts is that he has done it.</summary>
    readonly HashSet<EnTutorialType> m_setDone = [];

    /// <summary>When the player has last pressed something, and when somebody has last talked to him.</summary>
    float m_flPressed = float.MinValue, m_flTalk = float.MinValue;

    /// <summary>What is told now may be the answer. After the press that ends a talk, it's the quest's thanks.</summary>
    bool HasJustPressed =>
        (App.Input.IsKeyPressing ? Time.Now : m_flPressed) is var flPressed
        && Time.Now < flPressed + c_flToClick
        && flPressed > m_flTalk + c_flBetweenTexts;

    static List<CsClientTutorialStep> StepsOf(EnTutorialType enTutorialType) =>
        CsGameData.Instance.GetClientTutorialStepList((int)enTutorialType);

    static IEnumerable<ICsTutorialStep> StepsWithControl =>
        ((EnTutorialType[])[EnTutorialType.FirstStart, EnTutorialType.Attainment, EnTutorialType.Cart, EnTutorialType.MainGearEnchant])
            .SelectMany(StepsOf)
            .Concat<ICsTutorialStep>(CsGameData.Instance.MenuContentList.SelectMany(content => content.MenuContentTutorialStepList));

    internal static bool IsPractised(ICsTutorialStep step) =>
        CsUIManager.Instance.Get<CsPanelToast>() is var panel && panel != null && panel.m_setPractised.Contains(step);

    /// <summary>The step with which a lesson starts; null if it would tell the player nothing new.</summary>
    int? FirstStepOf(EnTutorialType enTutorialType, CsMenuContent? csMenuContent)
    {
        if (enTutorialType == EnTutorialType.FirstStart)
            return StepsOf(enTutorialType).Find(step => !m_setPractised.Contains(step))?.Step;
        ICsTutorialStep? last =
            csMenuContent == null ? StepsOf(enTutorialType).LastOrDefault() : csMenuContent.MenuContentTutorialStepList.LastOrDefault();
        return m_setDone.Contains(enTutorialType) || last != null && m_setPractised.Contains(last) ? null : 1;
    }

    void WatchPlayer()
    {
        if (IsTalking)
            m_flTalk = Time.Now;
        if (Input.WasPressed && Ui.Hit(Input.Position) is var pressed && pressed != null)
            OnPressed(pressed);
        if (CsMyPlayer.Is(player => player.IsAutoPlaying))
            return;
        if (IsTalking)
            OnDone(EnTutorialType.Dialog);
        if (CsOffers.Instance.Work is CsOfferContinentObject)
            OnDone(EnTutorialType.Interaction);
    }

    void OnPressed(Node pressed)
    {
        m_flPressed = Time.Now;
        for (var node = pressed; node != null; node = node.Parent)
            m_setPractised.UnionWith(StepsWithControl.Where(step => Leads(step.TargetTransformPath, node)));
    }

    static bool Leads(string strPath, Node node) =>
        strPath.EndsWith(node.Name, StringComparison.Ordinal) && CsTutorialUtil.FindTarget(strPath) == node;

    void OnDone(EnTutorialType enTutorialType)
    {
        if (m_setDone.Add(enTutorialType))
            CsConfiguration.Instance.TutorialComplete(enTutorialType);
    }
}
