/*
 * Plays the skill that dazes a monster and the robbery that may follow, against a world with a
 * single boar. Daze strikes until the taming button appears, and the tests then press that button,
 * walk away or strike again. The outcome is read from the client's hero, from error messages and,
 * in the last test, from what a second player sees. The herd and the random seed set in Open keep
 * the fight repeatable.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Views;

/// <summary>A dazed boar has something in its pockets. The player presses the buttons he sees, and the server decides.</summary>
public sealed class JobCommonSkillTests : PageTest
{
    const string Buttons = "Canvas/Popup/MonsterTame/", Booty = "Canvas/Popup/PopupTamingMonster/ImageBackground/";

    /// <summary>
    /// The boar stands 6 units from the starting point along Z. Daze waits for exactly one monster,
    /// so a second one nearby would keep it waiting.
    /// </summary>
    protected override Game Open() =>
        new(
            Setup with
            {
                Wild = new()
                {
                    Herds = [new Herd(Ids.Continent.Brookhollow, Ids.Monster.Boar, Spots.Start with { Z = Spots.Start.Z + 6 }, 1, 1, 600)],
                },
                Random = new(1),
            }
        );

    protected override void Prepare(Hero hero) => (hero.Sheet.Level, hero.State<MainQuests.Story>().No) = (20, 25);

    [Fact]
    public void A_skill_that_was_dropped_on_the_way_can_be_pressed_again()
    {
        var skill = Me.Do(() => CsGameData.Instance.GetJobCommonSkill(1)!);
        // A click mark left over like this must not block the next press. A running cooldown shows
        // that the skill was really used.
        Me.Do(() => skill.IsClicked = true); // the hero left with it, and nothing confirms it
        Steps(5);
        Me.Tap("PanelSkill/ButtonCommonSkill1");
        Steps(10);
        Assert.True(skill.RemainCoolTime > 0);
    }

    void Daze()
    {
        Until(() => Me.Children("Monster").Length == 1);
        // This takes two hits. The skill cools down in between, and the boar may dodge.
        for (var blows = 0; blows < 8 && !Me.Shown(Buttons + "ButtonTaming"); blows++)
        {
            Me.Tap("PanelSkill/ButtonCommonSkill2");
            Steps(150);
        }
    }

    [Fact]
    public void Another_monster_can_be_dazed_as_soon_as_the_first_has_been_left_alone()
    {
        Daze();
        var refusals = 0;
        // Only error messages count, since other kinds may appear during the fight.
        Me.Do(() => Hub.EventToastMessage += (type, _) => refusals += type == EnToastType.Error ? 1 : 0);
        Press();
        Assert.Equal(1, refusals);
        var boar = Me.Do(() => CsIngameData.Instance.TameMonster!.Node.Position);
        // A point 9 units from the boar, on the hero's side. Height is removed before normalizing
        // so that the full 9 units lie on the ground: with the boar at Z 6 and the hero at Z 0,
        // the target is Z -3.
        var away = boar + 9 * Vector3.Normalize((Me.Position - boar) with { Y = 0 });
        Me.Walk(away);
        // Both heights are made equal, so uneven ground cannot keep the hero from arriving.
        Until(() => Vector3.Distance(Me.Position with { Y = away.Y }, away) < 1);
        Tap(Buttons + "ButtonTaming"); // too far away
        Steps(5);
        Tap("PanelModal/CommonModal/Buttons/Button1");
        // The same press was refused while the first daze was pending. Now the count must stay at
        // 1 and the taming button must be back.
        Press();
        Assert.Equal((1, true), (refusals, Me.Shown(Buttons + "ButtonTaming")));

        void Press()
        {
            Me.Tap("PanelSkill/ButtonCommonSkill2");
            Steps(5);
        }
    }

    [Fact]
    public void A_dazed_monster_can_be_robbed()
    {
        var bo = Play("Bo");
        Daze();
        Picture("pockets");
        Assert.False(Me.Shown(Buttons + "ButtonMount"));
        // The hero faces away first, so the robbery has to begin with a turn.
        Me.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().ChangeEulerAngles(180));
        Steps(20);
        Tap(Buttons + "ButtonTaming"); // she turns to the boar, which others are told a moment later
        Steps(30);
        Assert.Equal(CsHero.EnState.ItemSteal, bo.Sees(Me)!.State);
        Picture("pockets-steal");
        Until(() => Me.Shown(Booty + "ButtonClose"), 10);
        Picture("pockets-booty");
        Assert.Equal(CsHero.EnState.Idle, bo.Sees(Me)!.State);
        Assert.Equal((6, false), (Me.Do(() => Me.Hero.GetItemCount(Ids.Item.MountFeed)), Me.Shown(Buttons + "ButtonTaming")));
        Tap(Booty + "ButtonClose");
        // The boar has to vanish from the scene and also be forgotten as the monster being tamed,
        // or its buttons could come back.
        Until(() => Me.Children("Monster").Length == 0 && Me.Do(() => CsIngameData.Instance.TameMonster == null));
        Assert.Empty(Me.Errors);
    }
}
