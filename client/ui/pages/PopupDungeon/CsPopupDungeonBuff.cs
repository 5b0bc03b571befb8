/*
 * Lets the player pick one of the money buffs in Data.MoneyBuffList and buy it for the dungeon he
 * is in. The first buff is chosen at the start; a toggle changes m_csMoneyBuff, and Draw writes
 * its description. Applying closes the popup, checks the money and passes the buff to the current
 * dungeon kind, with a question first if Dungeons.IsBlessed is set. The popup also closes when the
 * run ends.
 */
namespace Mrvn;

/// <summary>Temporary buffs inside a dungeon: one for gold, one for gems.</summary>
public class CsPopupDungeonBuff : Popup
{
    /// <summary>
    /// Null just when the data has no buffs; then nothing is drawn or bought.
    /// </summary>
    CsMoneyBuff? m_csMoneyBuff;

    protected override object[] Sources => [Hub, Dungeons];

    protected override void InitializeUI()
    {
        GetLabel("ImageBackground/TextTitle").Text = Text("A124_TXT_00003");
        // Toggles and buffs are paired by position. A toggle beyond the end of the buff list is
        // hidden.
        foreach (var (i, toggle) in Get<Node>("ImageBackground/BuffList").Children.Select(child => child.Get<Toggle>()).Index())
        {
            var buff = Data.MoneyBuffList.ElementAtOrDefault(i);
            toggle.Node.Active = buff != null;
            if (buff == null)
                continue;
            GetLabel(toggle.Node, "Text").Text = Text(IsForGold(buff) ? "A124_TXT_00004" : "A124_TXT_00005");
            toggle.SetSilently(i == 0);
            toggle.Changed.Set(bOn => Choose(bOn, buff));
        }
        // This must be the same buff whose toggle the loop switched on, the one at position 0.
        m_csMoneyBuff = Data.MoneyBuffList.FirstOrDefault();
        Bind("ImageBackground/ButtonApply", "PUBLIC_BTN_YES", OnClickMoneyBuffApply);
    }

    static bool IsForGold(CsMoneyBuff buff) => buff.MoneyType == (int)EnMoneyBuffType.Gold;

    void Choose(bool bOn, CsMoneyBuff buff)
    {
        // Choosing another toggle also switches the old one off, and that call must not change the
        // choice.
        if (!bOn)
            return;
        UI.PlayUISound(EnUISoundType.ToggleGroup);
        m_csMoneyBuff = buff;
        Redraw();
    }

    protected override void Draw()
    {
        if (m_csMoneyBuff is not { } buff)
            return;
        // A hero uses either physical or magical attack; leave out the one he doesn't use.
        var nOther = MyHero.Job.OffenseType == EnOffenseType.Physical ? EnAttr.MagicalOffense : EnAttr.PhysicalOffense;
        // Each attribute fills two places of the description, its name and a percentage: a factor
        // of 1.2 becomes "20". Places 0 and 1 are the price and the lifetime, so the first
        // attribute kept takes 2 and 3. The one left out takes up no places.
        var attrs = buff
            .MoneyBuffAttrList.Where(attr => attr.Attr.AttrId != (int)nOther)
            .SelectMany(attr => new object?[] { attr.Attr.Name, ((attr.AttrFactor - 1) * 100).ToString("0.#") });
        GetLabel("ImageBackground/TextDetail").Text = string.Format(
            buff.Description,
            [buff.MoneyAmount.ToString("#,##0"), buff.Lifetime, .. attrs]
        );
    }

    void OnClickMoneyBuffApply()
    {
        if (Dungeons.WaitResponse)
            return; // the purchase would be dropped
        Close();
        // The kind is looked up at the click, because the hero may no longer be in a dungeon with
        // money buffs.
        if (m_csMoneyBuff is not { } buff || CsDungeonKind.Now is not { HasMoneyBuffs: true } kind)
            return;
        // Having exactly the price is enough: 500 gems pay for a buff that costs 500.
        if ((IsForGold(buff) ? MyHero.Gold : MyHero.Dia) < buff.MoneyAmount)
            Hub.OnEventToastMessage(EnToastType.Normal, Text(IsForGold(buff) ? "PUBLIC_GOLDERROR" : "PUBLIC_DIAERROR"));
        else if (Dungeons.IsBlessed)
            Hub.OnEventConfirm(
                Text("A124_TXT_00006"),
                Text("PUBLIC_BTN_YES"),
                () => kind.ActivateMoneyBuff(buff.BuffId),
                Text("PUBLIC_BTN_NO"),
                null,
                true
            );
        else
            kind.ActivateMoneyBuff(buff.BuffId);
    }

    /// <summary>The run has ended, or the hero has left.</summary>
    [Hears("EventDungeonResult", "EventDungeonClear", "EventDungeonLeft")]
    void OnRunOver() => Close();
}
