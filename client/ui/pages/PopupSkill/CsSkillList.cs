namespace Mrvn;

/// <summary>The hero's class skills, beside the page that levels them up.</summary>
public class CsSkillList : CsPopupSub
{
    protected override object[] Sources => [Hub, MainQuests];

    // The next time, a skill that can be levelled up is selected.
    protected override void OnFinalize()
    {
        base.OnFinalize();
        UI.SkillId = 0;
    }

    [Hears("EventSkillSelected", "EventBagChanged", "EventMyHeroLevelUp", "EventCompleted")]
    protected override void Draw()
    {
        foreach (var row in Get<Node>("SkillList").Children)
            row.Active = false;
        foreach (var skill in MyHero.HeroSkillList)
            if (Get<Node>("SkillList").Find("ToggleSkillList" + skill.JobSkill!.SkillId) is { } row)
                UpdateSkillSlot(row, skill);
    }

    static void UpdateSkillSlot(Node row, CsHeroSkill skill)
    {
        row.Active = true;
        SkillIcon.Draw(row.Get("ImageSkillIcon"), row.Get("ImageSkillIconFrame"), skill);
        GetLabel(row, "TextLevel").Text = Text("INPUT_LEVEL", skill.JobSkillLevel!.Level);
        GetLabel(row, "TextSkillName").Text = skill.JobSkill!.Name;
        row.Get("ImageLcok").Active = !skill.IsOpen;
        GetLabel(row, "ImageLcok/Text").Text = Text(
            "A14_TXT_01003",
            Data.GetMainQuest(skill.JobSkillMaster!.OpenRequiredMainQuestNo)?.Title
        );
        row.Get("ImageNotice").Active = skill.IsLevelUp;
        row.Get<Toggle>().SetSilently(skill == UI.ChosenSkill);
        row.Get<Toggle>().Changed.Set(bOn =>
        {
            if (bOn)
                Choose(skill);
        });
    }

    static void Choose(CsHeroSkill skill)
    {
        Hub.OnEventSkillSelected(UI.SkillId = skill.JobSkill!.SkillId);
        UI.PlayUISound(EnUISoundType.ToggleGroup);
    }

    /// <summary>
    /// If the skill can't be levelled up any further, selects the next one that can, unless the player has selected another one since.
    /// </summary>
    [Hears("EventSkillLevelUp", "EventSkillLevelUpTotally")]
    void UpdateIsLevelUpSkillAutoSelected(int nSkillId)
    {
        UI.PlayUISound(EnUISoundType.SkillLevelup);
        if (
            UI.ChosenSkill is { IsLevelUp: false } chosen
            && chosen.JobSkill!.SkillId == nSkillId
            && MyHero.HeroSkillList.Find(skill => skill.IsLevelUp) is { } next
        )
            Choose(next);
    }
}

/// <summary>Draws the icon of a class skill. The normal attack has no ring around it.</summary>
static class SkillIcon
{
    const int c_nPlainAttack = 1;

    public static void Draw(Node icon, Node frame, CsHeroSkill skill)
    {
        CsUIData.Instance.SetImage(icon, $"GUI/Skills/skill_{skill.JobSkill!.JobId}_{skill.JobSkill.SkillId}");
        frame.Active = skill.JobSkill.SkillId != c_nPlainAttack;
    }
}
