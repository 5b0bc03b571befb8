using System.Globalization;

namespace Mrvn;

/// <summary>Something that can be used or attacked, identified by its kind and its instance.</summary>
public interface IInteractionObject
{
    int GetSpecificId();
    long GetInstanceId();
}

/// <summary>
/// An object on a continent that a hero can use while a quest requires it. It then has a marker above it, and its button appears when the
/// hero comes near.
/// </summary>
public class CsInteractionObject : Component, IInteractionObject, ITriggerEnter, ITriggerStay, ITriggerExit
{
    const string c_strAnimFinish = "finish", c_strFire = "FX_ObjFire", c_strStory = "Story", c_strThanks = "Thanks";

    /// <summary>Taps this close to its centre select the object, even if it is slimmer.</summary>
    const float c_flTapRadius = .6f;

    /// <summary>So deep in the ground, which may be a slope.</summary>
    const float c_flTapDepth = 1;

    /// <summary>Metres beyond its range from which the hero has certainly left.</summary>
    const float c_flGone = 2;

    // The marker's own size
    const float c_flMarkMiddle = .57f, c_flMarkRadius = .4f;

    CsContinentObjectArrange? m_csContinentObjectArrange;
    CsContinentObject? m_csContinentObject;
    Node? m_trQuestEffect;
    Animator? m_animator;
    CapsuleCollider? m_capsuleCollider;
    readonly CsSimpleTimer m_timer = new();
    readonly CsSimpleTimer m_timerTrigger = new();
    long m_lInstanceId;
    int m_nObjectId;
    bool m_bFinish;
    EnInteractionQuestType m_enQuestType;

    public long InstanceId => m_lInstanceId;
    public int ObjectId => m_nObjectId;
    public int ArrangeNo => m_csContinentObjectArrange?.ArrangeNo ?? 0;
    public CsContinentObject? ContinentObject => m_csContinentObject;
    public EnInteractionQuestType QuestType => m_enQuestType;

    /// <summary>The player's hero has used it.</summary>
    public bool IsFinished => m_bFinish;

    public int GetSpecificId() => m_nObjectId;
    public long GetInstanceId() => m_lInstanceId;

    static CsContinentObjectManager Manager => CsContinentObjectManager.Instance;

    public void Init(long lnstanceId, CsContinentObjectArrange csContinentObjectArrange, string? strName)
    {
        (m_lInstanceId, m_csContinentObjectArrange, m_nObjectId) = (
            lnstanceId,
            csContinentObjectArrange,
            csContinentObjectArrange.ObjectId
        );
        m_csContinentObject = CsGameData.Instance.GetContinentObject(m_nObjectId);
        m_animator = Find<Animator>();
        m_capsuleCollider = Find<CapsuleCollider>();
        Node.Position = csContinentObjectArrange.Position;
        Node.Angles = new(0, csContinentObjectArrange.YRotation, 0);
        (Node.Tag, Node.Name, Node.Active) = ("InteractionObject", ArrangeNo.ToString(CultureInfo.InvariantCulture), true);
        CreateMark();
        if (m_capsuleCollider != null)
        {
            var flBody = Find<Figure>() is { Model: { } model } ? model.Block : 0;
            (m_capsuleCollider.Radius, m_capsuleCollider.CoreRadius) = (
                (m_csContinentObject?.InteractionMaxRange ?? 1) - 1,
                Math.Max(c_flTapRadius, flBody)
            );
            var flTop = m_csContinentObject?.Height ?? 1;
            (m_capsuleCollider.Height, m_capsuleCollider.Center) = (flTop + c_flTapDepth, Vector3.UnitY * ((flTop - c_flTapDepth) / 2));
            (m_capsuleCollider.IsTrigger, m_capsuleCollider.Enabled) = (true, false);
        }
        if (Find<Agent>() is { } agent)
            agent.Remove(); // it never walks
        Run(Settle());
        ShowFire();
        CheckQuest();
        m_timer.Init(1);
        m_timerTrigger.Init(0.1f);
    }

