using ClientCommon;

namespace Server;

/// <summary>Base class for the nation's quests: heroes go to a neighbouring nation and come back for experience and merit.</summary>
abstract class NationErrands : Rules
{
    /// <summary>Clients count down the time themselves and may be a little ahead.</summary>
    protected static readonly TimeSpan Haste = TimeSpan.FromSeconds(2);

    protected static bool IsAbroad(Hero hero) => hero.Place != null && Continents.NationShownTo(hero) != hero.Peek<HeroSheet>().NationId;

    /// <summary>Whether the hero is in its own land, beside the NPC who gives the quest and takes it back.</summary>
    protected bool IsBesideAtHome(Hero hero, int npcId) =>
        !IsAbroad(hero) && Data.Npc(npcId) is { } npc && Transmissions.IsBeside(hero, npc);

    /// <summary>The time of day, in seconds, at which the quest gives twice the merit. Most quests have none.</summary>
    protected virtual (int Start, int End) HoursOfThanks => default;

    int MeritNow(int merit) =>
        HoursOfThanks is var (start, end) && Now.TimeOfDay.TotalSeconds is var second && start <= second && second < end
            ? 2 * merit
            : merit;

    protected Thanks Pay(Hero hero, long expRewardId, long exploitPointRewardId, params long[] itemRewardIds)
    {
        var sheet = hero.Sheet;
        var slots = The<Mails>().Hand(hero, itemRewardIds);
        var merit = The<Ranks>()
            .GainMerit(
                hero,
                MeritNow(Data.One(Data.Rows.exploitPointRewards, row => row.exploitPointRewardId, exploitPointRewardId)?.value ?? 0)
            );
        var gained = The<Growth>().Gain(hero, Data.ExpReward(expRewardId));
        var maxHp = The<Growth>().MaxHpOf(hero);
        return new()
        {
            acquiredExp = gained,
            acquiredExploitPoint = merit,
            level = sheet.Level,
            exp = sheet.Exp,
            exploitPoint = sheet.ExploitPoint,
            maxHp = maxHp,
            maxHP = maxHp,
            hp = sheet.Hp,
            date = Today,
            dailyExploitPoint = The<Ranks>().MeritTodayOf(hero),
            changedInventorySlots = slots,
        };
    }

    /// <summary>The fields that all answers have in common. Some names differ by a letter.</summary>
    protected sealed class Thanks
    {
        public long acquiredExp, exp;
        public int acquiredExploitPoint, level, exploitPoint, maxHp, maxHP, hp, dailyExploitPoint;
        public DateTime date;
        public PDInventorySlot[] changedInventorySlots = [];
    }
}

/// <summary>
/// The same for quests with work abroad that takes a while, such as searching boxes or lighting a fire. Commands and events are found by
/// the name of the feature, as the protocol spells it.
/// </summary>
abstract class WorkAbroad : NationErrands
{
    /// <summary>The better a find, the rarer it is.</summary>
    static readonly int[] GradeWeights = [35, 30, 20, 10, 5];

    /// <summary>The state of the quest, which each feature keeps itself.</summary>
    protected abstract Errand StateOf(Hero hero);

    protected abstract Order OrderOf(Errand errand);

    /// <summary>Whether the hero is in the land where the work is done. By default, any foreign nation's land will do.</summary>
    protected virtual bool IsRightLand(Hero hero, Errand errand) => IsAbroad(hero);

    /// <summary>The work was done once.</summary>
    protected abstract void Done(Hero hero, Errand errand);

    protected abstract Thanks Reward(Hero hero, Errand errand);

    protected Errand Accept(Hero hero)
    {
        var errand = StateOf(hero);
        var order = OrderOf(errand);
        Require(
            !errand.IsOn && hero.Sheet.Level >= order.Level && errand.Starts.On(Today) < order.Limit && IsBesideAtHome(hero, order.NpcId),
            101
        );
        errand.Starts.Add(Today);
        (errand.IsOn, errand.Count, errand.Grade) = (true, 0, 0);
        return errand;
    }

    [Command("*PickStart", "*InteractionStart")]
    void Start(Hero hero)
    {
        var errand = StateOf(hero);
        var order = OrderOf(errand);
        Require(errand.IsOn && order.TargetNpcId > 0, 101);
        Require(IsRightLand(hero, errand) && Data.Npc(order.TargetNpcId) is { } npc && Transmissions.IsBeside(hero, npc), 103);
        Require(hero.Sheet.Hp > 0, 104);
        The<TimedWork>().Begin(this, hero, order.Seconds, () => Finish(hero), () => BreakOff(hero));
        Tell(InView(hero), Others(hero, "Started"));
    }

    void Finish(Hero hero)
    {
        Done(hero, StateOf(hero));
        Tell(InView(hero), Others(hero, "Completed"));
    }

    void BreakOff(Hero hero)
    {
        Tell(hero, Bodies.Event($"{GetType().Name}{Work}Canceled"));
        Tell(InView(hero), Others(hero, "Canceled"));
    }

    [Command("*QuestComplete")]
    Thanks Complete(Hero hero)
    {
        var errand = StateOf(hero);
        Require(errand.IsOn && IsReady(errand) && IsBesideAtHome(hero, OrderOf(errand).NpcId), Refusal.NotAllowed);
        errand.IsOn = false;
        return Reward(hero, errand);
    }

    /// <summary>Whether the quest can be completed.</summary>
    protected virtual bool IsReady(Errand errand) => errand.Count > 0;

    /// <summary>Another try may bring something better, never something worse.</summary>
    protected void Find(Errand errand)
    {
        errand.Count++;
        errand.Grade = Math.Max(errand.Grade, Pick([.. Enumerable.Range(1, GradeWeights.Length)], grade => GradeWeights[grade - 1]));
    }

    /// <summary>Whether there is nothing better left to find.</summary>
    protected static bool IsBest(Errand errand) => errand.Grade == GradeWeights.Length;

    /// <summary>The protocol's word for the work.</summary>
    protected virtual string Work => "Pick";

    Body Others(Hero hero, string what) =>
        Bodies.Event(
            $"Hero{GetType().Name}{Work}{what}",
            new News
            {
                heroId = hero.Id,
                pickedBoxGrade = StateOf(hero).Grade,
                pickedLetterGrade = StateOf(hero).Grade,
            }
        );

    sealed class News
    {
        public Guid heroId;
        public int pickedBoxGrade, pickedLetterGrade;
    }

    /// <param name="NpcId">the NPC who gives the quest</param>
    /// <param name="TargetNpcId">the NPC where the next work is done; 0 when there is nothing left to do</param>
    protected sealed record Order(int Level, int Limit, int NpcId, int TargetNpcId, double Seconds);

    internal class Errand
    {
        public bool IsOn;

        /// <summary>How often the work was done, and its best result.</summary>
        public int Count, Grade;
        public DailyCount Starts = new();
    }
}
