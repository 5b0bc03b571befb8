/*
 * Draws UI.ChosenSubGear with the cost and gain of its next step, and sends the request for that
 * step. NextStep decides which buttons and panels appear, while MyHero.CanGrow decides both
 * whether they are enabled and whether Grow sends anything. Draw collects the costs once and
 * passes on whether they are covered. It also notes the drawn accessory in m_nShown, so that
 * UpdateLeveupEffect can tell whether an answer belongs to what is on screen.
 */
namespace Mrvn;

/// <summary>
/// Upgrades the selected accessory: first its quality, then its level, and at certain levels its grade. The page offers whichever step
/// comes next.
/// </summary>
public class CsSubGearLevelUp : CsPopupSub
{
    /// <summary>
    /// SubGearId of the accessory drawn last.
    /// </summary>
    int m_nShown;

    /// <summary>The list has moved on by itself, so the next press may still be meant for the accessory before.</summary>
    bool m_bMovedOn;

    static CsCommandEventManager Commands => CsCommandEventManager.Instance;

    protected override void InitializeUI()
    {
        Bind("ButtonLevelUp", "A09_BTN_00001", OnClickLevelUp);
        Bind("ButtonLevelUpAll", "A09_BTN_00002", OnClickLevelUpTotally);
        Bind("ButtonGradeUp", "A09_BTN_00003", OnClickGradeUp);
        Bind("ButtonQualityUp", "A09_BTN_00004", OnClickQualityUp);
        Bind("ButtonShortCut", "A09_BTN_00005", () => MenuButtons.OpenDungeons(EnSubMenu.StoryDungeon));
        GetLabel("TextNoLevel").Text = Text("A09_TXT_00005");
        GetLabel("TextMaxLevel").Text = Text("A09_TXT_00004");
        GetLabel("Quality/TextQuality").Text = Text("A09_TXT_00006");
    }

    void OnClickLevelUp() => Grow(Commands.SendSubGearLevelUp);
    void OnClickLevelUpTotally() => Grow(Commands.SendSubGearLevelUpTotally);
    void OnClickGradeUp() => Grow(Commands.SendSubGearGradeUp);
    void OnClickQualityUp() => Grow(Commands.SendSubGearQualityUp);

    /// <summary>
    /// The common path of all four upgrade buttons. The condition is checked again at the click,
    /// since the selection or the bag may have changed since the last Draw.
    /// </summary>
    static void Grow(Action<int> send)
    {
        if (UI.ChosenSubGear is { } gear && MyHero.CanGrow(gear))
            send(gear.SubGear.SubGearId);
    }

    void OnEventSubGearSelected() => m_bMovedOn = App.Input.Switched == null;

    [Hears("EventBagChanged", "EventMyHeroLevelUp")]
    protected override void Draw()
    {
        if (!ShowWork(UI.ChosenSubGear != null))
            return;
        var gear = UI.ChosenSubGear!;
        Node.Rect.Meaning = m_nShown = gear.SubGear.SubGearId;
        UI.DisplayItemSlot(Get<Node>("ItemGrid/ItemGrid2/ItemSlotMain"), gear);
        GetLabel("ItemGrid/ItemGrid2/ItemSlotMain/TextName").Text = gear.Name;
        // The two material slots show entries 0 and 1 of this list; a slot without an entry is
        // hidden.
        var listCost = SubGearStep.CostsOf(gear);
        Get<Node>("ItemGrid/ItemGrid2/ImagePlus").Active = listCost.Count > 0;
        DrawCost("ItemGrid/ItemGrid2/ItemSlotMaterial1", listCost, 0);
        DrawCost("ItemGrid/ItemSlotMaterial2", listCost, 1);
        DrawGain(gear);
        // True for an empty list too, so a step without costs counts as covered.
        var bCovered = listCost.All(cost => cost.IsCovered);
        DrawQuality(gear);
        DrawButtons(gear, bCovered);
    }

    void DrawCost(string strSlot, List<Cost> listCost, int nIndex)
    {
        var slot = Get<Node>(strSlot);
        slot.Active = nIndex < listCost.Count;
        if (slot.Active)
            listCost[nIndex].Draw(slot);
    }