    void CreateMark()
    {
        m_trQuestEffect = CsIngameData.Instance.LoadAsset<Template>("Prefab/RFX_Triangle")?.Create(Node);
        if (m_trQuestEffect == null)
            return;
        m_trQuestEffect.Position = Node.Position + Vector3.UnitY * (m_csContinentObject?.Height ?? 1);
        m_trQuestEffect.Active = false;
        m_trQuestEffect.Layer = Node.Layer;
        var touched = m_trQuestEffect.Add<SphereCollider>(); // otherwise a tap on it would send the hero to the ground behind
        (touched.Center, touched.Radius) = (Vector3.UnitY * c_flMarkMiddle, c_flMarkRadius);
    }

    // In a new scene, the ground is available slightly later than the objects.
    IEnumerator<Wait> Settle()
    {
        if (Navigation.Mesh == null)
            yield return Wait.Until(() => Navigation.Mesh != null);
        if (Navigation.Nearest(Node.Position, 3, out var vtGround))
            Node.Position = Node.Position with { Y = vtGround.Y };
    }

    protected override void AfterUpdate()
    {
        if (m_csContinentObjectArrange != null && m_timer.CheckSetTimer())
            CheckQuest();
        if (IsHeroGone)
            ReleaseButton();
        ShowMark();
    }

    /// <summary>A driver who gets off beside his cart may be out of range at once, while the cart still stands in it.</summary>
    bool IsHeroGone =>
        Manager.IsInteractionStateViewButton
        && Manager.InteractionInstanceId == m_lInstanceId
        && m_capsuleCollider != null
        && CsGameData.Instance.MyHeroTransform is var hero
        && hero != null
        && ((hero.Position - Node.Position) with { Y = 0 }).Length() > m_capsuleCollider.Radius * Node.Scale.X + c_flGone;

    void ShowMark()
    {
        if (m_trQuestEffect != null)
            m_trQuestEffect.Active = m_capsuleCollider != null && m_capsuleCollider.Enabled;
    }

    void CheckQuest()
    {
        ShowStory();
        var enQuestType = FindQuest();
        m_bFinish &= enQuestType != EnInteractionQuestType.None; // if a quest requires it again, it can be used again
        if (m_bFinish || m_capsuleCollider == null)
            return;
        if (m_capsuleCollider.Enabled == (enQuestType != EnInteractionQuestType.None))
            return;
        if (m_capsuleCollider.Enabled && Manager.IsInteractionStateViewButton)
            Manager.ContinentObjectInteractionAble(false, m_nObjectId, m_lInstanceId);
        m_enQuestType = enQuestType;
        Arm(enQuestType != EnInteractionQuestType.None);
        // The guild mission has its own area and button.
        m_capsuleCollider.IsTrigger = enQuestType != EnInteractionQuestType.GuildMission;
    }

    void Arm(bool bArmed)
    {
        if (m_capsuleCollider != null)
            m_capsuleCollider.Enabled = bArmed;
        ShowMark();
    }

    // The first quest that requires the object counts.
    EnInteractionQuestType FindQuest() =>
        CsMainQuestManager.Instance.IsInteractionQuest(m_nObjectId) ? EnInteractionQuestType.Main
        : CsSubQuestManager.Instance.IsSubQuestObject(m_nObjectId) ? EnInteractionQuestType.Sub
        : CsDailyQuestManager.Instance.IsDailyQuestObject(m_nObjectId) ? EnInteractionQuestType.Daily
        : CsWeeklyQuestManager.Instance.IsInteractionQuest(m_nObjectId) ? EnInteractionQuestType.Weekly
        : CsGuildManager.Instance.IsGuildMissionQuestObject(m_nObjectId) ? EnInteractionQuestType.GuildMission
        : CsGuildManager.Instance.IsGuildHuntingQuestObject(m_nObjectId) ? EnInteractionQuestType.GuildHunting
        : CsBiographyManager.Instance.IsInteractionQuest(m_nObjectId) ? EnInteractionQuestType.Biography
        : CsCreatureFarmQuestManager.Instance.IsInteractionQuest(m_nObjectId) ? EnInteractionQuestType.CreatureFarm
        : CsJobChangeManager.Instance.IsInteractionQuest(m_nObjectId) ? EnInteractionQuestType.CreatureFarm
        : EnInteractionQuestType.None;

