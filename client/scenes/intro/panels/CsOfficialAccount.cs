namespace Mrvn;

/// <summary>The rules for the names and passwords of our own accounts.</summary>
public static class CsOfficialAccount
{
    public const int AccountMinLength = 4;
    public const int AccountMaxLength = 32;
    public const int SecretMinLength = 6;
    public const int SecretMaxLength = 64;

    public static string Normalize(string? strAccount) => (strAccount ?? "").Trim().ToLowerInvariant();

    public static bool IsValidAccount(string? strAccount) =>
        Normalize(strAccount) is { Length: >= AccountMinLength and <= AccountMaxLength } strName
        && strName.All(c => c is >= 'a' and <= 'z' or >= '0' and <= '9' or '_');

    public static bool IsValidSecret(string? strSecret) =>
        strSecret is { Length: >= SecretMinLength and <= SecretMaxLength } && !string.IsNullOrWhiteSpace(strSecret);

    /// <summary>
    /// strReason is the message for the player, and also the key of its translations. If both are invalid, it refers to the account name.
    /// </summary>
    public static bool TryValidate(string? strAccount, string? strSecret, out string strReason)
    {
        strReason = !IsValidAccount(strAccount) ? "账号需 4-32 位，只能包含字母、数字、下划线。"
            : !IsValidSecret(strSecret) ? "密码需 6-64 位。"
            : "";
        return strReason == "";
    }
}
