/*
 * Runs two windows that spend an item to reroll the selected creature: one for its quality and
 * main bonuses, one for its additional bonuses. Draw calls each update method only while that
 * window is active. The switch window compares old with new, so the bonuses are copied when a
 * request is sent, become the previous ones when the answer event arrives, and are dropped when
 * another creature is selected. The new values are read from the creature itself.
 */
namespace Mrvn;

// Rerolling a creature's quality and main bonuses, or its additional bonuses.
public partial class CsPopupCreatureTraining
{
    /// <summary>
    /// DrawGauge picks its images by a number from 1 to this value.
    /// </summary>
    const int c_nGaugeColors = 5;

    Node m_trPopupVariation;
    Node m_trPopupSwitch;

    // The additional bonuses before the last change, for as long as the window shows them.
    List<int>? m_listPrevAdditionalAttrId;
    /// <summary>
    /// Holds the copy between request and answer. It is kept apart from m_listPrevAdditionalAttrId
    /// because a value there already makes the window show a result.
    /// </summary>
    List<int>? m_listAskedAdditionalAttrId;

    void InitializeVariation()
    {
        // The lambda reads the field only on a click, so it can be bound before the next line
        // assigns the window.
        Bind("PanelAttribute/ButtonPopupVariation", "A146_BTN_00003", () => Open(m_trPopupVariation));
        m_trPopupVariation = InitializeWindow("PopupVariation");
        GetLabel(m_trPopupVariation, "ImageBackground/TextName").Text = Text("A146_BTN_00003");
        GetLabel(m_trPopupVariation, "ImageBackground/TextGrade").Text = Text("A146_TXT_00001");
        GetLabel(m_trPopupVariation, "ImageBackground/TextQuality").Text = Text("A146_TXT_00011");
        Bind("PopupVariation/ImageBackground/ButtonVariation", "A146_BTN_00003", () =>
            Manager.SendCreatureVary(UI.ChosenCreature!.InstanceId)
        );
    }

    void UpdatePopupVariation(CsHeroCreature creature)
    {
        var window = m_trPopupVariation.Get("ImageBackground");
        GetLabel(window, "TextGradeValue").Text = Text("A146_TXT_00002", creature.GetCreatureGrade().ToString("#,##0"));
        GetLabel(window, "TextQualityValue").Text = Text("A146_TXT_00012", creature.Quality, creature.Creature.MaxQuality);
        var gauges = window.Get("GaugeQuality").Children;
        // One quality value is spread over all gauges. Quality 70 of 100 on five gauges gives 3.5,
        // so they receive 3.5, 2.5, 1.5, 0.5 and -0.5, which DrawGauge clamps to three full, one
        // half full and one empty. Math.Max avoids a division by zero when the maximum is 0.
        var flPart = (float)creature.Quality / Math.Max(1, creature.Creature.MaxQuality);
        for (var i = 0; i < gauges.Length; i++)
            DrawGauge(gauges[i].Get<Image>(), flPart * gauges.Length - i, flPart);
        Rows.Fill(window.Get("AttributeList"), creature.HeroCreatureBaseAttrList, (row, attr) =>
        {
            // If the creature has no entry for this attribute, the current value serves as its own
            // maximum, and any positive value then fills the gauge.
            var nMost = creature.Creature.GetCreatureBaseAttrValue(attr.CreatureBaseAttr.Attr.AttrId)?.MaxAttrValue ?? attr.BaseValue;
            GetLabel(row, "TextName").Text = attr.CreatureBaseAttr.Attr.Name;
            GetLabel(row, "TextValue").Text = Text("A146_TXT_00004", attr.BaseValue.ToString("#,##0"), nMost.ToString("#,##0"));
            var flReached = (float)attr.BaseValue / Math.Max(1, nMost);
            DrawGauge(row.Get<Image>("ImageGauge"), flReached, flReached);
        });
        var cost = Cost.Of(Data.GetItem(Config.CreatureVariationRequiredItemId)!, Manager.CreatureVariationRequireItemCount);
        cost.Draw(window.Get("ItemSlotMaterial"));
        // The hero's VIP level limits the variations per day. The cost is consulted only while
        // today's count is below that limit.
        UI.DisplayButtonInteractable(
            window.Get<Button>("ButtonVariation"),
            Manager.DailyCreatureVariationCount < MyHero.VipLevel.CreatureVariationMaxCount ? Cost.WhyNot(cost) : ""
        );
    }

    /// <param name="flReached">The overall progress, which determines the colour.</param>
    static void DrawGauge(Image gauge, float flFill, float flReached)
    {
        // Progress 0.7 gives (int)3.5 + 1, so image 4. Full progress would give 6, which the cap
        // turns into 5.
        UI.SetImage(gauge.Node, "GUI/PopupCreature/frm_guage_creature_" + Math.Min(c_nGaugeColors, (int)(flReached * c_nGaugeColors) + 1));
        gauge.Fill = Math.Clamp(flFill, 0, 1);
    }

