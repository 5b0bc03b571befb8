using Mrvn;

namespace Tests.Boot;

public class ConfigurationTests : ClientTest
{
    static CsConfiguration Configuration => CsConfiguration.Instance;

    [Fact]
    public void A_missing_text_shows_its_key()
    {
        Configuration.Dic["A"] = "text";
        Assert.Equal(
            ("text", "a", "", ""),
            (Configuration.GetString("A"), Configuration.GetString("a"), Configuration.GetString(""), Configuration.GetString(null))
        );
    }

    [Theory]
    [InlineData("{0} / {1}", "150 / 2,000")]
    [InlineData("{0}: {1:0000000}", "150: 0002000")]
    public void Whole_numbers_are_grouped_unless_the_text_says_otherwise(string text, string filled)
    {
        Configuration.Dic["A"] = text;
        Assert.Equal(filled, Configuration.GetString("A", 150, 2000L));
        Assert.Equal("2026 / ", Configuration.GetString("{0} / {1}", "2026", null));
    }

    /// <summary>A publisher's texts may be older than this client, or in a language that the client doesn't have.</summary>
    [Theory]
    [InlineData(EnServerLanguage.English, "Leave", "No")]
    [InlineData(EnServerLanguage.German, "Gehen", "No")]
    [InlineData(EnServerLanguage.Korean, "Leave", "No")]
    public void The_clients_own_texts_fill_gaps_in_the_publishers(EnServerLanguage language, string leave, string no)
    {
        using var app = new App(new()
        {
            Sources =
            [
                new TextSource
                {
                    ["texts/en/hud.tsv"] = "QUIT\tLeave\nNO\tNo\nYES\tYes\nLINES\tone\\ntwo",
                    ["texts/en/world-quests.tsv"] = "QUEST_1\tHelp Marn",
                },
                new TextSource { ["texts/de/hud.tsv"] = "QUIT\tGehen" },
            ],
        });
        app.Do(() =>
        {
            (Configuration.Dic["YES"], CsUIData.Instance.Language) = ("Aye", language);
            Assert.Equal((leave, no, "Aye", "one\ntwo", "QUEST_1"),
                (
                    Configuration.GetString("QUIT"),
                    Configuration.GetString("NO"),
                    Configuration.GetString("YES"),
                    Configuration.GetString("LINES"),
                    Configuration.GetString("QUEST_1")
                )
            );
        });
    }

    [Fact]
    public void Options_are_stored_with_their_defaults_and_keep_the_players_choice()
    {
        Settings.Set("BGM", 0);
        Assert.Equal(
            "2 1 1 1 1 0 0 1 2 2 0 0 0 1 1 1 2 1",
            string.Join(' ', Enum.GetValues<EnPlayerPrefsKey>().Select(Configuration.GetSettingKey))
        );
        Assert.True(Settings.Has("AutoNormalAttack"));

        var told = new List<(EnPlayerPrefsKey, int)>();
        CsGameEventToIngame.Instance.EventPlayerPrefsKeySet += (key, value) => told.Add((key, value));
        Configuration.SetPlayerPrefsKey(EnPlayerPrefsKey.AutoNormalAttack, 0);
        Assert.Equal([(EnPlayerPrefsKey.AutoNormalAttack, 0)], told);
        Assert.Equal(0, Configuration.GetSettingKey(EnPlayerPrefsKey.AutoNormalAttack));
    }

    [Fact]
    public void Each_hero_sees_a_tutorial_once()
    {
        bool For(char hero)
        {
            CsGameData.Instance.MyHeroInfo = new(new() { id = Guid.Parse(new string(hero, 32)) });
            return Configuration.GetTutorialKey(EnTutorialType.Cart);
        }
        Assert.True(For('A') && For('A'));
        Configuration.TutorialComplete(EnTutorialType.Cart);
        Assert.False(For('A'));
        Assert.True(For('B'));
        Assert.Equal(0, Settings.GetInt("aaaaaaaa-aaaa-aaaa-aaaa-aaaaaaaaaaaaCart", 9));
    }

    [Theory, InlineData(0, 0), InlineData(.5f, 1), InlineData(MathF.PI / 2, 4), InlineData(MathF.PI, 8), InlineData(-MathF.PI / 2, 12)]
    [InlineData(MathF.Tau - .2f, 15), InlineData(MathF.Tau - .19f, 0), InlineData(-1e-8f, 0), InlineData(-100, 1)]
    public void An_angle_is_rounded_to_the_nearest_of_16_directions(float angle, int index)
    {
        Assert.Equal(index, CsConfiguration.GetMoveDirectionIndex(angle));
        var direction = Configuration.GetMoveDirection(angle);
        Assert.True(Vector3.Dot(direction, new(MathF.Cos(angle), 0, MathF.Sin(angle))) > MathF.Cos(MathF.PI / 16) - 1e-4f);
    }
}
