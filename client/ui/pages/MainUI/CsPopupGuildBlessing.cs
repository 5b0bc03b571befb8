/*
 * Offers the guild's blessings, each with its price in Dia, and starts the one the player clicks.
 * Draw spreads the blessing data over the slots the popup already has and runs again when the bag,
 * the date or the state of a blessing changes. A click checks the conditions once more before the
 * manager sends the request.
 */
namespace Mrvn;

/// <summary>An officer lights lanterns on the pond, which gives the whole guild more experience.</summary>
public class CsPopupGuildBlessing : Popup
{
    static CsGuildManager Manager => CsGuildManager.Instance;

    protected override object[] Sources => [Hub, Manager];

    protected override void InitializeUI() => GetLabel("ImageBackground/TextPopupName").Text = Text("A131_TXT_00004");

    [Hears("EventBagChanged", "EventDateChanged", "EventGuildBlessingBuffStarted", "EventGuildBlessingBuffEnded")]
    protected override void Draw()
    {
        GetLabel("ImageBackground/ImageGoods/TextValue").Text = $"{MyHero.Dia:#,##0}";
        foreach (var (i, slot) in Get<Node>("ImageBackground/GuildBlessingList").Children.ToArray().Index())
        {
            // The number of slots is fixed by the popup: with five slots and three blessings, the
            // last two are hidden.
            slot.Active = i < Data.GuildBlessingBuffList.Count;
            if (slot.Active)
                DrawBlessing(slot, Data.GuildBlessingBuffList[i]);
        }
    }

    void DrawBlessing(Node slot, CsGuildBlessingBuff buff)
    {
        GetLabel(slot, "TextBlessingName").Text = buff.Name;
        // Turns the factor into the gain in percent: 1.5 gives "50" and 1.125 gives "12.5".
        GetLabel(slot, "TextAdditionalExp").Text = string.Format(buff.Description, ((buff.ExpRewardFactor - 1) * 100).ToString("0.#"));
        var price = GetLabel(slot, "ButtonBlessing/TextValue");
        (price.Text, price.Color) = ($"{buff.Dia:#,##0}", MyHero.Dia < buff.Dia ? UI.ColorRed : UI.ColorWhite);
        var button = slot.Get<Button>("ButtonBlessing");
        button.Interactable = Manager.IsBlessingFree;
        // Without a guild the left side is null, the comparison is false and no tip is set.
        var bToday = Manager.Guild?.LastBlessingBuffStartDate.Date == MyHero.CurrentDateTime.Date; // yesterday's may not be over yet
        Tip.On(button.Node).Text = bToday ? Text("A152_ERROR_00105") : "";
        Bind(button, () => OnClickGuildBlessingBuff(buff));
    }

    void OnClickGuildBlessingBuff(CsGuildBlessingBuff buff)
    {
        if (!Manager.MayBless || !Manager.IsBlessingFree)
            return;
        if (MyHero.Dia < buff.Dia)
        {
            Hub.OnEventToastMessage(EnToastType.Normal, Text("PUBLIC_DIAERROR"));
            return;
        }
        // The popup stays open if the manager reports that nothing was started.
        if (Manager.SendGuildBlessingBuffStart(buff.BuffId))
            Close();
    }
}
