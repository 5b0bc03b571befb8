/*
 * Turns creature data into the names, stars, model, bonuses and skill slots that several pages
 * display. It keeps no state of its own: callers pass the nodes and the creature, and texts,
 * limits and game data come from the singletons. DrawSkills sets up each slot and then hands it to
 * an optional callback, where a page adds its own marks or taps. Such a tap can call ShowSkill,
 * which finds the skill through SkillAt just as the drawing does.
 */
namespace Mrvn;

/// <summary>Drawing code shared by all creature pages.</summary>
static class CreatureView
{
    const int c_nLevelsPerTier = 10;

    static CsUIData UI => CsUIData.Instance;
    static CsGameData Data => CsGameData.Instance;
    static CsGameConfig Config => CsGameConfig.Instance;

    static string Text(string strKey, params ReadOnlySpan<object?> arguments) =>
        CsConfiguration.Instance.GetString(strKey, arguments);

    public static string NameOf(CsCreature csCreature) =>
        Text("A146_TXT_01002", csCreature.CreatureGrade.ColorCode, csCreature.CreatureCharacter.Name);

    public static string TitleOf(CsHeroCreature creature) =>
        Text("A146_TXT_00027", creature.Level, creature.Creature.CreatureGrade.ColorCode, creature.Creature.CreatureCharacter.Name);

    public static void ShowModel(Node stage, CsCreature csCreature) =>
        Stage.On(stage).Show("Prefab/MonsterObject/" + csCreature.CreatureCharacter.TemplateName);

    /// <summary>A star stands for two essence levels. Five stars make a tier, and each tier has its own colour.</summary>
    public static void DrawStars(Node row, Template star, CsHeroCreature creature)
    {
        // Asks for the positions 0 to 4 in turn. OfType drops null results, so a position without
        // a star gets no row.
        var stars = Enumerable
            .Range(0, c_nLevelsPerTier / 2)
            .Select(i => CsUIData.StarOf(creature.InjectionLevel, c_nLevelsPerTier, i))
            .OfType<string>();
        Rows.Fill(row, star, stars, (image, strStar) => UI.SetImage(image, "GUI/PopupCreature/" + strStar));
    }

    /// <summary>The icon of an element, used for both its attack and its resistance.</summary>
    public static string GetAttributeImagePath(int nAttrId) => (EnAttr)nAttrId switch
    {
        EnAttr.EnchantFire or EnAttr.ProtectFire => "GUI/PopupCreature/ico_skill_property01",
        EnAttr.EnchantElectric or EnAttr.ProtectElectric => "GUI/PopupCreature/ico_skill_property02",
        EnAttr.EnchantDark or EnAttr.ProtectDark => "GUI/PopupCreature/ico_skill_property03",
        EnAttr.EnchantLight or EnAttr.ProtectLight => "GUI/PopupCreature/ico_skill_property04",
        _ => "",
    };

    /// <summary>Bonuses that grow with essence, with their values at the current and the next injection level.</summary>
    public static List<(CsAttr Attr, int Value, int? Next)> BonusesOf(CsHeroCreature creature, IEnumerable<int> attrIds) =>
    [
        .. from nAttrId in attrIds
           let bonus = Data.GetCreatureAdditionalAttr(nAttrId)
           let now = bonus?.GetCreatureAdditionalAttrValue(creature.InjectionLevel)
           where now != null
           select (bonus.Attr, now.AttrValue.Value, bonus.GetCreatureAdditionalAttrValue(creature.InjectionLevel + 1)?.AttrValue.Value),
    ];

    // Skills

    public static int OpenSlots(CsHeroCreature creature) => Config.CreatureSkillSlotBaseOpenCount + creature.AdditionalOpenSkillSlotCount;

    /// <summary>
    /// Searches by SlotIndex and not by place in the list, so gaps are possible: with skills in
    /// slots 0 and 2, slot 1 gives null.
    /// </summary>
    public static CsHeroCreatureSkill? SkillAt(CsHeroCreature creature, int nSlotIndex) =>
        creature.HeroCreatureSkillList.Find(skill => skill.SlotIndex == nSlotIndex);

    /// <summary>
    /// The callback runs last for each slot, after the shared parts are set, and so can override
    /// them. It also runs for empty, locked and hidden slots and must cope with a slot that has no
    /// skill.
    /// </summary>
    public static void DrawSkills(Node frame, CsHeroCreature creature, Action<Node, int>? draw = null)
    {
        for (var i = 0; i < frame.Children.Length; i++)
        {
            var (slot, skill) = (frame.Children[i], SkillAt(creature, i));
            // The layout may hold more slots than the game uses. With 8 children, a maximum of 6
            // and 4 open slots, 0 to 3 are open, 4 and 5 show the lock, and 6 and 7 are hidden.
            slot.Active = i < Config.CreatureSkillSlotMaxCount;
            slot.Get("ImageLock").Active = i >= OpenSlots(creature);
            slot.Get("ImageIcon").Active = skill != null;
            if (skill != null)
                UI.SetImage(slot.Get("ImageIcon"), "GUI/PopupCreature/" + skill.CreatureSkill.ImageName);
            draw?.Invoke(slot, i);
        }
    }

    /// <summary>Shows a tooltip above the skill until the player clicks anywhere.</summary>
    public static void ShowSkill(Node popup, Node slot, CsHeroCreature creature, int nSlotIndex)
    {
        // An empty slot opens nothing and leaves the popup as it was.
        if (SkillAt(creature, nSlotIndex) is not { } skill)
            return;
        // The value depends on the grade of the skill. It is null when the skill has no entry for
        // that grade, and then the description stays empty.
        var nValue = skill.CreatureSkill.GetCreatureSkillAttr(skill.CreatureSkillGrade.SkillGrade)?.AttrValue.Value;
        popup.Get<Label>("ImageBackground/TextSkillName").Text = Text(
            "A146_TXT_00027",
            skill.CreatureSkillGrade.SkillGrade,
            skill.CreatureSkillGrade.ColorCode,
            skill.CreatureSkill.Name
        );
        // EffectText is itself a format string, which receives the attribute's name and the value
        // as its two arguments.
        popup.Get<Label>("ImageBackground/TextSkillDescription").Text =
            nValue == null
                ? ""
                : string.Format(GroupedNumbers.Instance, skill.CreatureSkill.EffectText, skill.CreatureSkill.Attr.Name, nValue);
        UI.SetButton(popup, () => popup.Active = false);
        // The same popup node serves every skill, so the key handler is attached only when none is
        // there yet.
        if (popup.Find<EscapeKey>() == null)
            EscapeKey.Closes(popup, () => popup.Active = false);
        popup.Active = true;
        // The anchor is the middle of the slot's top edge. It goes from the slot's own coordinates
        // to the screen and from there into those of the popup, because the two nodes don't share
        // a coordinate system.
        var (tip, (min, max)) = (popup.Get("ImageBackground").Rect, slot.Rect.Local);
        var (vtAbove, flRoom) = (
            popup.Rect.FromScreen(slot.Rect.ToScreen(new((min.X + max.X) / 2, max.Y))),
            (popup.Parent!.Rect.Width - tip.Width) / 2
        );
        // flRoom is how far the tip can move from the centre before it leaves the parent: a parent
        // 1000 wide and a tip of 300 give 350, so X stays between -350 and 350. The tip must not
        // be wider than the parent, as Math.Clamp throws when the minimum exceeds the maximum.
        tip.Position = vtAbove with { X = Math.Clamp(vtAbove.X, -flRoom, flRoom) };
    }
}
