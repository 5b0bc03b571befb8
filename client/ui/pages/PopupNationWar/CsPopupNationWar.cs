namespace Mrvn;

/// <summary>The menu of the nation war. It closes when the war ends.</summary>
public class CsPopupNationWar : MenuFrame
{
    protected override object[] Sources => [Hub, CsNationWarManager.Instance];

    void OnEventPopupClose() => OnClickClosePopup();

    void OnEventNationWarFinished(Guid guidDeclarationId, int nWinNationId)
    {
        if (!CsNationWarManager.Instance.IsNaionWar())
            OnClickClosePopup();
    }
}
