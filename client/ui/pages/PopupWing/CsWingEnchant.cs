/*
 * Spends material to enchant the selected wing part and shows the resulting values, limits and
 * level progress. Both buttons go through Enchant, which checks material and limit before it sends
 * the command for the current part. Draw repaints from the hero's data when one of the listed
 * events arrives. Much of the code needs a known wing step, so Enchant and Draw test Step before
 * they use anything that depends on it.
 */
namespace Mrvn;

/// <summary>Enchants one of the parts that all wings share. This also earns progress towards the next wing level.</summary>
public class CsWingEnchant : CsPopupSub
{
    Template m_goToggleWingAttr;
    int m_nPartId;

    static CsCommandEventManager Commands => CsCommandEventManager.Instance;

    static CsWingStep? Step => Data.GetWingStep(MyHero.WingStep);
    static CsWingStepLevel? Level => LevelOf(MyHero.WingLevel);
    /// <summary>
    /// Searches only the hero's current step, since level numbers belong to a step. Null if the
    /// step or the level has no row.
    /// </summary>
    static CsWingStepLevel? LevelOf(int nLevel) => Step?.WingStepLevelList.Find(nLevel, level => level.Level);

    /// <summary>
    /// No further step exists and the level equals the number of levels in this one: a last step
    /// with 10 levels is complete at level 10. This needs levels numbered from 1 without gaps.
    /// </summary>
    static bool IsComplete => Data.GetWingStep(MyHero.WingStep + 1) == null && Step?.WingStepLevelList.Count == MyHero.WingLevel;

    /// <summary>
    /// The current enchant limit of a part. At the highest wing level nothing can be enchanted any more, so the limit of the level before
    /// applies.
    /// </summary>
    static int Limit => LevelOf(IsComplete ? MyHero.WingLevel - 1 : MyHero.WingLevel)?.AccEnchantLimitCount ?? 0;

    /// <summary>
    /// Fails without a step, so callers must check Step first.
    /// </summary>
    static Cost Dust => Cost.Of(Data.GetItem(Config.WingEnchantItemId)!, Step!.EnchantMaterialItemCount);

    /// <summary>
    /// An id that matches no part falls back to the first one. Null only if the hero has no parts.
    /// </summary>
    CsHeroWingPart? Part => MyHero.GetHeroWingPart(m_nPartId) ?? MyHero.HeroWingPartList.FirstOrDefault();

    protected override void InitializeUI()
    {
        GetLabel("TextBattlePower").Text = Text("A22_TXT_00001");
        GetLabel("ImageFrameMaterial/TextInfo").Text = Text("A22_TXT_00002");
        GetLabel("TextMaxLevel").Text = Text("A22_TXT_00003");
        Bind("ButtonEnchant", "A22_BTN_00001", OnClickWingEnchant);
        Get<Button>("ButtonEnchant").Repeats = true;
        Bind("ButtonEnchantAll", "A22_BTN_00002", OnClickWingEnchantTotally);
    }

    protected override void Shown()
    {
        base.Shown();
        m_nPartId = 0;
    }

    void OnClickWingEnchant() => Enchant(Commands.SendWingEnchant);
    void OnClickWingEnchantTotally() => Enchant(Commands.SendWingEnchantTotally);

    void Enchant(Action<int> send)
    {
        // Must stay ahead of the material check, because Dust uses Step.
        if (Part is not { } part || Step == null)
            return;
        // Material is checked before the limit, so a hero who lacks material at a full part is
        // told about the material.
        if (!Dust.IsCovered)
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A22_TXT_02002"));
        else if (part.EnchantCount >= Limit)
            Hub.OnEventToastMessage(EnToastType.Normal, Text("A22_TXT_02001"));
        else
            send(part.PartId);
    }

    [Hears("EventWingEnchant", "EventWingEnchantTotally", "EventWingEquip", "EventWingAcquisition", "EventBagChanged")]
    protected override void Draw()
    {
        // Leaves before the lines that assume a step.
        if (!ShowWork(Step != null))
            return;
        UpdateWingInfo(Step!);
        Rows.Fill(Get<Node>("WingAttrPartList"), m_goToggleWingAttr, MyHero.HeroWingPartList, DrawPart, Part, Choose);
        // Counts all wings the hero owns, not just the equipped ones, plus the enchanted parts.
        var lPower = MyHero.HeroWingList.Sum(wing => wing.Wing?.BattlePower ?? 0)
            + MyHero.HeroWingPartList.Sum(part => part.GetBattlePower());
        GetLabel("TextBattlePowerValue").Text = lPower.ToString("#,##0");
        UpdateWingEnchantMaterial();
        if (Data.GetWing(MyHero.EquippedWingId) is { } wing)
            Stage.On(Get<Node>("3DWing")).Show("Prefab/WingObject/" + wing.TemplateName);
    }

    void Choose(CsHeroWingPart part)
    {
        m_nPartId = part.PartId;
        Redraw();
    }

    void UpdateWingInfo(CsWingStep step)
    {
        var nNeed = Level?.NextLevelUpRequiredExp ?? 0;
        GetLabel("ImageFrameName/TextWingName").Text = Text("A22_TXT_01003", step.ColorCode, MyHero.WingLevel, step.Name);
        // 30 of 120 fills a quarter; without the cast, integer division would give 0. The gauge is
        // full at the highest level, and also where no amount is required, which avoids dividing
        // by zero.
        Get<Image>("ImageGuageCircleBack/ImageWingExp").Fill = IsComplete || nNeed == 0 ? 1 : (float)MyHero.WingExp / nNeed;
        GetLabel("TextWingExpCount").Text = Text("INPUT_SLASH", MyHero.WingExp, nNeed);
    }

    static void DrawPart(Node row, CsHeroWingPart part)
    {
        // What the current step lists as the increase for this part, shown beside the value
        // reached; 0 if the step has no entry for it.
        var nGain = Step!.GetWingStepPart(part.PartId)?.IncreaseAttrValueInfo?.Value ?? 0;
        GetLabel(row, "TextName").Text = Data.GetWingPart(part.PartId)?.Attr?.Name ?? "";
        GetLabel(row, "TextValue").Text = Text("A22_TXT_01002", part.AttrValue.ToString("#,##0"), nGain.ToString("#,##0"));
        GetLabel(row, "UpgradeGuage/TextCount").Text = Text("INPUT_SLASH", part.EnchantCount.ToString("#,##0"), Limit.ToString("#,##0"));
        var gauge = row.Get<Slider>("UpgradeGuage");
        (gauge.Max, gauge.Value) = (Limit, part.EnchantCount);
    }

    void UpdateWingEnchantMaterial()
    {
        // Everything for enchanting gives way to the text for the highest level, and the other way
        // round.
        foreach (var strPart in (ReadOnlySpan<string>)["TextWingExpCount", "ImageFrameMaterial", "ButtonEnchant", "ButtonEnchantAll"])
            Get<Node>(strPart).Active = !IsComplete;
        Get<Node>("TextMaxLevel").Active = IsComplete;
        var count = GetLabel("ImageFrameMaterial/TextCount");
        (count.Text, count.Color) = (Text("INPUT_SLASH", Dust.Have, Dust.Need), Dust.IsCovered ? UI.ColorWhite : UI.ColorRed);
    }
}
