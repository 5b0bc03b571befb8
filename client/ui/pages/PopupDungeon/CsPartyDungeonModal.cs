namespace Mrvn;

/// <summary>Asks the leader of a party whether to enter with it.</summary>
public class CsPartyDungeonModal : Popup
{
    public void Ask(Action<bool> search)
    {
        Choose("Button1", () => search(true));
        Choose("Button2", () => search(false));
    }

    void Choose(string strButton, Action act) => Bind(Get<Button>("CommonModal/Buttons/" + strButton), () =>
    {
        if (Dungeons.WaitResponse)
            return; // the answer would be dropped
        Close();
        act();
    });
}
