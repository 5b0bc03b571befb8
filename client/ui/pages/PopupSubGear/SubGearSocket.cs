/*
 * Gives soulstone and rune sockets one shape, so that the list and the socket pages can treat them
 * alike. Both factory methods build new records from the accessory on each call, so a record is a
 * snapshot and must be fetched again after a change. Equality compares ItemTypes by reference, so
 * match sockets from different calls by Index.
 */
namespace Mrvn;

/// <summary>
/// A socket of an accessory for a soulstone or rune, with its contents. "Lock" says when a locked socket unlocks, "Empty" what fits into an
/// empty one.
/// </summary>
sealed record SubGearSocket(
    int Index,
    string Frame,
    string MiniFrame,
    int[] ItemTypes,
    CsItem? Stone,
    bool IsLocked,
    string Lock,
    string Empty
)
{
    /// <summary>
    /// Grade 2 against a required 3 is locked, grade 3 is open. If either grade is missing, the
    /// comparison yields false and the socket counts as unlocked.
    /// </summary>
    public static List<SubGearSocket> ForSoulstones(CsHeroSubGear gear) =>
        [
            .. gear.SubGear.SubGearSoulstoneSocketList.Select(socket => new SubGearSocket(
        socket.SocketIndex, $"frm_socket{socket.ItemType}", $"frm_mini_socket{socket.ItemType}", [socket.ItemType],
        gear.GetHeroSubGearSoulstoneSocket(socket.SocketIndex)?.Item,
        gear.SubGearLevel?.SubGearGrade?.Grade < socket.RequiredSubGearGrade?.Grade,
        Text("A10_TXT_01002", socket.RequiredSubGearGrade?.Name),
        Text("A10_TXT_01001", CsGameData.Instance.GetItemType(socket.ItemType)?.SubCategory?.Name)))];

    public static List<SubGearSocket> ForRunes(CsHeroSubGear gear) =>
        [
            .. gear.SubGear.SubGearRuneSocketList.Select(socket => new SubGearSocket(
        socket.SocketIndex,
        socket.BackgroundImageName,
        socket.MiniBackgroundImageName,
        [.. socket.SubGearRuneSocketAvailableItemTypeList.Select(type => type.ItemType)],
        gear.GetHeroSubGearRuneSocket(socket.SocketIndex)?.Item,
        gear.Level < socket.RequiredSubGearLevel, Text("A11_TXT_01001", socket.RequiredSubGearLevel), socket.EnableText))];

    static string Text(string strKey, object? argument) => CsConfiguration.Instance.GetString(strKey, argument);

    /// <summary>
    /// An item without a type fits nowhere.
    /// </summary>
    public bool Takes(CsItem csItem) => csItem.ItemType is { } type && ItemTypes.Contains(type.ItemType);
}
