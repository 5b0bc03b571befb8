/*
 * Shows the selected creature and handles what the player can do with it: take part, cheer, rest,
 * open skill slots, feed, reroll and release. Being shown raises an event that makes the creature
 * list select its first entry. Button handlers only send requests through Manager; the events that
 * follow call Draw, which reads the creature afresh and also updates the windows that are open.
 * The handlers rely on UI.ChosenCreature being set, since Draw hides the working area without one.
 */
namespace Mrvn;

/// <summary>The selected creature with its attributes and skills, and how it helps the hero.</summary>
public partial class CsPopupCreatureTraining : CsPopupSub
{
    Template m_goImageStar;
    Template m_goRearItem;
    Template m_goRearItemDungeon;
    Template m_goSwitchItem;

    static CsCreatureManager Manager => CsCreatureManager.Instance;

    protected override object[] Sources => [Hub, Manager];

    protected override void InitializeUI()
    {
        Bind("ButtonBook", "A146_BTN_00001", OnClickButtonBook);
        Bind("ButtonRelease", "A146_BTN_00002", OnClickButtonRelease);
        Bind("ButtonCheer", "A146_BTN_00006", OnClickButtonCheer);
        Bind("ButtonParticipate", "A146_BTN_00007", OnClickButtonParticipate);
        Bind("ButtonRest", "A146_BTN_00008", OnClickButtonRest);
        GetLabel("PanelAttribute/TextQuality").Text = Text("A146_TXT_00011");
        GetLabel("PanelAttribute/TextGrade").Text = Text("A146_TXT_00001");
        GetLabel("TextExp").Text = Text("A146_TXT_00003");
        // The windows are created here, before the first Draw, which reads the Active state of
        // three of them.
        InitializeFeeding();
        InitializeVariation();
        InitializeSwitch();
        InitializeRelease();
    }

    /// <summary>
    /// The window is activated first because Draw skips windows that are not active, so the redraw
    /// would leave it unfilled.
    /// </summary>
    void Open(Node window)
    {
        window.Active = true;
        Redraw();
    }

    protected override void Shown()
    {
        base.Shown();
        // The creature list listens to this event and answers by selecting the first creature, so
        // a selection made on another page is not kept.
        Hub.OnEventCreatureSubMenuChanged();
    }

    /// <summary>
    /// Bag and date changes matter too: the first alters food and material counts, the second the
    /// daily limits shown in the windows.
    /// </summary>
    [Hears(
        "EventBagChanged",
        "EventDateChanged",
        "EventCreatureParticipate",
        "EventCreatureParticipationCancel",
        "EventCreatureCheer",
        "EventCreatureCheerCancel",
        "EventCreatureRear", "EventCreatureRelease", "EventCreatureEggUse", "EventCreatureVariation", "EventCreatureSkillSlotOpen")]
    protected override void Draw()
    {
        if (!ShowWork(UI.ChosenCreature != null))
            return;
        var creature = UI.ChosenCreature!;
        GetLabel("TextValueLevelName").Text = CreatureView.TitleOf(creature);
        CreatureView.DrawStars(Get<Node>("LayoutLevel"), m_goImageStar, creature);
        CreatureView.ShowModel(Get<Node>("3DCreature"), creature.Creature);
        // The index is passed to each slot's own handler, which decides by it whether the slot is
        // open or locked.
        CreatureView.DrawSkills(Get<Node>("ImageFrameSkill"), creature, (slot, i) =>
            Bind(slot.Get<Button>(), () => OnClickButtonSkill(slot, i))
        );
        DrawValues(creature);
        DrawExp(creature);
        Get<Button>("ButtonRelease").Meaning = creature; // an earlier release may still be on its way to the server
        // The three buttons are decided separately. A creature that takes part but does not cheer
        // shows both Cheer and Rest.
        Get<Node>("ButtonCheer").Active = !creature.Cheered;
        Get<Node>("ButtonParticipate").Active = creature.InstanceId != Manager.ParticipatedCreatureId;
        Get<Node>("ButtonRest").Active = creature.Cheered || creature.InstanceId == Manager.ParticipatedCreatureId;
        // Closed windows are skipped; Open redraws, so they are filled with current values when
        // they appear.
        if (m_trPopupRear.Active)
            UpdatePopupRear();
        if (m_trPopupVariation.Active)
            UpdatePopupVariation(creature);
        if (m_trPopupSwitch.Active)
            UpdatePopupSwitch(creature);
    }

    void DrawValues(CsHeroCreature creature)
    {
        GetLabel("PanelAttribute/TextGradeValue").Text = creature.GetCreatureGrade().ToString("#,##0");
        GetLabel("PanelAttribute/TextQualityValue").Text = creature.Quality.ToString("#,##0");
        Get<Node>("PanelAttribute/ButtonPopupVariation/ImageNotice").Active = Manager.CheckCreatureVaritaion(creature);
        DrawPairs(
            Get<Node>("PanelAttribute/ImageFrameAttribute"),
            [.. creature.HeroCreatureBaseAttrList.Select(attr => (attr.CreatureBaseAttr.Attr, creature.ValueOf(attr)))]
        );
        DrawPairs(
            Get<Node>("PanelAdditional/ImageFrameAdditionalAttribute"),
            [.. CreatureView.BonusesOf(creature, creature.AdditionalAttrIdList).Select(bonus => (bonus.Attr, (long)bonus.Value))]
        );
        Get<Node>("PanelAdditional/ButtonPopupSwitch/ImageNotice").Active = Manager.CheckCreatureSwitch();
    }

