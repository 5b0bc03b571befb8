namespace SampleWorld;

/// <summary>What the dungeons for several heroes have in common.</summary>
static partial class Delves
{
    /// <summary>A lone hero looks for others for so long before he goes alone.</summary>
    public const int SearchTime = 10, CallTime = 3;

    public const int CompanySize = 4;
}

/// <summary>Things that heroes carry home from dungeons, where no table says how many.</summary>
public static partial class Prizes;
