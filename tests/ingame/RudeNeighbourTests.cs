/*
 * Puts two heroes in one game: Ayla, whose client and screen are watched, and Bo, whose messages
 * are written by hand. Bo first sends odd texts as chat and as a guild notice, then absurd
 * positions as moves and skill casts. Ayla's pages are rehearsed after each sending, while her
 * errors and the log are checked once at the end.
 */
using ClientCommon;
using Mrvn;
using Server;

namespace Tests.Ingame;

/// <summary>Somebody with a modified client stands beside a player and sends what no honest client would.</summary>
public sealed class RudeNeighbourTests : SceneTest
{
    /// <summary>
    /// Control characters, half a surrogate pair, a right-to-left override, format and markup
    /// fragments, and long runs. The 40 emoji take 80 UTF-16 units and the 7 families 77, so
    /// cutting by units can split a symbol.
    /// </summary>
    static readonly string[] s_texts =
    [
        "\0", "\uD83D", "\n\r\v\t\u2028x", "\u202E%s{0}{99}{", "</color><color=#1234567><color=>x", new('w', 80), new('漢', 80),
        new('\u0301', 80), new('\uFDFD', 80), string.Concat(Enumerable.Repeat("😀", 40)), string.Concat(Enumerable.Repeat("👨‍👩‍👧‍👦", 7)),
    ];
    static readonly float[] s_far = [-50, 1e12f, float.MinValue, float.MaxValue, float.NaN, float.PositiveInfinity];

    [Fact]
    public void Nothing_that_one_player_says_or_reports_disturbs_another()
    {
        static void Grow(Hero hero) => (hero.Sheet.Level, hero.Sheet.Gold, hero.Sheet.OwnDia) = (30, 1_000_000, 1000);
        var (me, bo) = (Play("Ayla", equip: Grow), Enter("Bo"));
        // Enter is given no equip here, so Bo is grown on the server's hero, before he asks for
        // the guild.
        Game.Run(() => Grow(Game.People.Hero(bo.HeroId)!));
        bo.Ask<GuildCreateResponseBody>(new GuildCreateCommandBody { guildName = "Rude" });
        foreach (var text in s_texts)
        {
            foreach (var channel in (EnChattingType[])[EnChattingType.Nation, EnChattingType.OneToOne])
            {
                Clock.Pass(5); // the server limits how often a player may write
                bo.Try<ChattingMessageSendResponseBody>(
                    new ChattingMessageSendCommandBody { type = (int)channel, messages = [text, null], targetHeroId = me.HeroId }
                );
                Look();
            }
            bo.Try<GuildNoticeSetResponseBody>(new GuildNoticeSetCommandBody { notice = text });
            me.Do(() => CsGameEventUIToUI.Instance.OnEventPopupOpen(EnMainMenu.Guild, EnSubMenu.Default, null));
            Steps(Lag + 3);
            Look();
            me.Do(() => CsGameEventUIToUI.Instance.OnEventCloseAllPopup());
        }
        // Eleven texts on two channels make 22 sendings. The range of 11 to 22 lets up to half be
        // dropped, yet proves that chat did reach Ayla.
        Assert.InRange(me.Do(() => CsUIData.Instance.ChattingMessageList.Count), s_texts.Length, 2 * s_texts.Length);
        foreach (var far in s_far)
            foreach (var at in (PDVector3[])[new(far, 0, 0), new(0, far, far)])
            {
                Clock.Pass(20); // skills have to rest
                bo.Tell(new CEBMoveEventBody { heroId = bo.HeroId, placeInstanceId = bo.PlaceId, position = at, rotationY = far });
                bo.Tell(new CEBJobCommonSkillCastEventBody { placeInstanceId = bo.PlaceId, skillId = 1, skillTargetPosition = at });
                bo.Tell(
                    new CEBSkillCastEventBody
                    {
                        heroId = bo.HeroId,
                        placeInstanceId = bo.PlaceId,
                        skillId = 1,
                        heroTargetPosition = at,
                        skillTargetPosition = at,
                    }
                );
                Steps(10);
                Look();
            }
        Assert.True(me.Stands);
        Assert.Empty(me.Errors);
        Assert.DoesNotContain(Log, line => line.Contains("failed"));

        void Look()
        {
            // The lag has to pass first, or the pages would be rehearsed before Bo's message
            // arrived.
            Steps(Lag + 1);
            ((IMetrics)me.Pages).Rehearse(me.App);
        }
    }
}
