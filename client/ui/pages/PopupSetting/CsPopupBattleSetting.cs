/*
 * Adds one toggle per skill to the option rows that the base class builds from its table. Options
 * and Sections feed the base class, while InitializeUI and Draw extend it with a second loop over
 * skills 2 to 5. KeyOf and SkillToggle turn a skill's number into its stored setting and its
 * toggle, so both loops address the same pair.
 */
namespace Mrvn;

/// <summary>Settings for automatic battle and for picking up loot.</summary>
public class CsPopupBattleSetting : CsPopupOptions
{
    /// <summary>Skill 1, the normal attack, can't be disabled: without it a hero couldn't fight.</summary>
    const int c_nFirstSkill = 2;
    /// <summary>
    /// Each number in the range needs an AutoSkill key in EnPlayerPrefsKey, or Enum.Parse throws.
    /// </summary>
    const int c_nLastSkill = 5;

    /// <summary>
    /// ItemGet is the exception: it reads the hero's value and sends changes as a command. Its
    /// values start at 1, so Toggle0 stands for grade 1.
    /// </summary>
    protected override Option[] Options =>
    [
        Stored(EnPlayerPrefsKey.CombatRange, "A18_TXT_00001", Steps("A18_BTN_00001", "A18_BTN_00002", "A18_BTN_00003")),
        Stored(EnPlayerPrefsKey.AutoNormalAttack, "A18_TXT_00031"),
        Stored(EnPlayerPrefsKey.AutoPortion, "A18_TXT_00002"),
        new("ItemGet", "A18_TXT_00003", [.. Enumerable.Range(1, 5).Select(nGrade => new Choice(nGrade, $"IGRADE_NAME_{nGrade}"))],
            () => MyHero.LootingItemMinGrade, CsCommandEventManager.Instance.SendBattleSettingSet),
    ];

    protected override (string Section, string TextKey)[] Sections => [("AutoSkill", "A18_TXT_00004")];

    protected override void InitializeUI()
    {
        base.InitializeUI();
        for (var nSkillId = c_nFirstSkill; nSkillId <= c_nLastSkill; nSkillId++)
        {
            // Declared inside the loop so that each handler keeps its own key; nSkillId itself is
            // shared by all passes.
            var enKey = KeyOf(nSkillId);
            SkillToggle(nSkillId)
                .Changed.Set(
                    bOn => CsConfiguration.Instance.SetPlayerPrefsKey(enKey, bOn ? 1 : 0),
                    _ => UI.PlayUISound(EnUISoundType.Toggle)
                );
        }
    }

    static EnPlayerPrefsKey KeyOf(int nSkillId) => Enum.Parse<EnPlayerPrefsKey>($"AutoSkill{nSkillId}");

    Toggle SkillToggle(int nSkillId) => Row("AutoSkill").Get<Toggle>($"ToggleList/Toggle{nSkillId}");

    [Hears("EventBattleSettingSet")]
    protected override void Draw()
    {
        base.Draw();
        for (var nSkillId = c_nFirstSkill; nSkillId <= c_nLastSkill; nSkillId++)
            DrawSkill(SkillToggle(nSkillId), nSkillId, MyHero.HeroSkillList.Find(skill => skill.JobSkill?.SkillId == nSkillId)?.JobSkill);
    }

    static void DrawSkill(Toggle toggle, int nSkillId, CsJobSkill? csJobSkill)
    {
        // A skill the hero doesn't have arrives as null, and its toggle is hidden.
        toggle.Node.Active = csJobSkill != null;
        if (csJobSkill == null)
            return;
        UI.SetImage(toggle.Get<Node>("imageSkill"), $"GUI/Skills/skill_{csJobSkill.JobId}_{nSkillId}");
        toggle.SetSilently(CsConfiguration.Instance.GetSettingKey(KeyOf(nSkillId)) == 1);
    }
}
