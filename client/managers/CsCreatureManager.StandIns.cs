namespace Mrvn;

// Until the feature is here: whoever builds it deletes this file.

public partial class CsCreatureManager
{
    public bool CheckCreatureRear() => false;
    public bool CheckCreatureVaritaion() => false;
    public bool CheckCreatureSwitch() => false;
    public bool CheckCreatureInjection() => false;
}
