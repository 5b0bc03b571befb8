namespace Mrvn;

// Where the main quest continues: a mark on the map, and an arrow at the edge while the mark is out of view.
public partial class CsPanelMiniMap
{
    /// <summary>The arrow's distance from the edge.</summary>
    const float c_flArrowInset = 16;

    Rect m_rtrQuestPoint;
    Rect m_rtrQuestNpcPoint;
    Rect m_rtrQuestArrow;
    float m_flMinimapDistance;

    void InitializeQuest()
    {
        (m_rtrQuestPoint, m_rtrQuestNpcPoint) = (
            Get<Node>(c_strMap + "/ImageQusetPoint").Rect,
            Get<Node>(c_strMap + "/ImageQusetNpcPoint").Rect
        );
        m_rtrQuestArrow = Get<Node>("ImageMask/ImageArrow").Rect;
        Place(m_rtrQuestPoint);
        Place(m_rtrQuestNpcPoint);
        m_rtrQuestArrow.Anchor(.5f, .5f);
        m_flMinimapDistance = Get<Node>("ImageFront").Rect.Width / 2;
    }

    void UpdatePathPos()
    {
        var mark = CsQuestKindMain.MarkIn(Data.GetContinentByLocationId(MyHero.LocationId));
        (m_rtrQuestPoint.Node.Active, m_rtrQuestNpcPoint.Node.Active) = (mark != null, mark is { IsNpc: true });
        if (mark != null)
            m_rtrQuestPoint.Position = m_rtrQuestNpcPoint.Position = ConvertPosition(mark.Value.Position);
    }

    void QuestArrow(Vector2 vtHero, float flTurn)
    {
        m_rtrQuestPoint.Turn = m_rtrQuestNpcPoint.Turn = flTurn;
        var vtWay = m_rtrQuestPoint.Position - vtHero;
        m_rtrQuestArrow.Node.Active = m_rtrQuestPoint.Node.Active && vtWay.Length() > m_flMinimapDistance;
        if (!m_rtrQuestArrow.Node.Active)
            return;
        // The map rotates in the opposite direction to the camera, and the arrow image points left.
        var flAngle = MathF.Atan2(vtWay.Y, vtWay.X) + flTurn * MathF.PI / 180;
        m_rtrQuestArrow.Position = new Vector2(MathF.Cos(flAngle), MathF.Sin(flAngle)) * (m_flMinimapDistance - c_flArrowInset);
        m_rtrQuestArrow.Turn = 180 - flAngle * 180 / MathF.PI;
    }
}
