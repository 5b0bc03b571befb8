/*
 * Ties a toggle to a setting: Bind stores 0 if the setting is missing, shows the stored state, and
 * then lets each change recolour the label, store 1 or 0 and play a sound.
 */
namespace Mrvn;

/// <summary>A toggle whose state is stored on this device as 1 or 0.</summary>
public static class KeptToggle
{
    public static void Bind(Toggle toggle, string strLabel, string strTextKey, string strSettingKey)
    {
        if (!Settings.Has(strSettingKey))
            Settings.Set(strSettingKey, 0);
        var label = toggle.Node.Get<Label>(strLabel);
        CsUIData.Instance.SetText(label.Node, strTextKey, bStringIsKey: true);
        // Only 1 counts as on; other stored numbers show as off.
        toggle.SetSilently(Settings.GetInt(strSettingKey) == 1);
        label.Color = ColorOf(toggle.On);
        toggle.Changed.Set(bOn =>
        {
            label.Color = ColorOf(bOn);
            Settings.Set(strSettingKey, bOn ? 1 : 0);
            CsUIData.Instance.PlayUISound(EnUISoundType.Toggle);
        });
    }

    static Color ColorOf(bool bOn) => bOn ? CsUIData.Instance.ColorWhite : CsUIData.Instance.ColorGray;
}
