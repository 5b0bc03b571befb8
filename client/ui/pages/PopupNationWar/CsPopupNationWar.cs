namespace Mrvn;

/// <summary>The menu of the nation war. It closes when a war ends.</summary>
public class CsPopupNationWar : MenuFrame
{
    protected override object[] Sources => [Hub, CsNationWarManager.Instance];

    void OnEventPopupClose() => OnClickClosePopup();

    void OnEventNationWarFinished(Guid guidDeclarationId, int nWinNationId) => OnClickClosePopup();
}
