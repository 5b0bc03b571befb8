using System.Text.RegularExpressions;
using ClientCommon;
using SampleWorld;

namespace Server;

/// <summary>From the connection to a named hero: logging in, listing heroes, and creating, naming and deleting them.</summary>
sealed partial class Lobby : Rules
{
    /// <summary>
    /// This many new heroes join a nation before the next one is recommended, so that friends who start one after another end up together.
    /// </summary>
    const int HeroesInARow = 50;

    void Login(Session session, LoginCommandBody command)
    {
        Require(session.Account == null, 101);
        Require(command.virtualGameServerId == WebApi.GameServerId, 102);
        var account = The<Accounts>().OwnerOf(command.accessToken)
            ?? throw Refuse(The<Accounts>().IsKnown(command.accessToken) ? 105 : 104);
        Require(account.Session != null || !Game.IsFull, 106); // a new connection takes the place of the old one
        TakeOver(account);
        (session.Account, account.Session) = (account, session);
        Game.Store.OrElse(() => (session.Account, account.Session) = (null, null));
        var sheet = account.Sheet;
        if (sheet.LastServer1 != command.virtualGameServerId)
            (sheet.LastServer1, sheet.LastServer2) = (command.virtualGameServerId, sheet.LastServer1);
    }

    LobbyInfoResponseBody LobbyInfo(Account account) => new()
    {
        lastHeroId = account.Sheet.LastHero,
        heroes = HeroesOf(account).Select(Described).ToArray(),
        heroCreationDefaultNationId = RecommendedNation(),
    };

    HeroCreateResponseBody HeroCreate(Account account, HeroCreateCommandBody command)
    {
        Require(HeroesOf(account).Count() < Math.Max(1, Data.Config.maxHeroCount), 101);
        Require(Data.Job(command.jobId) is { } job && Data.BaseJob(job.jobId) == job.jobId, Refusal.NotAllowed);
        Require(Data.Nation(command.nationId) != null, Refusal.NotAllowed);
        var looks = command.CopyTo(new HeroLooks());
        Require(looks.IsPossible, Refusal.NotAllowed);
        var hero = Game.People.AddHero();
        var sheet = hero.Sheet;
        (sheet.AccountId, sheet.Created) = (account.Id, Now.DateTime);
        (sheet.JobId, sheet.NationId, sheet.Looks) = (command.jobId, command.nationId, looks);
        (sheet.Hp, sheet.Gold) = (The<Growth>().MaxHpOf(hero), Game.Luck.Purse.Gold);
        // Only the first heroes of an account get diamonds, so that creating and deleting heroes doesn't pay.
        if (account.Sheet.HeroesMade++ < Math.Max(1, Data.Config.maxHeroCount))
            (sheet.OwnDia, sheet.UnOwnDia) = (Game.Luck.Purse.Dia, Game.Luck.Purse.BoughtDia);
        account.Sheet.Heroes.Add(hero.Id);
        return new() { heroId = hero.Id, level = sheet.Level, battlePower = The<Growth>().BattlePowerOf(hero) };
    }

    void HeroNamingTutorialComplete(Account account, HeroNamingTutorialCompleteCommandBody command)
    {
        var hero = HeroOf(account, command.heroId) ?? throw Refuse(101);
        Require(!hero.Sheet.NamingTutorialCompleted, 102);
        hero.Sheet.NamingTutorialCompleted = true;
    }

    void HeroNameSet(Account account, HeroNameSetCommandBody command)
    {
        Require(command.name != null && IsValidName(command.name), 101);
        var hero = HeroOf(account, command.heroId) ?? throw Refuse(102);
        Require(hero.Sheet.Name == null, 103);
        Require(
            Game.People.HeroNamed(command.name) == null
                && !Game.IsOfStory(command.name)
                && !Game.Champions.Any(champion => string.Equals(champion.Name, command.name, StringComparison.OrdinalIgnoreCase)),
            104
        );
        Require(!Data.IsBanned(command.name), 105);
        hero.Sheet.Name = command.name;
    }

    void HeroDelete(Account account, HeroDeleteCommandBody command)
    {
        var hero = HeroOf(account, command.heroId) ?? throw Refuse(101);
        Require(hero.Session == null, Refusal.NotAllowed);
        account.Sheet.Heroes.Remove(hero.Id);
        The<Guilds>().Forget(hero);
        The<Nations>().Forget(hero);
        The<Friends>().Forget(hero);
        Game.People.Remove(hero);
    }

    public Hero? HeroOf(Account account, Guid id) => account.Sheet.Heroes.Contains(id) ? Game.People.Hero(id) : null;

    /// <summary>Leaves out heroes whose sheet can't be read, so that the others can still be played.</summary>
    public IEnumerable<Hero> HeroesOf(Account account) =>
        account.Sheet.Heroes.Select(Game.People.Hero).OfType<Hero>().Where(hero => hero.Peek<HeroSheet>().AccountId == account.Id);

    /// <summary>The account may still have an old connection, for example after an unnoticed network failure.</summary>
    static void TakeOver(Account account)
    {
        if (account.Session is not { } old)
            return;
        old.LogOut();
        old.Send(Game.FrameOf(new SEBAccountLoginDuplicatedEventBody()));
    }

    PDLobbyHero Described(Hero hero) => The<Entrance>().Describe(hero).CopyTo(new PDLobbyHero
    {
        namingTutorialCompleted = hero.Sheet.NamingTutorialCompleted,
    });

    /// <summary>The nation with the fewest heroes, counted in batches.</summary>
    int RecommendedNation() =>
        (Data.Rows.nations ?? [])
            .MinBy(nation => Game.People.Heroes.Count(hero => hero.Peek<HeroSheet>().NationId == nation.nationId) / HeroesInARow)
            ?.nationId
        ?? 0;

    /// <summary>Whether heroes and guilds may have this name.</summary>
    public static bool IsValidName(string name) => ValidName().IsMatch(name);

    [GeneratedRegex("^[0-9a-zA-Z가-힣一-鿿]{2,8}\\z")]
    private static partial Regex ValidName();
}
