namespace Mrvn;

public static class UserType
{
    public const int kType_Guest = 1;
    public const int kType_Facebook = 101;
    public const int kType_Google = 102;

    public static bool IsDefined(int nValue) => nValue is kType_Guest or kType_Facebook or kType_Google;
}

/// <summary>The kinds of account.</summary>
public enum EnUserType
{
    /// <summary>Created for this device, without a sign-in.</summary>
    Guest = 1,
    /// <summary>With a user name and password of the game's own.</summary>
    Official = 2,
    Facebook = 101,
    Google = 102,
    /// <summary>The publisher's account service.</summary>
    Solvarine = 201,
}
