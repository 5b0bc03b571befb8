/*
 * Guides the hero through the nation's supply run: picking a cart at the start NPC, changing it at
 * the stops and handing it in at the end. The manager keeps the state and the list of stops; Next
 * derives the current goal from them. Talk handles the start and the stops itself and leaves the
 * completion to the dialogue of TalkWith. Riding the cart matters for RoleOf but not for MarkOf.
 */
namespace Mrvn;

/// <summary>The nation's supply run.</summary>
public class CsQuestKindSupplySupport : CsQuestKind<CsSupplySupportQuestManager>
{
    public CsQuestKindSupplySupport() : base(EnQuestType.SupplySupport, EnAutoStateType.SupplySupport, Color.Of(254, 148, 0))
    {
        Manager.EventSupplySupportQuestCartChange += CsPopupCartUpgrade.Show;
        Manager.EventSupplySupportQuestComplete += (_, _, _, _) => CheerUp();
        Manager.EventSupplySupportQuestFail += OnFail;
        // Getting on or off the cart changes the roles of the NPCs ahead.
        CsCartManager.Instance.EventMyHeroRidingCartChanged += OnChange;
    }

    static CsSupplySupportQuest? Quest => CsSupplySupportQuestManager.SupplySupportQuest;
    public override Color? TimeColor => Hurries;

    static bool IsOn => Manager.QuestState != EnSupplySupportState.None;

    static void OnFail()
    {
        // Without quest data there is no guide text to show, so the failure passes silently.
        if (Quest is { } quest)
            Hub.OnEventNpcGuide(quest.FailGuideContent, quest.FailGuideImageName);
    }

    /// <summary>The next stop, or the NPC who awaits the cart.</summary>
    public static CsNpcInfo? Next =>
        Manager.CsSupplySupportQuestWayPointList.MinBy(stop => stop.WayPoint)?.CartChangeNpc ?? Quest?.CompletionNpc;

    /// <summary>
    /// The time left is counted down from a moment on the Time.Real clock and stops at 0.
    /// </summary>
    public override IEnumerable<CsQuestEntry> Running => !IsOn || Quest is not { } quest ? [] :
    [
        new(0, Text("A38_TXT_01008", quest.TargetTitle), TargetOf(quest))
        {
            Description = quest.StartDialogue,
            Time = Math.Max(0, Manager.RemainingTime - Time.Real),
            Rewards = Rewards,
        },
    ];

    /// <summary>
    /// Next takes the stop with the lowest WayPoint: with 2 and 3 in the list, the NPC of 2 is
    /// named. With an empty list it is the completion NPC.
    /// </summary>
    static string TargetOf(CsSupplySupportQuest quest) =>
        string.Format(Manager.QuestState == EnSupplySupportState.Executed ? quest.CompletionText : quest.TargetContent, Next?.Name);

    /// <summary>
    /// The rewards hang on the current cart and the hero's exact level, so changing the cart can
    /// change them. Without a cart or a matching row they are empty.
    /// </summary>
    static CsQuestRewards Rewards =>
        Manager.SupplySupportQuestCart?.SupplySupportQuestRewardList.Find(reward => reward.Level == CsGameData.Instance.MyHeroInfo!.Level)
            is not { } reward
            ? new()
        : new(
            (EnQuestReward.Exp, reward.ExpReward?.Value ?? 0),
            (EnQuestReward.Gold, reward.GoldReward?.Value ?? 0),
            (EnQuestReward.ExploitPoint, reward.ExploitPointReward?.Value ?? 0)
        );

    /// <summary>
    /// One of the listed order items in the bag is enough. The comparison with true turns missing
    /// quest data into false.
    /// </summary>
    static bool HasOrder =>
        Quest?.SupplySupportQuestOrderList.Exists(order => CsGameData.Instance.MyHeroInfo!.GetItemCount(order.OrderItem?.ItemId ?? 0) > 0)
        == true;

    /// <summary>
    /// The order of the checks matters: a running quest needs no reason, and a missing order is
    /// only mentioned while the quest is still on offer.
    /// </summary>
    public override string? WhyNot =>
        IsOn ? null
        : !Manager.IsOffered ? Text("A41_TXT_NO_MORE")
        : HasOrder ? null
        : Text("A41_TXT_NO_ORDER");

    // NPCs on the way

    static CsSupplySupportQuestWayPoint? StopOf(int nNpcId) =>
        Manager.CsSupplySupportQuestWayPointList.Find(stop => stop.CartChangeNpc?.NpcId == nNpcId);

    static bool IsGiver(int nNpcId) => Manager.IsOffered && nNpcId == Quest?.StartNpc?.NpcId;

    /// <summary>
    /// A listed stop counts in any state, the completion NPC only once the quest is executed.
    /// </summary>
    static bool IsAhead(int nNpcId) =>
        StopOf(nNpcId) != null || Manager.QuestState == EnSupplySupportState.Executed && nNpcId == Quest?.CompletionNpc?.NpcId;

    /// <summary>Stops only have something to say to a hero on the cart.</summary>
    public override EnQuestRole RoleOf(int nNpcId) => IsGiver(nNpcId) ? EnQuestRole.Gives
        : CsCartManager.Instance.IsMyHeroRidingCart && IsAhead(nNpcId) ? EnQuestRole.TakesBack : EnQuestRole.None;

    /// <summary>
    /// Unlike RoleOf, the mark doesn't ask for the cart, so a hero on foot still sees where to go.
    /// The giver is marked only if the hero has an order, though it can be talked to without one.
    /// </summary>
    public override EnQuestRole MarkOf(int nNpcId) => IsGiver(nNpcId) && HasOrder ? EnQuestRole.Gives
        : IsAhead(nNpcId) ? EnQuestRole.TakesBack : EnQuestRole.None;

    /// <summary>
    /// The last case sends nothing when confirmed, because Talk deals with the giver and the stops
    /// before this dialogue would be needed.
    /// </summary>
    protected override CsQuestTalk? TalkWith(int nNpcId) =>
        Manager.QuestState == EnSupplySupportState.Executed && nNpcId == Quest?.CompletionNpc?.NpcId
        ? new([new(nNpcId, Quest.CompletionDialogue)], Rewards, Manager.SendSupplySupportQuestComplete)
        {
            Title = Quest.TargetTitle,
            Done = true,
        }
        : RoleOf(nNpcId) == EnQuestRole.None ? null
        : new([new(nNpcId, Quest!.StartDialogue)], Rewards, () => { }) { Title = Quest.TargetTitle };

    public override void Talk(int nNpcId)
    {
        // While an answer is awaited, talking does nothing, so no second cart change is sent.
        if (IsWaiting)
            return;
        // The giver opens the choice of carts and a stop changes the cart at once, without a
        // dialogue. What remains for the base is chiefly the completion NPC.
        if (RoleOf(nNpcId) == EnQuestRole.Gives)
            Popup.Open<CsPopupCart>("GUI/MainUI/PopupCart", Popup.Here);
        else if (StopOf(nNpcId) is { } stop)
            Manager.SendSupplySupportQuestCartChange(stop.WayPoint);
        else
            base.Talk(nNpcId);
    }
}
