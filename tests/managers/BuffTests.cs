/*
 * Feeds abnormal state events to the client and checks the resulting factor and flat amount for
 * one attribute. The constructor registers two effects in the game data and then calls Init on the
 * manager; Start and End deliver server events, and Expect reads both totals. The manager is
 * shared state, so the expectations within a test depend on the order of the events before them.
 */
using ClientCommon;
using Mrvn;
using Tests.Ingame;
using Tests.Views;
using WebCommon;

namespace Tests.Managers;

/// <summary>Temporary effects on the hero, calculated from the server's events.</summary>
public sealed class BuffTests : UiTest
{
    const int Weak = 5, Strong = 103;

    CsBuffDebuffManager Buffs => App.Do(() => CsBuffDebuffManager.Instance);
    CsAttr Attack => App.Do(() => CsGameData.Instance.GetAttr(EnAttr.PhysicalOffense)!);

    public BuffTests() => App.Do(() =>
    {
        // Factors are given in ten-thousandths: Strong adds 1000 / 10000 = 0.1 and a flat 30,
        // while Weak takes away 12000 / 10000 = 1.2 and has no flat amount.
        foreach (var (state, factor, amount) in new[] { (Weak, 12000, 0), (Strong, 1000, 30) })
        {
            var effect = new CsAbnormalState(new WPDAbnormalState { abnormalStateId = state });
            effect.AbnormalStateLevelList.Add(
                new(
                    new WPDAbnormalStateLevel
                    {
                        abnormalStateId = state,
                        jobId = 1,
                        level = 1,
                        value1 = factor,
                        value2 = amount,
                    }
                )
            );
            CsGameData.Instance.AbnormalStateList.Add(effect);
        }
        CsBuffDebuffManager.Instance.Init();
    });

    void Start(long id, int state, Guid? hero = null, params long[] removed) =>
        Deliver(
            new SEBHeroAbnormalStateEffectStartEventBody
            {
                heroId = hero ?? Hero.HeroId,
                abnormalStateEffectInstanceId = id,
                abnormalStateId = state,
                sourceJobId = 1,
                level = 1,
                removedAbnormalStateEffects = removed,
            }
        );

    void End(long id) =>
        Deliver(new SEBHeroAbnormalStateEffectFinishedEventBody { heroId = Hero.HeroId, abnormalStateEffectInstanceId = id });

    void Deliver(SEBServerEventBody news) => App.Do(() => SceneClient.Deliver(news));

    /// <summary>
    /// The factor is rounded to three decimals because sums such as 1 + 0.1 + 0.1 aren't exact in
    /// floating point.
    /// </summary>
    void Expect(double factor, int amount) =>
        Assert.Equal((factor, amount), (Math.Round(Buffs.GetBuffDebuffAttrFactor(Attack), 3), Buffs.GetBuffDebuffAttrValue(Attack)));

    [Fact]
    public void Effects_add_up_end_and_replace_each_other()
    {
        // An effect on another hero must leave this hero's totals alone.
        Start(1, Strong, hero: Guid.NewGuid());
        Expect(1, 0);
        Start(1, Strong);
        // The same instance id arrives twice but counts once. With id 2 that makes two effects: 1
        // + 2 * 0.1 = 1.2 and 2 * 30 = 60.
        Start(1, Strong);
        Start(2, Strong);
        Expect(1.2, 60);
        Start(3, Weak);
        // 1.2 - 1.2 = 0 for the factor; the flat 60 is untouched.
        Expect(0, 60);
        End(3);
        Expect(1.2, 60);
        // The new effect replaces instances 1 and 2 in one event, leaving a single Strong.
        Start(4, Strong, null, 1, 2);
        Expect(1.1, 30);
        App.Do(() => CsBuffDebuffManager.Instance.Forget([4]));
        Expect(1, 0);
    }

    [Fact]
    public void Dungeon_buffs_end_with_the_dungeon_and_no_effect_survives_a_login()
    {
        App.Do(() =>
        {
            var buff = new CsMoneyBuff(new WPDMoneyBuff { buffId = 7 });
            buff.MoneyBuffAttrList.Add(new(new WPDMoneyBuffAttr { buffId = 7, attrId = (int)EnAttr.PhysicalOffense, attrFactor = 1.5f }));
            CsGameData.Instance.MoneyBuffList.Add(buff);
            Buffs.SetMoneyBuff(7);
        });
        Start(1, Strong);
        // The dungeon buff multiplies instead of adding: 1.1 * 1.5 = 1.65.
        Expect(1.65, 30);
        App.Do(Buffs.ResetDungeonBuffDebuffAttrFactor);
        Expect(1.1, 30);
        App.Do(Buffs.Init);
        Expect(1, 0);
    }
}