    bool Minds(Collider other) => CsBaseArea.IsMyHero(other) && m_capsuleCollider != null && m_capsuleCollider.IsTrigger;

    public void TriggerEnter(Collider other)
    {
        if (Minds(other) && Manager.IsInteractionStateNone)
            Offer("TriggerEnter");
    }

    void Offer(string strWhy)
    {
        Log.Info($"CsInteractionObject.{strWhy}()   InstanceId = {m_lInstanceId}");
        Manager.ContinentObjectInteractionAble(true, m_nObjectId, m_lInstanceId);
    }

    // An interaction with another object may have ended in the meantime.
    public void TriggerStay(Collider other)
    {
        if (!Minds(other) || !m_timerTrigger.CheckSetTimer() || !Manager.IsInteractionStateNone)
            return;
        Offer("TriggerStay");
        CheckQuest();
    }

    public void TriggerExit(Collider other)
    {
        if (!Minds(other) || !Manager.IsInteractionStateViewButton)
            return;
        Log.Info($"CsInteractionObject.TriggerExit()   InstanceId = {m_lInstanceId}");
        ReleaseButton();
    }

    void ReleaseButton()
    {
        if (Manager.IsInteractionStateViewButton)
            Manager.ContinentObjectInteractionAble(false, m_nObjectId, m_lInstanceId);
    }

    public void InteractionFinish()
    {
        var bAnimation = m_csContinentObject?.InteractionCompletionAnimationEnabled ?? false;
        Log.Info($"CsInteractionObject.InteractionFinish()     InteractionCompletionAnimationEnabled = {bAnimation}");
        m_bFinish = true;
        Arm(false);
        Manager.ContinentObjectInteractionAble(false, m_nObjectId, m_lInstanceId);
        ResetSelection();
        if (!bAnimation)
            return;
        if (Node.Find(c_strFire) is { } fire)
            fire.Active = true;
        else if (m_animator != null)
            m_animator.Set(c_strAnimFinish, true);
    }

    // A fire that was lit for the story keeps burning.
    void ShowFire()
    {
        if (Node.Find(c_strFire) is { } fire)
            fire.Active = CsMainQuestManager.Instance.HasUsed(m_nObjectId);
    }

    /// <summary>
    /// What the story brings about itself. The child Story40 is shown as soon as the hero has done what main quest 40 asks for, such as the
    /// light of a great lamp, and Thanks39 once he has handed over what he had to bring.
    /// </summary>
    void ShowStory()
    {
        foreach (var child in Node.Children)
            if (NumberAfter(c_strStory, child.Name) is { } nDone)
                child.Active = CsMainQuestManager.Instance.HasDone(nDone);
            else if (NumberAfter(c_strThanks, child.Name) is { } nCompleted)
                child.Active = CsMainQuestManager.Instance.HasCompleted(nCompleted);
    }

    static int? NumberAfter(string strWord, string strName) =>
        strName.StartsWith(strWord, StringComparison.Ordinal) && int.TryParse(strName.AsSpan(strWord.Length), out var nNumber)
            ? nNumber
            : null;

    void ResetSelection()
    {
        if (CsIngameData.Instance.TargetTransform == Node)
            CsIngameData.Instance.IngameManagement?.TartgetReset();
    }

    /// <summary>Makes the object usable again, and marks it if a quest requires it.</summary>
    public void InteractionRegeneration()
    {
        Log.Info("##############                 CsInteractionObject.InteractionRegeneration()                   #####################");
        m_bFinish = false;
        if (m_animator != null)
            m_animator.Set(c_strAnimFinish, false);
        Arm(false);
        CheckQuest();
        ShowFire();
    }

    protected override void Destroyed()
    {
        ResetSelection();
        ReleaseButton();
    }
}
