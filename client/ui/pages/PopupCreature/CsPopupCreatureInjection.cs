/*
 * Spends essence on UI.ChosenCreature, with single requests or a series that lasts until the next
 * level, and lets the player retrieve a share of it. The buttons only send requests through the
 * manager; Draw shows the new progress, costs and bonuses once the events it hears arrive. The
 * running series is kept in m_giving, and each button as well as a change of selection stops it
 * first, so that requests don't overlap or go to a creature the player has left.
 */
namespace Mrvn;

/// <summary>Uses essence to increase the bonuses of the selected creature step by step.</summary>
public class CsPopupCreatureInjection : CsPopupSub
{
    /// <summary>
    /// The retrieval rate is given in ten-thousandths, so 8000 means 0.8. As a float it also keeps
    /// the division from dropping the fraction.
    /// </summary>
    const float c_flRateWhole = 10000;

    Template m_goImageStar;
    Routine? m_giving;

    static CsCreatureManager Manager => CsCreatureManager.Instance;
    /// <summary>
    /// The first item of this type stands for essence on the whole page. The item list must contain
    /// one, as First throws otherwise.
    /// </summary>
    static CsItem Essence => Data.ItemList.First(item => item.EnItemType == EnItemType.CreatureEssence);

    protected override object[] Sources => [Hub, Manager];

    protected override void InitializeUI()
    {
        Bind("ButtonRetrieval", "A146_BTN_00009", OnClickButtonRetrieval);
        Bind("ButtonInjection", "A146_BTN_00010", OnClickButtonInjection);
        // Lets a held button go on giving, with one request per repeated click.
        Get<Button>("ButtonInjection").Repeats = true;
        Bind("ButtonInjectionAll", "A146_BTN_00011", OnClickButtonInjectionAll);
    }

    protected override void Shown()
    {
        base.Shown();
        Hub.OnEventCreatureSubMenuChanged();
    }

    [Hears("EventBagChanged", "EventCreatureInject", "EventCreatureInjectionRetrieval", "EventCreatureEggUse")]
    protected override void Draw()
    {
        // Without a chosen creature there is nothing to draw, and everything below relies on there
        // being one.
        if (!ShowWork(UI.ChosenCreature != null))
            return;
        var (creature, level) = (UI.ChosenCreature!, UI.ChosenCreature!.CreatureInjectionLevel);
        GetLabel("TextValueLevelName").Text = CreatureView.TitleOf(creature);
        CreatureView.DrawStars(Get<Node>("LayoutLevel"), m_goImageStar, creature);
        CreatureView.ShowModel(Get<Node>("3DCreature"), creature.Creature);
        GetLabel("TextValue").Text = Text("A146_TXT_00004", creature.InjectionExp, level.NextLevelUpRequiredExp);
        // 30 of 120 gives 0.25; the cast prevents an integer division, which would give 0. A level
        // that requires nothing shows a full bar and avoids dividing by zero.
        Get<Slider>("Slider").Value = level.NextLevelUpRequiredExp > 0 ? (float)creature.InjectionExp / level.NextLevelUpRequiredExp : 1;
        Rows.Fill(Get<Node>("FrameAdditionalAttribute"), CreatureView.BonusesOf(creature, creature.AdditionalAttrIdList), DrawBonus);

        Get<Button>("ButtonInjection").Meaning = creature.InjectionLevel; // the next level may cost more
        // Both costs are those of a single request at the present level, also when the player
        // gives everything at once.
        var (essence, gold) = (Cost.Of(Essence, level.RequiredItemCount), Cost.Gold(level.RequiredGold));
        UI.SetImage(Get<Node>("FrameRequiredItem/ImageEssence"), essence.Icon);
        DrawCost("FrameRequiredItem/TextEssence", Text("A146_TXT_00004", essence.Have, essence.Need), essence.IsCovered);
        DrawCost("FrameRequiredItem/TextGold", gold.Need.ToString("#,##0"), gold.IsCovered);
        // Both buttons depend on the same check, since the series consists of the same single
        // requests.
        UI.DisplayButtonInteractable(Get<Button>("ButtonInjection"), CsCreatureManager.CheckCreatureInjection(creature));
        UI.DisplayButtonInteractable(Get<Button>("ButtonInjectionAll"), CsCreatureManager.CheckCreatureInjection(creature));
    }

