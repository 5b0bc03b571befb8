using Mrvn;

namespace Tests.Promises;

// Lists, and the window in which most shops ask how many.
public abstract partial class PromiseTable
{
    const string Asked = "PopupCalculator/";

    protected string Question => Read("CommonModal/TextMessage");
    protected void Agree() => Tap("CommonModal/Buttons/Button1");

    protected void AgreeIfAsked()
    {
        if (Me.Shown("CommonModal/Buttons/Button1")) Agree();
    }

    /// <summary>The paths of the rows that a list shows.</summary>
    protected string[] RowsOf(string list) => Me.Do(() =>
        Scenes.FindNode(list)?.Children.Where(row => row.Active).Select(row => $"{list}/{row.Name}").ToArray() ?? []
    );

    /// <summary>Presses a product's button, asks for this many, and compares the price and what comes with what the shop says.</summary>
    /// <param name="price">where the product shows what one costs</param>
    protected void Buy(string button, string price, long count = 1)
    {
        var unit = Number(Read(price));
        TapRow(button);
        Tap(Asked + "ButtonList/Button11"); // the digits would follow the proposed 1
        foreach (var digit in $"{count}")
            Tap($"{Asked}ButtonList/Button{(digit == '0' ? 9 : digit - '1')}");
        count = Number(Read(Asked + "TextBuyCountValue1")); // of some things, nobody can have more than one
        var words = Read(Asked + "TextItemName").Split(" x "); // some are sold in packs
        var thing = new Amounts([(words[0], count * (words.Length > 1 ? Number(words[1]) : 1))]);
        var total = Number(Read(Asked + "TextBuyGoldValue"));
        Keeps($"{thing} for {unit} each", total == unit * count, $"{total}");
        Brings($"{thing} for {total}", thing.And(MoneyOf(Asked + "ImageGold"), -total), () => Tap(Asked + "ButtonBuy"));
    }

    /// <summary>Gems that were bought are counted with the others.</summary>
    protected string MoneyOf(string picture) => Me.Do(() =>
        Cost.In(Scenes.GetNode(picture).Get<Image>().Sprite) is { Type: not EnResourceType.UnOwnDia } money ? money.Name : Cost.Gems(0).Name
    );

    protected void CloseAll()
    {
        Me.Do(() => Hub.OnEventCloseAllPopup());
        Steps(3);
    }
}
