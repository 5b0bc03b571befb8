namespace Mrvn;

// Until the feature is here: whoever builds it deletes this file.

public partial class CsNationWarManager
{
    public bool AppearNpc { get; set; }
    public CsNationWarDeclaration? MyNationWarDeclaration => null;
    public void SendContinentEnterForNationWarJoin() { }
    public void SendContinentEnterForNationWarTransmission() { }
    public void SendContinentEnterForNationWarNpcTransmission() { }
    public void SendContinentEnterForNationWarRevive() { }
    public void SendNationWarRevive() { }
    public void SendContinentEnterForNationWarCallTransmission() { }
}
