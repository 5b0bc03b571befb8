namespace Mrvn;

// Making, naming and deleting heroes.
public partial class CsSceneIntro
{
    internal void OnClickCheckCharacterName(string strName) { }
    internal void OnClickCharacterDeleteCheck(string strText) { }
}
