/*
 * Shows one quest and lets the hero start or abandon it. The tab decides whether the selection is
 * read from UI.ChosenQuest or UI.ChosenNewQuest, and Draw runs again when a quest or the selection
 * changes. The buttons read the selection anew at each click, then hand over to
 * CsQuestAutoPlayDispatcher or to the quest's Kind.
 */
namespace Mrvn;

/// <summary>The selected quest: objective, description and rewards. From here the hero can set off or abandon it.</summary>
public class CsQuestInfo : CsPopupSub
{
    /// <summary>
    /// Names the row of the layout for each kind of amount. DrawRewards looks kinds up without a
    /// check, so a kind missing here throws as soon as a quest rewards it.
    /// </summary>
    static readonly Dictionary<EnQuestReward, string> s_dicRow = new()
    {
        [EnQuestReward.Exp] = "RewardExp",
        [EnQuestReward.Gold] = "RewardGold",
        [EnQuestReward.ExploitPoint] = "RewardExploit",
        [EnQuestReward.GuildMoralPoint] = "RewardGuildContribution",
        [EnQuestReward.GuildFund] = "RewardGuildFund",
        [EnQuestReward.GuildBuildingPoint] = "RewardGuildBuilding",
    };

    protected override object[] Sources => [Hub, CsQuestKinds.Instance];

    /// <summary>This page is used both for active quests and for those that could be accepted.</summary>
    bool IsNew => Tab != EnSubMenu.Receipt;

    /// <summary>There is nothing more to say about the main quest, and it is selected.</summary>
    bool IsStoryOver => !IsNew && UI.ChosenQuest is { Kind.Type: EnQuestType.MainQuest }
        && CsMainQuestManager.Instance.MainQuestState == EnMainQuestState.Completed;

    protected override void InitializeUI()
    {
        GetLabel("InfoBack/TextQuestTarget").Text = Text("A38_TXT_00001");
        GetLabel("InfoBack/TextContents").Text = Text("A38_TXT_00002");
        GetLabel("InfoBack/TextReward").Text = Text("A38_TXT_00003");
        GetLabel("TextNo").Text = Text("A38_TXT_00004");
        Bind("InfoBack/ButtonAbandon", "A38_BTN_00010", OnClickAbandonQuest);
        Bind("InfoBack/ButtonAutoStart", "A38_BTN_00011", OnClickQuestAutoStart);
    }

    [Hears("EventQuestChanged", "EventSelectQuest")]
    protected override void Draw()
    {
        var entry = IsNew ? UI.ChosenNewQuest : UI.ChosenQuest?.Entry;
        // There are three cases: a quest shows its details, no selection shows the text for none,
        // and a finished story shows neither.
        Get<Node>("InfoBack").Active = entry != null && !IsStoryOver;
        Get<Node>("TextNo").Active = entry == null;
        if (entry == null || IsStoryOver)
            return;
        // The goal is preferred, and the target stands in when it is null.
        GetLabel("InfoBack/TextQuestTargetValue").Text = entry.Goal ?? entry.Target;
        GetLabel("InfoBack/TextContentsValue").Text = entry.Description;
        // A quest that hasn't been accepted yet can't be abandoned, whatever its entry says.
        Get<Node>("InfoBack/ButtonAbandon").Active = entry.CanAbandon && !IsNew;
        DrawRewards(Get<Node>("InfoBack/RewardList"), entry.Rewards);
        StartAnew(Node, entry.Title);
        // The exclamation mark holds because on the tab of active quests the entry came from
        // ChosenQuest, so that isn't null here.
        Node.Rect.Meaning = (IsNew ? default : UI.ChosenQuest!.Value.Kind.Type, entry.Param); // the selected quest may have ended by itself
    }

    /// <summary>There are places for two things. Others aren't shown.</summary>
    static void DrawRewards(Node frame, CsQuestRewards rewards)
    {
        // Some layouts have the rows in a scroll view, others directly in the frame.
        var list = frame.Find("Viewport/Content") ?? frame;
        // The rows are reused between quests. Without hiding them first, the rewards of the
        // previous quest would remain visible.
        foreach (var row in list.Children)
            row.Active = false;
        foreach (var (enKind, lAmount) in rewards.Amounts)
        {
            list.Get(s_dicRow[enKind]).Active = true;
            GetLabel(list, s_dicRow[enKind] + "/Text").Text = lAmount.ToString("#,##0");
        }
        // The places are named Reward0 and Reward1, so taking more than two would ask for a place
        // beyond them.
        foreach (var (i, thing) in rewards.Things.Take(2).Index())
            DrawThing(list.Get($"Reward{i}"), thing);
    }

    static void DrawThing(Node slot, CsMainQuestReward reward)
    {
        // Each case needs both the type and its data. A type without data, such as Item with a
        // null item, falls through to the empty pair and hides the slot.
        var (strImage, strName) = (EnMainQuestRewardType)reward.Type switch
        {
            EnMainQuestRewardType.MainGear when reward.MainGear is { } gear => ("GUI/Items/" + gear.Image, gear.Name),
            EnMainQuestRewardType.SubGear when reward.SubGear is { } gear => ($"GUI/Items/sub_{gear.SubGearId}_2", gear.Name),
            EnMainQuestRewardType.Item when reward.Item is { } item => ("GUI/Items/" + item.Image, item.Name),
            EnMainQuestRewardType.Mount when reward.Mount is { } mount => ($"GUI/Common/mount_{mount.MountId}_1", mount.Name),
            EnMainQuestRewardType.CreatureCard when reward.CreatureCard is { } card => (
                $"GUI/Common/ico_card_{card.CreatureCardGrade?.Grade}",
                card.Name
            ),
            _ => ("", ""),
        };
        slot.Active = strImage != "";
        if (!slot.Active)
            return;
        UI.SetImage(slot.Get("Image"), strImage);
        GetLabel(slot, "Text").Text = strName;
    }

    /// <summary>Close the menu when the hero sets off. Some quests open another page instead.</summary>
    void OnClickQuestAutoStart()
    {
        // A new quest is started as a SubQuest. For an active one, IsPlayed is asked only after
        // StartAutoPlay has succeeded, since it tells whether the hero is now really on the way.
        // If nothing is selected, the result is false and the menu stays open.
        var bOnWay = IsNew
            ? UI.ChosenNewQuest is { } offer && CsQuestAutoPlayDispatcher.StartAutoPlay(EnQuestType.SubQuest, offer.Param, true)
            : UI.ChosenQuest is { } quest
                && CsQuestAutoPlayDispatcher.StartAutoPlay(quest.Kind.Type, quest.Entry.Param, false)
                && quest.Kind.IsPlayed(quest.Entry.Param);
        if (bOnWay)
            Hub.OnEventCloseAllPopup();
    }

    void OnClickAbandonQuest()
    {
        // The selection may have changed or ended since the button was drawn, so the permission is
        // tested again.
        if (UI.ChosenQuest is not { Entry.CanAbandon: true } quest)
            return;
        // A quest that is being played is stopped first, so that the hero doesn't carry on with
        // one that is being given up.
        if (quest.Kind.IsPlayed(quest.Entry.Param))
            quest.Kind.Stop(this);
        quest.Kind.Abandon(quest.Entry.Param);
    }
}
