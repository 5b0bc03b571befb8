/*
 * Draws the current creature, its rewards, the entry and sweep buttons and the terms for
 * exchanging it, all read afresh from Data.ProofOfValor. InitializeUI has to come first, because
 * it binds the buttons and creates the stage on which DrawMonster puts the model. Later draws
 * follow from the one-second tick or the events Draw hears, so the class keeps no copy of counts
 * or prices. A click on exchange only sends a request or shows a message; the display changes with
 * a later draw.
 */
namespace Mrvn;

/// <summary>The creature to fight, what defeating it is worth, and a button to exchange it for another.</summary>
public class CsProofOfValorInfo : CsDungeonInfo
{
    /// <summary>
    /// The first caps which entry of the paid price list Price may look up; the second is only the
    /// number printed beside the card.
    /// </summary>
    const int c_nPrices = 4, c_nCards = 1;

    Stage m_stage;

    static CsProofOfValor Proof => Data.ProofOfValor!;
    static string Info(string strPath) => "ImageBackground/DungeonInfo/" + strPath;
    static string Left(string strPath) => "ImageBackground/LeftInfo/" + strPath;

    static int FreeChangesLeft => Proof.DailyFreeRefreshCount - Proof.MyDailyFreeRefreshCount;

    /// <summary>Each exchange costs more than the last, up to the highest price.</summary>
    static int Price =>
        Proof.GetProofOfValorPaidRefresh(
            new[] { Proof.PaidRefreshCount + 1, c_nPrices, Proof.ProofOfValorPaidRefreshList.Count }.Min()
        )?.RequiredDia
        ?? 0;

    protected override void InitializeUI()
    {
        base.InitializeUI();
        m_stage = Stage.On(Get<Node>(Left("3DMonster")));
        Bind(Get<Button>(Left("ButtonRefresh")), OnClickRefresh);
        Bind(Get<Button>(Info("ButtonSweep")), () => AskSweep(0));
        Bind(Get<Button>(Info("ButtonChallenge")), () => Kind.Enter(0));
    }

    protected override void EverySecond() => Redraw();

    [Hears(
        "EventProofOfValorRefresh",
        "EventProofOfValorRefreshed",
        "EventProofOfValorSweep",
        "EventStaminaBuy",
        "EventStaminaScheduleRecovery",
        "EventStaminaAutoRecovery"
    )]
    protected override void Draw()
    {
        DrawMonster();
        DrawChanges();
        // Only the first number of the pair counts here: at zero, both buttons below are disabled,
        // whatever the second number is.
        var bLeft = Kind.Plays is ( > 0, _);
        GetLabel(Info("InfoList/InfoStamina/TextValue")).Text = Kind.Stamina.ToString("#,##0");
        GetLabel(Info("InfoList/InfoEnterCount/TextValue")).Text = Kind.Count;
        GetLabel(Info("ButtonSweep/Text")).Text = Text(FreeSweepsLeft > 0 ? "A13_BTN_00001" : "A13_BTN_00002");
        // The meaning flips at the same moment as the caption above, when the last free sweep is
        // used.
        Get<Button>(Info("ButtonSweep")).Meaning = FreeSweepsLeft > 0;
        UI.DisplayButtonInteractable(Get<Button>(Info("ButtonSweep")), bLeft && Proof.ProofOfValorCleared);
        UI.DisplayButtonInteractable(Get<Button>(Info("ButtonChallenge")), bLeft);
    }

    void DrawMonster()
    {
        // Without a boss or monster entry the method leaves early and the earlier name, stars,
        // model and rewards stay as they were, while DrawChanges still runs. A missing arrangement
        // is looked up as monster 0.
        if (
            Proof.GetProofOfValorBossMonsterArrange(Proof.BossMonsterArrangeId) is not { } boss
            || Data.GetMonsterInfo(boss.MonsterArrange?.MonsterId ?? 0) is not { } monster
        )
            return;
        GetLabel(Info("TextName")).Text = monster.Name;
        // Stars are counted from 0, so a grade of 3 turns on stars 0, 1 and 2. The inner image
        // depends only on whether the boss is special, not on the star's position.
        foreach (var (i, star) in Get<Node>(Info("GradeList")).Children.Index())
            (star.Active, star.Get("Image").Active) = (i < boss.StarGrade, boss.IsSpecial);
        m_stage.Show("Prefab/MonsterObject/" + monster.MonsterCharacter.TemplateName);
        var card = Data.GetCreatureCard(Proof.CreatureCardId);
        Get<Node>(Info("RewardList/Viewport/Content/Card")).Active = card != null;
        if (card != null)
        {
            UI.SetImage(Get<Node>(Info("RewardList/Viewport/Content/Card/Image")), $"GUI/Common/ico_card_{card.CreatureCardGrade.Grade}");
            GetLabel(Info("RewardList/Viewport/Content/Card/TextName")).Text = card.Name;
            // Bound again with each draw, so that the click shows the card on display now and not
            // the one from before an exchange.
            Bind(Get<Button>(Info("RewardList/Viewport/Content/Card")), () => CsPopupItemInfo.Show(this, card));
            GetLabel(Info("RewardList/Viewport/Content/Card/TextCount")).Text = Text("A12_TXT_01004", c_nCards);
        }
        GetLabel(Info("RewardList/Viewport/Content/SoulPowder/TextCount")).Text = (
            boss.RewardSoulPowder + boss.SpecialRewardSoulPowder
        ).ToString("#,##0");
        Get<Node>(Info("RewardList/Viewport/Content/Exp")).Active = MyHero.CanLearn;
        GetLabel(Info("RewardList/Viewport/Content/Exp/TextCount")).Text = (
            Proof.GetProofOfValorReward(MyHero.Level)?.SuccessExpReward?.Value ?? 0
        ).ToString("#,##0");
    }

    void DrawChanges()
    {
        (Get<Node>(Left("TextFree")).Active, Get<Node>(Left("TextPay")).Active) = (FreeChangesLeft > 0, FreeChangesLeft <= 0);
        GetLabel(Left("TextFree")).Text = Text("A89_TXT_01003", FreeChangesLeft, Proof.DailyFreeRefreshCount);
        // Price takes the entry after the paid exchanges made, capped by c_nPrices and the list
        // length. With five entries, 2 paid exchanges give entry 3, and 9 give entry 4. A missing
        // entry counts as 0.
        GetLabel(Left("TextPay")).Text = Price.ToString("#,##0");
        GetLabel(Left("TextCount")).Text = Text(
            "A89_TXT_01004",
            Proof.DailyPaidRefreshCount - Proof.MyDailyPaidRefreshCount,
            Proof.DailyPaidRefreshCount
        );
        // A quick player must not pay more than he has seen, or pass over a creature.
        var change = Get<Button>(Left("ButtonRefresh"));
        (change.Careful, change.Meaning) = (FreeChangesLeft <= 0, (FreeChangesLeft, Proof.PaidRefreshCount));
    }

    static void OnClickRefresh()
    {
        // The free count is tested first, so a player with free changes needs no Dia. Price is
        // worked out again at the click, not taken from the label.
        if (FreeChangesLeft > 0 || MyHero.Dia >= Price)
            Dungeons.SendProofOfValorRefresh();
        else
            Hub.OnEventToastMessage(EnToastType.Normal, Text("PUBLIC_DIAERROR"));
    }
}
