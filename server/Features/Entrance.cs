using ClientCommon;
using ClientCommon.Wire;

namespace Server;

/// <summary>How heroes enter and leave the game, and what others see of them.</summary>
sealed class Entrance : Rules
{
    /// <summary>The most bytes in a login answer, which has to fit into one frame with a little around it.</summary>
    const int MostBytes = MrvnFrame.MaxMessage - 100;

    HeroLoginResponseBody HeroLogin(Account account, HeroLoginCommandBody command)
    {
        var hero = The<Lobby>().HeroOf(account, command.id) ?? throw Refuse(101);
        Require(hero.Sheet.Name != null, 102);
        var session = account.Session!;
        session.Leave();
        (session.Hero, hero.Session, account.Sheet.LastHero) = (hero, session, hero.Id);
        Game.Store.OrElse(() => (session.Hero, hero.Session) = (null, null));

        The<Whereabouts>().Recall(hero);
        Runs.PayDebts(hero, The<Staminas>(), The<Mails>());
        var login = new HeroLoginResponseBody();
        foreach (var feature in Game.Features)
            feature.Login(hero, login);
        // Not kept by any feature yet, but the client needs it.
        login.heroProofOfValorInstance ??= new();
        if (login.Written().Length > MostBytes)
            The<MainGears>().Postpone(hero, login);
        return login;
    }

    void HeroLogout(Hero hero) => hero.Session!.Leave();

    /// <summary>Ends the visits that a crash has interrupted.</summary>
    public override void Start()
    {
        var last = Game.LastTimeIn(Game.Store);
        foreach (var hero in Game.People.Heroes.Where(hero => hero.Peek<HeroSheet>().InPlaySince != null))
            Game.Try("Entrance", () =>
            {
                var since = hero.Sheet.InPlaySince!.Value;
                foreach (var feature in Game.Features)
                    feature.Interrupted(hero, since, last > since ? last : since);
                hero.Sheet.InPlaySince = null;
            });
    }

    /// <summary>One time for all heroes, because a full server would stall if it saved each of them.</summary>
    [Every(60)]
    void KeepTime()
    {
        if (All.Any())
            Game.KeepTime();
    }

    public override void Logout(Hero hero) => hero.Sheet.InPlaySince = null;

    public override void Login(Hero hero, HeroLoginResponseBody login)
    {
        var sheet = hero.Sheet;
        sheet.InPlaySince = Now;
        sheet.Looks.CopyTo(login);
        (login.id, login.name, login.jobId, login.nationId, login.regDate) = (
            hero.Id,
            sheet.Name,
            sheet.JobId,
            sheet.NationId,
            sheet.Created
        );
        (login.gold, login.maxGold, login.ownDia, login.unOwnDia, login.spiritStone) = (
            sheet.Gold,
            sheet.MaxGold,
            sheet.OwnDia,
            sheet.UnOwnDia,
            sheet.SpiritStone
        );
        (login.honorPoint, login.exploitPoint, login.vipPoint, login.rankNo) = (
            sheet.HonorPoint,
            sheet.ExploitPoint,
            sheet.VipPoint,
            sheet.RankNo
        );
    }

    /// <summary>The record of a hero that others receive.</summary>
    public PDHero Describe(Hero hero)
    {
        var (sheet, attrs) = (hero.Peek<HeroSheet>(), The<Growth>().AttrsOf(hero));
        var record = sheet.Looks.CopyTo(new PDHero
        {
            id = hero.Id,
            name = sheet.Name,
            nationId = sheet.NationId,
            jobId = sheet.JobId,
            level = sheet.Level,
            rankNo = sheet.RankNo,
            vipLevel = VipOf(hero).vipLevel,
            maxHP = attrs[Attr.MaxHp],
            hp = sheet.Hp,
            battlePower = The<Growth>().BattlePowerOf(hero, attrs),
            position = hero.Position,
            rotationY = hero.RotationY,
        });
        foreach (var feature in Game.Features)
            feature.Describe(hero, record);
        return record;
    }
}
