namespace Mrvn;

// Until the feature is here: whoever builds it deletes this file.

public partial class CsIllustratedBookManager
{
    public List<int> CompletedSceneryQuestList => [];
}
