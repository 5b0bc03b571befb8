/*
 * Builds three lists of buttons, for hair, face and body, with c_nPresets choices each. The
 * position in s_aPresetKinds ties a list's label, text key and icon to the handler at the same
 * position in onClicks, so both must keep one order. A click moves the camera and hands the preset
 * to the manager, while UpdatePreset redraws the icons for the current job.
 */
namespace Mrvn;

// Ready-made hair, faces and bodies.
public partial class CsCustomizing
{
    static readonly (string Name, string Key, string Icon)[] s_aPresetKinds =
        [("TextHair", "A81_TXT_00002", "hair_"), ("TextFace", "A81_TXT_00003", "face_"), ("TextBody", "A81_TXT_00004", "body_")];

    Node PresetContent(int nKind) => m_trDisplayPreset.Get<Node>(s_aPresetKinds[nKind].Name + "/Scroll View/Viewport/Content");

    void InitializePresets()
    {
        m_goPresetButton ??= UI.LoadAsset<Template>("GUI/Customizing/ButtonPreset");
        Action<int>[] onClicks = [OnClickHairPreset, OnClickFacePreset, OnClickBodyPreset];
        for (var nKind = 0; nKind < s_aPresetKinds.Length; nKind++)
        {
            SetText(m_trDisplayPreset.Get<Label>(s_aPresetKinds[nKind].Name), s_aPresetKinds[nKind].Key);
            for (var i = 0; i < c_nPresets && m_goPresetButton != null; i++)
            {
                // Both are copied for the handler, because nKind is 3 once the loop has ended,
                // which is outside onClicks.
                var (nPreset, onClick) = (i, onClicks[nKind]);
                SetButton(m_goPresetButton.Create(PresetContent(nKind), "Preset" + i).Get<Button>(), () => onClick(nPreset));
            }
        }
        UpdatePreset();
    }

    /// <summary>
    /// Job 2 and the first face give ico_customizing_face_2_1, as icon numbers start at 1.
    /// </summary>
    void UpdatePreset()
    {
        for (var nKind = 0; nKind < s_aPresetKinds.Length; nKind++)
            for (var i = 0; i < c_nPresets; i++)
                if (PresetContent(nKind).Find("Preset" + i) is { } preset)
                    UI.SetImage(preset, $"{c_strIcons}{s_aPresetKinds[nKind].Icon}{m_nJobId}_{i + 1}");
    }

    public void OnClickHairPreset(int nPreset) => Take(EnCustomFreeSet.Hair, nPreset, EnCustomState.Normal);
    public void OnClickFacePreset(int nPreset) => Take(EnCustomFreeSet.Face, nPreset, EnCustomState.Zoom);
    public void OnClickBodyPreset(int nPreset) => Take(EnCustomFreeSet.Body, nPreset, EnCustomState.Far);

    void Take(EnCustomFreeSet enKind, int nPreset, EnCustomState enCamera)
    {
        EventFaceCamera?.Invoke(enCamera);
        Manager.ChangeCustomFreeSet(enKind, m_nJobId, nPreset, true);
    }
}
