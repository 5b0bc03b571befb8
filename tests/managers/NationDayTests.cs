using Mrvn;
using Tests.Events;

namespace Tests.Managers;

/// <summary>
/// Two rulers negotiate. What they know afterwards, and what a third hero has merely heard, must match what the server sends at a new
/// login.
/// </summary>
public sealed class NationDayTests : Playground
{
    static CsNationAllianceManager Alliances => CsNationAllianceManager.Instance;
    static CsNationWarManager Wars => CsNationWarManager.Instance;

    GameClient Citizen(string name, int nationId) =>
        Play(name, hero => (hero.Sheet.Level, hero.Sheet.NationId, hero.Sheet.OwnDia) = (25, nationId, 1000));

    GameClient Ruler(string name, int nationId)
    {
        var ruler = Citizen(name, nationId);
        for (var i = 0; i < 5; i++)
            ruler.Do(commands => commands.SendNationDonate(3));
        ruler.Misunderstandings(); // logs in again, because only the world reports a new ruler's hit points
        return ruler;
    }

    static void Understands(GameClient client)
    {
        var differences = client.Misunderstandings(() => Memory.Of(Alliances).Concat(Memory.Of(Wars))
            .Where(known =>
                known.Key
                    is "m_listCsNationAlliance"
                        or "m_listCsNationAllianceApplication"
                        or "m_listNationWarDeclaration"
                        or "m_nWeeklyNationWarDeclarationCount"
            )
            .ToDictionary()
    );
        Assert.True(differences.Length == 0, string.Join("\n", differences));
    }

    [Fact]
    public void Officers_alliances_and_wars_are_known_to_everyone()
    {
        var (ayla, bo, cai) = (Ruler("Ayla", 1), Ruler("Bo", 2), Citizen("Cai", 1));
        ayla.Do(commands => commands.SendNationNoblesseAppoint(2, cai.Hero.HeroId));
        ayla.Do(commands => commands.SendNationNoblesseAppoint(3, bo.Hero.HeroId)); // belongs to another nation
        cai.Misunderstandings(); // likewise for an officer
        ayla.Do(_ => Alliances.SendNationAllianceApply(2));
        ayla.Do(_ => Alliances.SendNationAllianceApply(3));
        bo.Do(_ => Alliances.SendNationAllianceApplicationAccept(Alliances.NationAllianceApplicationList[0].Id));
        ayla.Do(_ => Wars.SendNationWarDeclaration(2)); // refused for an ally
        ayla.Do(_ => Wars.SendNationWarDeclaration(3));
        ayla.Now(_ =>
        {
            Assert.Equal(
                (2, 1, 1),
                (Alliances.GetNationAllianceId(1), Wars.WeeklyNationWarDeclarationCount, Wars.NationWarDeclarationList.Count)
            );
            Assert.Empty(Alliances.NationAllianceApplicationList);
        });
        foreach (var client in new[] { ayla, bo, cai })
            Understands(client);
    }
}