    /// <summary>
    /// At the last step there is nothing to gain, so the arrow, the next level and the attribute
    /// list give way to the notice.
    /// </summary>
    void DrawGain(CsHeroSubGear gear)
    {
        var bLast = gear.NextStep == EnNextStep.MaxLevel;
        GetLabel("LevelTextGrid/TextLevel").Text = Text("INPUT_LEVEL", gear.Level);
        GetLabel("LevelTextGrid/TextNextLevel").Text = Text("INPUT_LEVEL_BLUE", gear.Level + 1);
        Get<Node>("LevelTextGrid/TextNextLevel").Active = Get<Node>("LevelTextGrid/ImageArrow").Active = !bLast;
        Get<Node>("TextMaxLevel").Active = bLast;
        Rows.Fill(Get<Node>("NextAttrList"), bLast ? [] : gear.AttrValueList, (row, attr) =>
        {
            // An attribute of 120 that will be 150 shows a gain of 30.
            var nGain = SubGearStep.NextValueOf(gear, attr) - attr.Value;
            GetLabel(row, "TextName").Text = attr.Attr?.Name ?? "";
            GetLabel(row, "TextValue").Text = attr.Value.ToString("#,##0");
            GetLabel(row, "TextChangeValue").Text = nGain.ToString("#,##0");
            row.Get("TextChangeValue").Rect.Alpha = nGain > 0 ? 1 : 0; // keeps the values in one column
        });
    }

    void DrawQuality(CsHeroSubGear gear)
    {
        Get<Node>("Quality").Active = gear.NextStep == EnNextStep.Quality;
        // DefaultIfEmpty yields 0 for a level without qualities, where Max alone would throw. The
        // next line then avoids dividing by that 0.
        var nMost = gear.SubGearLevel!.SubGearLevelQualityList.Select(quality => quality.Quality).DefaultIfEmpty().Max();
        // The cast prevents integer division: quality 3 of 10 fills 0.3 of the bar, not 0.
        Get<Image>("Quality/ImageProgressBack/ImageProgress").Fill = nMost == 0 ? 0 : (float)gear.Quality / nMost;
        GetLabel("Quality/TextQualityCount").Text = Text("A09_TXT_00007", gear.Quality, nMost);
    }

    void DrawButtons(CsHeroSubGear gear, bool bCovered)
    {
        // bOutgrown means the accessory has reached the hero's level, for example both at 40.
        var (step, bReady, bOutgrown) = (gear.NextStep, MyHero.CanGrow(gear), gear.Level >= MyHero.Level);
        // The level buttons stay visible but disabled when the step isn't possible. The grade and
        // quality buttons disappear instead and leave their place to the shortcut.
        Get<Node>("ButtonLevelUp").Active = Get<Node>("ButtonLevelUpAll").Active = step == EnNextStep.Level;
        foreach (var strButton in (ReadOnlySpan<string>)["ButtonLevelUp", "ButtonLevelUpAll", "ButtonGradeUp", "ButtonQualityUp"])
        {
            Get<Button>(strButton).Careful = m_bMovedOn;
            UI.DisplayButtonInteractable(Get<Button>(strButton), bReady);
        }
        Get<Node>("ButtonGradeUp").Active = step == EnNextStep.Grade && bReady;
        Get<Node>("ButtonQualityUp").Active = step == EnNextStep.Quality && bReady;
        // "or" belongs to the pattern, so !bReady applies to both grade and quality.
        Get<Node>("ButtonShortCut").Active = step is EnNextStep.Grade or EnNextStep.Quality && !bReady;
        UI.DisplayButtonInteractable(Get<Button>("ButtonShortCut"), UI.DungeonInNow == EnDungeon.None && !CsGuildManager.IsOnIsland);
        // && binds tighter than ||, so bCovered matters for the level step alone: if materials are
        // missing there, the hero's level isn't given as the reason.
        Get<Node>("TextNoLevel").Active = bOutgrown && (step == EnNextStep.Grade || step == EnNextStep.Level && bCovered);
    }

    [Hears("EventSubGearLevelUp", "EventSubGearLevelUpTotally", "EventSubGearGradeUp", "EventSubGearQualityUp")]
    void UpdateLeveupEffect(int nSubGearId)
    {
        // Another accessory may have been selected before the answer arrived. The effect is then
        // skipped, but the sound still plays.
        if (nSubGearId == m_nShown)
            Play(Get<Node>("ItemGrid/ItemGrid2/ItemSlotMain/SubGear_Levelup_Result"));
        UI.PlayUISound(EnUISoundType.SubgearUpgrade);
    }
}
