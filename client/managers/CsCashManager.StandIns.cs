namespace Mrvn;

// Until the feature is here: whoever builds it deletes this file.

public partial class CsCashManager
{
    public bool StoreKitInitialized => false;
    public void InitializeStoreKit() { }
    public void StoreKitGetProducts() { }
}