    void InitializeSwitch()
    {
        Bind("PanelAdditional/ButtonPopupSwitch", "A146_BTN_00005", OnClickButtonPopupSwitch);
        m_trPopupSwitch = InitializeWindow("PopupSwitch");
        GetLabel(m_trPopupSwitch, "ImageBackground/TextName").Text = Text("A146_BTN_00005");
        GetLabel(m_trPopupSwitch, "ImageBackground/TextGrade").Text = Text("A146_TXT_00001");
        GetLabel(m_trPopupSwitch, "ImageBackground/TextMainAttribute").Text = Text("A146_TXT_00013");
        GetLabel(m_trPopupSwitch, "ImageBackground/AfterList/TextUnknown").Text = Text("A146_TXT_00015");
        Bind("PopupSwitch/ImageBackground/ButtonSwitch", "A146_BTN_00005", OnClickButtonSwitch);
    }

    void OnClickButtonPopupSwitch()
    {
        // Must be cleared before Open, which redraws at once and would otherwise show the result
        // of an earlier switch.
        m_listPrevAdditionalAttrId = null;
        Open(m_trPopupSwitch);
    }

    void OnClickButtonSwitch()
    {
        // The ids are copied into a new list only if the request was sent, so later changes to the
        // creature's own list can't alter the "before" side.
        if (Manager.SendCreatureAdditionalAttrSwitch(UI.ChosenCreature!.InstanceId))
            m_listAskedAdditionalAttrId = [.. UI.ChosenCreature!.AdditionalAttrIdList];
    }

    /// <summary>A pending change belonged to the previously selected creature.</summary>
    void OnEventSelectCreatureToggle(Guid guidCreatureInstanceId) => m_listPrevAdditionalAttrId = m_listAskedAdditionalAttrId = null;

    /// <summary>
    /// From here on the window counts as switched: the copied ids are the old bonuses and the
    /// creature already supplies the new ones.
    /// </summary>
    void OnEventCreatureAdditionalAttrSwitch() => m_listPrevAdditionalAttrId = m_listAskedAdditionalAttrId;

    void UpdatePopupSwitch(CsHeroCreature creature)
    {
        var window = m_trPopupSwitch.Get("ImageBackground");
        UI.DisplayCreature(window.Get("ItemSlot"), creature.Creature);
        GetLabel(window, "TextLevel").Text = Text("A146_TXT_01001", creature.Level);
        GetLabel(window, "TextCreatureName").Text = CreatureView.NameOf(creature.Creature);
        CreatureView.DrawStars(window.Get("LayoutLevel"), m_goImageStar, creature);
        GetLabel(window, "TextGradeValue").Text = creature.GetCreatureGrade().ToString("#,##0");
        GetLabel(window, "TextMainAttributeValue").Text = MyHero.Job?.Elemental?.Name ?? "";
        UI.SetImage(window.Get("ImageMainAttribute"), CreatureView.GetAttributeImagePath((int)MyHero.OwnElement));

        // Before a switch, the left list shows the current bonuses and the right one is empty
        // under the "unknown" image and text. After it, the left list shows the copied ids and the
        // right one the current bonuses.
        var bSwitched = m_listPrevAdditionalAttrId != null;
        DrawBonuses(window.Get("BeforeList"), creature, m_listPrevAdditionalAttrId ?? creature.AdditionalAttrIdList);
        DrawBonuses(window.Get("AfterList"), creature, bSwitched ? creature.AdditionalAttrIdList : []);
        window.Get("AfterList/ImageUnknown").Active = window.Get("AfterList/TextUnknown").Active = !bSwitched;

        var cost = Cost.Of(Data.GetItem(Config.CreatureAdditionalAttrSwitchRequiredItemId)!, Manager.CreatureSwitchRequireItemCount);
        cost.Draw(window.Get("ItemSlotMaterial"));
        UI.DisplayButtonInteractable(window.Get<Button>("ButtonSwitch"), Cost.WhyNot(cost));
    }

    /// <summary>
    /// Both sides use this method, so ids that the creature no longer has are still resolved
    /// against the same creature by BonusesOf.
    /// </summary>
    void DrawBonuses(Node list, CsHeroCreature creature, List<int> attrIds) =>
        Rows.Fill(list, m_goSwitchItem, CreatureView.BonusesOf(creature, attrIds), (row, bonus) =>
    {
        UI.SetImage(row.Get("ImageIcon"), CreatureView.GetAttributeImagePath(bonus.Attr.AttrId));
        GetLabel(row, "TextName").Text = bonus.Attr.Name;
        GetLabel(row, "TextValue").Text = bonus.Value.ToString("#,##0");
    });
}
