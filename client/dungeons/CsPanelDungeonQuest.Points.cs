/*
 * Writes a score and a progress pair into the board's shared panel, overwriting the previous
 * values.
 */
namespace Mrvn;

// Kinds that count points, and waves or decks.
public partial class CsPanelDungeonQuest
{
    void DrawPoints(int nPoint, int nNow, int nOf)
    {
        const string c_strPanel = "PanelDungeon/ImageBackground/";
        GetLabel(c_strPanel + "ImageAcquirePoint/TextValue").Text = nPoint.ToString("#,##0");
        GetLabel(c_strPanel + "ImageDungeonValue2/Text").Text = Text("A124_TXT_00001");
        GetLabel(c_strPanel + "ImageDungeonValue2/TextValue").Text = Text("INPUT_SLASH", nNow, nOf);
        // HidePanels turns this panel off, so each draw has to turn it on again.
        Get<Node>("PanelDungeon").Active = true;
    }
}
