/*
 * Puts the hero into the situation that a row of the table names, and stops in the middle of it,
 * so that the interruption strikes there. FaultsOf calls Begin once for each interruption, after
 * Return and GoHome, so a situation has to work several times in a row with the same hero. Enter
 * and Meet do the longer preparations, for dungeons and for company.
 */
using ClientCommon;
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Ingame;

// What the hero or his player is in the middle of, besides what happens on the meadow.
public abstract partial class AbsenceTable
{
    /// <summary>
    /// Goes up with each call of Meet and is never set back, so the inviters of one table are
    /// called Boa, Bob, Boc and their names and guilds don't clash.
    /// </summary>
    int _met;

    /// <summary>
    /// The text has to match a case exactly; any other is handed to Bring.
    /// </summary>
    void Begin(string during)
    {
        switch (during)
        {
            case "speaks": Talk(); break;
            case "writes":
                Hit(Key.Enter);
                Steps(5);
                Me.App.Input.Type("Hel");
                Steps(3);
                break;
            case "chooses goods":
                Me.Do(() => CsGameEventUIToUI.Instance.OnEventPopupOpenDefault(EnMainMenu.DiaShop));
                Settle(9);
                Tap("DiaShop/ToggleList/Toggle1");
                Tap("CategoryDiaShop/Scroll View/Viewport/Content/DiaShopProduct1/ButtonBuy");
                Tap("PopupCalculator/ButtonList/Button8");
                break;
            case "is invited": Meet(); break;
            case "is called":
                var leader = Meet();
                Me.Do(() => CsCommandEventManager.Instance.SendPartyInvitationAccept(Me.Hero.PartyInvitationList[0].No));
                Settle(5);
                leader.Ask<PartyCallResponseBody>(new PartyCallCommandBody());
                Settle(5);
                break;
            case "passes a gate":
                // The server's hero is put at the gate before the client reports that he enters
                // it. Waiting for a Place of null stops him between two places, which is why
                // FaultsOf doesn't compare positions then.
                var gate = Data.portals.First(gate => gate.continentId == Ids.Continent.Brookhollow);
                Game.Run(() => Game.The<Movement>().Put(MyHero, new(gate.xPosition, gate.yPosition, gate.zPosition), 0));
                Me.Do(() => CsGameEventToUI.Instance.OnEventPortalEnter(gate.portalId));
                Until(() => MyHero.Place == null);
                break;
            case "wins a dungeon":
                Enter(EnDungeon.GoldDungeon);
                Me.Do(() => CsDungeonManager.Instance.StartAutoPlay());
                Until(() =>
                {
                    KillAll(MyHero);
                    return Me.Shown("PanelDungeon/PopupResult");
                }, 120);
                break;
            case "falls in a dungeon":
                Enter(EnDungeon.GoldDungeon);
                Bring("collapses");
                break;
            case "explores the maze": Enter(EnDungeon.UndergroundMaze); break;
            case "visits the guild's island":
                // Only the first round founds the guild; later the hero is still a member.
                if (MyHero.Sheet.GuildId == default) Me.Do(() => CsGuildManager.Instance.SendGuildCreate("Beacon"));
                Settle(5);
                Me.Do(() => CsGuildManager.Instance.SendContinentExitForGuildTerritoryEnter());
                Until(() => Game.The<GuildTerritory>().IsInside(MyHero) && Me.Stands, 60);
                break;
            default: Bring(during); break;
        }
    }

    /// <summary>
    /// Clears the kinds in the hero's records first, as each round enters the same dungeon anew. It
    /// returns only when the server has him off the continent and the client knows its dungeon,
    /// which Return needs to leave it.
    /// </summary>
    void Enter(EnDungeon dungeon)
    {
        Game.Run(MyHero.State<Runs.Records>().Kinds.Clear);
        Me.Do(() => CsDungeonKind.Of(dungeon)!.Cards.First(card => card.Lock == null).Enter(1));
        Until(() => MyHero.Place is { IsContinent: false } && Me.Stands && Ask(() => CsDungeonKind.Now) != null, 60);
        Settle(9);
    }

    /// <summary>Somebody new invites the hero into his party and his guild.</summary>
    Tests.Server.Player Meet()
    {
        var name = $"Bo{(char)('a' + _met++)}";
        var other = Enter(name);
        // Level and gems come before the requests, and guild and party are created before anybody
        // is invited into them. Both invitations stay open; only "is called" accepts the one to
        // the party.
        Game.Run(() => (Game.People.Hero(other.HeroId)!.Sheet.Level, Game.People.Hero(other.HeroId)!.Sheet.OwnDia) = (30, 1000));
        other.Ask<GuildCreateResponseBody>(new GuildCreateCommandBody { guildName = $"{name}guild" });
        other.Ask<GuildInviteResponseBody>(new GuildInviteCommandBody { heroId = Me.HeroId });
        other.Ask<PartyCreateResponseBody>(new PartyCreateCommandBody());
        other.Ask<PartyInviteResponseBody>(new PartyInviteCommandBody { targetHeroId = Me.HeroId });
        Settle(5);
        return other;
    }
}
