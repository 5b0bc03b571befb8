namespace Mrvn;

/// <summary>The window of the war. It goes with it.</summary>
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
