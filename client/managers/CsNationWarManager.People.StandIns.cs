namespace Mrvn;

// Until the feature is here: whoever builds it deletes this file.

public partial class CsNationWarManager
{
    public void SendNationWarNpcTransmission(int nNpcId, int nTrasmissionExitNo) { }
}
