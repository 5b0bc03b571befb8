namespace Mrvn;

// Until the feature is here: whoever builds it deletes this file.

public partial class CsAccomplishmentManager
{
    public void CheckAccomplishmentComplete() { }
    public void UpdateAccomplishmentComplete() { }
}