    /// <summary>
    /// Writes name and value pairs into the numbered labels of a frame. The labels present in the
    /// frame set the number of rows, so pairs beyond them are not shown.
    /// </summary>
    static void DrawPairs(Node frame, List<(CsAttr Attr, long Value)> listPair)
    {
        for (var i = 0; frame.Find("TextAttr" + i) != null; i++)
        {
            // Past the end of the list this yields a null attribute, which blanks the labels left
            // over from a creature with more bonuses.
            var (attr, lValue) = listPair.ElementAtOrDefault(i);
            GetLabel(frame, "TextAttr" + i).Text = attr?.Name ?? "";
            GetLabel(frame, "TextValueAttr" + i).Text = attr == null ? "" : lValue.ToString("#,##0");
        }
    }

    void DrawExp(CsHeroCreature creature)
    {
        var nNeed = creature.CreatureLevel.NextLevelUpRequiredExp;
        GetLabel("TextExpValue").Text = Text("A146_TXT_00004", creature.Exp, nNeed);
        // A requirement of 0 means there is nothing to divide by, and the bar is shown full.
        // Otherwise 50 of 200 gives 0.25.
        Get<Slider>("SliderExp").Value = nNeed > 0 ? (float)creature.Exp / nNeed : 1;
        // The notice needs both a creature that can still grow and at least one food in the bag.
        Get<Node>("ButtonPopupRear/ImageNotice").Active =
            !CsCreatureManager.IsGrown(creature) && MyHero.GetItemCountByItemType((int)EnItemType.CreatureFood) > 0;
    }

    static void Toast(string strKey, params ReadOnlySpan<object?> arguments) =>
        Hub.OnEventToastMessage(EnToastType.Normal, Text(strKey, arguments));

    // How it helps the hero

    static void OnClickButtonParticipate()
    {
        // Only one creature can take part at a time. The current one is not replaced; the player
        // has to let it rest first.
        if (Manager.ParticipatedCreatureId != default)
            Toast("A146_TXT_03001");
        else
            Manager.SendCreatureParticipate(UI.ChosenCreature!.InstanceId);
    }

    static void OnClickButtonCheer()
    {
        // Counts the cheering creatures in the hero's list on every click, so the limit follows
        // the latest state.
        if (Manager.HeroCreatureList.Count(creature => creature.Cheered) >= Config.CreatureCheerMaxCount)
            Toast("A146_TXT_03002");
        else
            Manager.SendCreatureCheer(UI.ChosenCreature!.InstanceId);
    }

    static void OnClickButtonRest()
    {
        var creature = UI.ChosenCreature!;
        // One click ends one role. For a creature that both cheers and takes part, cheering ends
        // first and a second click ends the participation.
        if (creature.Cheered)
            Manager.SendCreatureCheerCancel(creature.InstanceId);
        else if (creature.InstanceId == Manager.ParticipatedCreatureId)
            Manager.SendCreatureParticipationCancel(creature.InstanceId);
    }

    // Skills

    void OnClickButtonSkill(Node slot, int nSlotIndex)
    {
        var creature = UI.ChosenCreature!;
        // An open slot shows its skill. Any locked slot leads to the next one in order: with two
        // slots open, clicking index 2 or index 4 finds the same recipe. If there is no recipe,
        // the click does nothing.
        if (nSlotIndex < CreatureView.OpenSlots(creature))
            CreatureView.ShowSkill(Get<Node>("PopupSkillInfo"), slot, creature, nSlotIndex);
        else if (Recipe(creature) is { } recipe)
        {
            Hub.OnEventConfirm(
                Text("A146_TXT_00035", recipe.RequiredItemCount, recipe.ItemRequired.Name),
                Text("PUBLIC_BTN_YES"),
                () => OpenSlot(creature, recipe),
                Text("PUBLIC_BTN_NO"),
                null,
                true
            );
            // The next slot, opened meanwhile, costs more. A release may still have been on its way to the server.
            CsPanelModal.AskOnlyWhile(() => UI.ChosenCreature == creature && Recipe(creature) == recipe);
        }
    }

    /// <summary>
    /// Looked up by the number of slots already open, so the result changes as soon as another slot
    /// opens.
    /// </summary>
    static CsCreatureSkillSlotOpenRecipe? Recipe(CsHeroCreature creature) =>
        Data.GetCreatureSkillSlotOpenRecipe(CreatureView.OpenSlots(creature));

    static void OpenSlot(CsHeroCreature creature, CsCreatureSkillSlotOpenRecipe recipe)
    {
        // The cost is checked after the player agrees, against the bag as it is then. The request
        // carries no slot index.
        if (Cost.Of(recipe.ItemRequired, recipe.RequiredItemCount).IsCovered)
            Manager.SendCreatureSkillSlotOpen(creature.InstanceId);
        else
            Toast("A146_TXT_00036", recipe.ItemRequired.Name);
    }

    /// <summary>
    /// Opens the book at the selected creature's kind.
    /// </summary>
    void OnClickButtonBook() =>
        Popup.Open<CsPopupCreatureBook>("GUI/PopupCreature/PopupCreatureBook", this)!.SetCreature(UI.ChosenCreature!.Creature);
}