    void DrawCost(string strLabel, string strText, bool bCovered)
    {
        var label = GetLabel(strLabel);
        (label.Text, label.Color) = (strText, bCovered ? UI.ColorWhite : UI.ColorRed);
    }

    static void DrawBonus(Node row, (CsAttr Attr, int Value, int? Next) bonus)
    {
        UI.SetImage(row.Get("ImageIcon"), CreatureView.GetAttributeImagePath(bonus.Attr.AttrId));
        GetLabel(row, "TextName").Text = bonus.Attr.Name;
        GetLabel(row, "TextValue").Text = bonus.Value.ToString("#,##0");
        // Next is null if the attribute has no value for the following level. The number and the
        // arrow then both disappear.
        GetLabel(row, "TextNextValue").Text = bonus.Next?.ToString("#,##0") ?? "";
        row.Get("ImageArrow").Active = bonus.Next != null;
    }

    /// <summary>
    /// Ends a running series first, so the click sends exactly one request.
    /// </summary>
    void OnClickButtonInjection()
    {
        Stop(m_giving);
        Manager.SendCreatureInject(UI.ChosenCreature!.InstanceId);
    }

    /// <summary>Keeps going until the next level is reached.</summary>
    void OnClickButtonInjectionAll()
    {
        Stop(m_giving);
        // Remembers the creature and its level at the start. A series begun at level 12 ends when
        // the creature reaches 13, or earlier when the check fails, for which the condition reads
        // this same creature again each time.
        var (creature, nLevel) = (UI.ChosenCreature!, UI.ChosenCreature!.InjectionLevel);
        m_giving = Run(
            Portions.Give(
                Manager,
                () => MyHero.GetItemCountByItemType((int)EnItemType.CreatureEssence),
                () => creature.InjectionLevel == nLevel && CsCreatureManager.CheckCreatureInjection(creature),
            () => Manager.SendCreatureInject(creature.InstanceId)));
    }

    /// <summary>
    /// The series holds on to the creature it started with, so without this it would go on feeding
    /// that one after the player selects another.
    /// </summary>
    void OnEventSelectCreatureToggle(Guid guidCreatureInstanceId) => Stop(m_giving);

    /// <summary>The server doesn't send this count at login, so derive it from the creature's progress as the server does.</summary>
    static int InjectedInto(CsHeroCreature creature) =>
        (
            creature.InjectionExp
            + Data.CreatureInjectionLevelList.Where(level => level.InjectionLevel < creature.InjectionLevel)
                .Sum(level => level.NextLevelUpRequiredExp)
        ) / Math.Max(1, Essence.Value1);

    void OnClickButtonRetrieval()
    {
        Stop(m_giving);
        var creature = UI.ChosenCreature!;
        // If levels 0 and 1 need 100 and 200, a creature at level 2 with 50 more has 350 points.
        // With 10 points per essence that makes 35, and a rate of 8000 returns 28. The cast drops
        // fractions. The number only appears in the question; the request carries just the
        // creature's id.
        var nReturned = (int)(Config.CreatureInjectionExpRetrivalRate / c_flRateWhole * InjectedInto(creature));
        Hub.OnEventConfirm(Text("A146_TXT_00029", Essence.Name, nReturned), Text("PUBLIC_BTN_YES"),
            () => Manager.SendCreatureInjectionRetrieval(creature.InstanceId), Text("PUBLIC_BTN_NO"), null, true);
        CsPanelModal.AskOnlyWhile(() => UI.ChosenCreature == creature); // it may just have been released
    }
}
