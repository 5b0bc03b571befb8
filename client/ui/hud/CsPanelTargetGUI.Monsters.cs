/*
 * Fills the monster frame. Selection and boss events look the monster up by instance id, store it
 * with its number of layers, draw it and show the frame; UpdateMonster can redraw it later from
 * the stored object. The layer count must be stored before drawing, because the slider's range is
 * derived from it. In a story dungeon, a monster that can't be tamed neither takes over the frame
 * by being selected nor gives it up by being deselected.
 */
namespace Mrvn;

// Monsters. Strong ones have several layers of hit points.
public partial class CsPanelTargetGUI
{
    static bool IsInStoryDungeon => UI.DungeonInNow == EnDungeon.StoryDungeon;

    void OnEventSelectMonsterInfo(long lInstanceId, int nHpLineCount)
    {
        var selected = Data.ListMonsterObjectInfo.Find(info => info.GetInstanceId() == lInstanceId);
        // In a story dungeon the boss stays in the frame, even while the hero attacks others.
        if (IsInStoryDungeon && EngineObject.Exists(selected) && !selected.GetMonsterInfo().TamingEnabled)
            return;
        (m_iMonsterObjectInfo, m_nMonsterHpLineCount) = (selected, nHpLineCount);
        if (!EngineObject.Exists(m_iMonsterObjectInfo))
            return;
        UpdateMonster(m_iMonsterObjectInfo);
        m_trMonsterTargetGUI.Active = true;
    }

    void OnEventSelectMonsterInfoStop()
    {
        if (IsInStoryDungeon && (!EngineObject.Exists(m_iMonsterObjectInfo) || !m_iMonsterObjectInfo.GetMonsterInfo().TamingEnabled))
            return;
        ForgetMonster();
    }

    /// <summary>
    /// Needs no selection by the player and replaces whichever monster is in the frame, even in a
    /// story dungeon. The overload used here hides the mental strength bar.
    /// </summary>
    void OnEventCreateBossMonster(long lInstanceId, CsMonsterInfo csMonsterInfo, int nHpLineCount)
    {
        m_iMonsterObjectInfo = Data.ListMonsterObjectInfo.Find(info => info.GetInstanceId() == lInstanceId);
        m_nMonsterHpLineCount = nHpLineCount;
        if (!EngineObject.Exists(m_iMonsterObjectInfo))
            return;
        UpdateMonsterTargetGUI(csMonsterInfo.Level, csMonsterInfo.Name, m_iMonsterObjectInfo.GetHp(), m_iMonsterObjectInfo.GetMaxHp());
        m_trMonsterTargetGUI.Active = true;
    }

    /// <summary>
    /// Unlike ForgetMonster, this keeps the stored monster. A later UpdateMonster may redraw the
    /// frame, but doesn't show it again.
    /// </summary>
    void OnEventStoryDungeonClear()
    {
        Log.Info("OnEventStoryDungeonClear");
        m_nMonsterHpLineCount = 1;
        m_trMonsterTargetGUI.Active = false;
    }

    /// <summary>
    /// The target belongs to the place that the hero has left. After a reconnect no event reports that, so login counts too.
    /// </summary>
    [Hears("EventPlaceLeft", "EventDungeonLeft", "EventHeroLogin")]
    void ForgetMonster()
    {
        (m_iMonsterObjectInfo, m_nMonsterHpLineCount) = (null, 1);
        m_trMonsterTargetGUI.Active = false;
    }

    void UpdateMonster(IMonsterObjectInfo monster)
    {
        var info = monster.GetMonsterInfo();
        if (info.TamingEnabled && monster.GetMaxMentalStrength() > 0)
            UpdateMonsterTargetGUI(
                info.Level,
                info.Name,
                monster.GetHp(),
                monster.GetMaxHp(),
                monster.GetMentalStrength(),
                monster.GetMaxMentalStrength()
            );
        else
            UpdateMonsterTargetGUI(info.Level, info.Name, monster.GetHp(), monster.GetMaxHp());
    }

    void UpdateMonsterTargetGUI(int nLevel, string strName, int nHp, int nMaxHp, int nMentalStrength, int nMaxMentalStrength)
    {
        // Must come first, because this overload hides the mental strength bar that is shown again
        // below.
        UpdateMonsterTargetGUI(nLevel, strName, nHp, nMaxHp);
        var slider = m_trMonsterTargetGUI.Get<Slider>("SliderMental");
        (slider.Max, slider.Value) = (nMaxMentalStrength, nMentalStrength);
        GetLabel(slider.Node, "Text").Text = Text("INPUT_SLASH", nMentalStrength, nMaxMentalStrength);
        slider.Node.Active = true;
    }

    void UpdateMonsterTargetGUI(int nLevel, string strName, int nHp, int nMaxHp)
    {
        // Hit points per layer, as a float to keep fractions. With 1000 hit points in 4 layers
        // each holds 250, so at 600 the slider shows 100 of 250 and 3 layers remain.
        var flLine = (float)nMaxHp / m_nMonsterHpLineCount;
        var flRest = nHp % flLine;
        var nLines = Math.Clamp((int)MathF.Ceiling(nHp / flLine), 0, m_nMonsterHpLineCount);
        // On an exact boundary the remainder is 0 although the layer is full: 500 of those 1000
        // leaves 2 layers and must show 250. At 0 hit points no layer is left, so the slider stays
        // empty.
        if (flRest == 0 && nLines > 0)
            flRest = flLine;
        GetLabel(m_trMonsterTargetGUI, "TextLevelName").Text = Text("INPUT_LEVEL_NAME", nLevel, strName);
        var slider = m_trMonsterTargetGUI.Get<Slider>("SliderHp");
        (slider.Max, slider.Value) = (flLine, flRest);
        ShowLine(slider, nLines);
        GetLabel(slider.Node, "Text").Text = Text("A165_TXT_00001", nLines);
        m_trMonsterTargetGUI.Get("SliderMental").Active = false;
    }

    /// <summary>Each layer has its own colour, and the next one is visible behind it.</summary>
    static void ShowLine(Slider slider, int nLine)
    {
        // Each fill is its own node, so the old one is hidden on a change. At 0 layers the last
        // fill stays assigned.
        if (nLine > 0 && slider.Get<Node>("Fill Area/Fill" + nLine).Rect is var fill && slider.Fill != fill)
        {
            if (slider.Fill != null)
                slider.Fill.Node.Active = false;
            slider.Fill = fill;
            fill.Node.Active = true;
        }
        var next = slider.Get<Node>("FrameNextHp");
        // With 3 layers left, Fill3 lies over ImageNextHp2. The last layer has nothing behind it.
        next.Active = nLine > 1;
        foreach (var image in next.Children)
            image.Active = image.Name == "ImageNextHp" + (nLine - 1);
    }
}
