namespace Mrvn;

// Until the feature is here: whoever builds it deletes this file.

public partial class CsFishingQuestManager
{
    public int CastingCount => 0;
}
