/*
 * Connects four buttons to places on the guild island and one to the exit, which asks for
 * confirmation before the hero leaves. InitializeGuildTerritory binds them once, and
 * DrawGuildTerritory decides which are visible.
 */
namespace Mrvn;

// On the guild island: buttons that make the hero walk to its places.
public partial class CsPanelMenuTop
{
    /// <summary>
    /// Both methods below go through this table, so a new place needs only an entry here and a
    /// button of that name in the template.
    /// </summary>
    static readonly (string Button, EnAutoStateType State)[] s_aGuildPlace =
    [
        ("ButtonGuildFarm", EnAutoStateType.GuildFarm), ("ButtonGuildFoodWarehouse", EnAutoStateType.GuildFoodWareHouse),
        ("ButtonGuildFishing", EnAutoStateType.GuildFishing), ("ButtonGuildAltar", EnAutoStateType.GuildAlter),
    ];

    void InitializeGuildTerritory()
    {
        var list = Get<Node>("GuildButtonList");
        foreach (var (strButton, enState) in s_aGuildPlace)
            Bind(list.Get<Button>(strButton), () => GoTo.GuildIsland(enState));
        Bind(list.Get<Button>("ButtonExit"), () =>
            Hub.OnEventConfirm(
                Text("A67_TXT_00003"),
                Text("PUBLIC_BTN_YES"),
                CsGuildManager.Instance.SendGuildTerritoryExit,
                Text("PUBLIC_BTN_NO"),
                null,
                true
            )
        );
    }

    void DrawGuildTerritory()
    {
        // A button is only visible while CsQuestKinds has an entry for its state.
        foreach (var (strButton, enState) in s_aGuildPlace)
            Get<Node>("GuildButtonList/" + strButton).Active = CsQuestKinds.Instance.Find(enState) != null;
    }
}
