using ClientCommon;
using WebCommon;

namespace Server;

/// <summary>
/// Titles: one is shown with the hero's name, one is activated and gives its active bonuses, and all others give their passive ones.
/// </summary>
sealed class Titles : Rules
{
    const int TitleItem = 25;

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var titles = hero.State<TitleCollection>();
        titles.Owned.RemoveAll(HasExpired);
        // Or the hero would wear it again, without its client knowing, as soon as the player gets another.
        (titles.Shown, titles.Active) = (OrNone(titles, titles.Shown), OrNone(titles, titles.Active));
        login.titles = titles.Owned.Select(title => new PDHeroTitle { titleId = title.Id, remainingTime = Left(title) }).ToArray();
        (login.displayTitleId, login.activationTitleId) = (titles.Shown, titles.Active);
    }

    public override void Describe(Hero hero, PDHero record) =>
        record.displayTitleId = OrNone(hero.Peek<TitleCollection>(), hero.Peek<TitleCollection>().Shown);

    public override void Strengthen(Hero hero, Attrs attrs)
    {
        var titles = hero.Peek<TitleCollection>();
        foreach (var title in titles.Owned.Where(title => !HasExpired(title)))
            if (title.Id == titles.Active)
                foreach (var row in Data.Many(Data.Rows.titleActiveAttrs, row => row.titleId, title.Id))
                    attrs.Add(row.attrId, Data.AttrValue(row.attrValueId));
            else
                foreach (var row in Data.Many(Data.Rows.titlePassiveAttrs, row => row.titleId, title.Id))
                    attrs.Add(row.attrId, Data.AttrValue(row.attrValueId));
    }

    /// <summary>A temporary title is extended. An item for a permanent one that the hero already has isn't used up.</summary>
    TitleItemUseResponseBody TitleItemUse(Hero hero, TitleItemUseCommandBody command)
    {
        var row = Data.One(Data.Rows.titles, row => row.titleId, The<Inventory>().Usable(hero, command.slotIndex, TitleItem).value1)
            ?? throw Refuse(101);
        Require(!hero.Peek<TitleCollection>().Owned.Exists(title => title.Id == row.titleId && title.Ends == DateTime.MaxValue), 102);
        var title = Add(hero, row);
        var slot = The<Inventory>().TakeFrom(hero, command.slotIndex);
        var (maxHp, hp) = The<Growth>().Refresh(hero);
        return new() { titleId = title.Id, remainingTime = Left(title), changedInventorySlot = slot, maxHP = maxHp, hp = hp };
    }

    /// <summary>Gives a title that was earned in another way. The client that asked for it knows which one.</summary>
    public void Grant(Hero hero, int titleId)
    {
        if (Data.One(Data.Rows.titles, row => row.titleId, titleId) is not { } row)
            return;
        Add(hero, row);
        The<Growth>().RefreshAndTell(hero);
    }

    /// <summary>Adds a title, or extends the one that the hero already has.</summary>
    Title Add(Hero hero, WPDTitle row)
    {
        var owned = hero.State<TitleCollection>().Owned;
        if (owned.Find(title => title.Id == row.titleId && !HasExpired(title)) is not { } title)
        {
            owned.RemoveAll(old => old.Id == row.titleId);
            owned.Add(title = new() { Id = row.titleId, Ends = Now.UtcDateTime });
        }
        title.Ends = row.lifetime > 0 && title.Ends != DateTime.MaxValue ? title.Ends.AddSeconds(row.lifetime) : DateTime.MaxValue;
        return title;
    }

    /// <summary>0 shows no title.</summary>
    void DisplayTitleSet(Hero hero, DisplayTitleSetCommandBody command)
    {
        var titles = hero.State<TitleCollection>();
        Require(command.titleId == OrNone(titles, command.titleId), 101);
        titles.Shown = command.titleId;
        TellShown(hero);
    }

    ActivationTitleSetResponseBody ActivationTitleSet(Hero hero, ActivationTitleSetCommandBody command)
    {
        var titles = hero.State<TitleCollection>();
        Require(command.titleId == OrNone(titles, command.titleId), 101);
        titles.Active = command.titleId;
        var (maxHp, hp) = The<Growth>().Refresh(hero);
        return new() { maxHP = maxHp, hp = hp };
    }

    [Every(1)]
    void Expire(Hero hero)
    {
        if (!hero.Peek<TitleCollection>().Owned.Exists(HasExpired))
            return;
        var titles = hero.State<TitleCollection>();
        foreach (var title in titles.Owned.Where(HasExpired).ToArray())
        {
            titles.Owned.Remove(title);
            titles.Active = titles.Active == title.Id ? 0 : titles.Active;
            Tell(hero, new SEBTitleLifetimeEndedEventBody { titleId = title.Id });
            if (titles.Shown != title.Id)
                continue;
            titles.Shown = 0;
            TellShown(hero);
        }
        The<Growth>().RefreshAndTell(hero);
    }

    void TellShown(Hero hero) =>
        Tell(InView(hero), new SEBHeroDisplayTitleChangedEventBody { heroId = hero.Id, titleId = hero.Peek<TitleCollection>().Shown });

    bool HasExpired(Title title) => title.Ends <= Now.UtcDateTime;

    /// <summary>The title if the hero has it, otherwise 0.</summary>
    int OrNone(TitleCollection titles, int id) => titles.Owned.Exists(title => title.Id == id && !HasExpired(title)) ? id : 0;

    float Left(Title title) => title.Ends == DateTime.MaxValue ? 0 : (float)(title.Ends - Now.UtcDateTime).TotalSeconds;

    internal sealed class TitleCollection
    {
        public List<Title> Owned = [];
        public int Shown, Active;
    }

    internal sealed class Title
    {
        public int Id;
        public DateTime Ends;
    }
}
