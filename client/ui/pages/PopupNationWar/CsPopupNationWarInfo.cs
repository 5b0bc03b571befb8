/*
 * Paints the war map, with a sign per post showing its holder, the health of its monster and
 * buttons to go there. InitializeUI binds the signs, Shown asks the server for the present state,
 * and Draw paints it whenever one of the listed events arrives. The state is read from the war
 * manager at each drawing, so the page keeps no copy of the posts. InitializeOrders and
 * UpdateNationWarButton tie the buttons of the office holders into the same cycle.
 */
namespace Mrvn;

/// <summary>The war map: the territory with its posts, seen from above, and travel to them.</summary>
public partial class CsPopupNationWarInfo : CsPopupSub
{
    const string c_strPictures = "GUI/PopupNationWar/";

    static CsNationWarManager War => CsNationWarManager.Instance;
    static CsNationWar Rules => Data.NationWar!;

    protected override object[] Sources => [Hub, War];

    protected override void InitializeUI()
    {
        GetLabel("ImageBgNationWar/TextFreeTransmission/TextDescription").Text = Text("A70_TXT_00007");
        // Posts and signs are matched by the ArrangeId in the node's name. A post without a sign
        // on the map is skipped, here and in Draw.
        foreach (var post in Rules.NationWarMonsterArrangeList)
            if (Node.Find("ImageBgNationWar/ImagePosition" + post.ArrangeId) is { } sign)
                InitializePost(sign, post);
        InitializeOrders();
    }

    void InitializePost(Node sign, CsNationWarMonsterArrange post)
    {
        GetLabel(sign, "TextName").Text = NameOf(post);
        // WaysTo drops a missing ButtonPost through OfType, so a sign that has only the picture
        // can still be clicked.
        foreach (var way in WaysTo(sign))
            Bind(way, () => OnClickMoveToNationWarMonster(post.ArrangeId));
        if (sign.Find<Button>("ButtonTransmission") is { } button)
        {
            GetLabel(button.Node, "Text").Text = Text("A70_TXT_00008");
            Bind(button, () => OnClickNationWarTransmission(post.ArrangeId));
        }
    }

    /// <summary>A post's picture, and the plate around it with the name.</summary>
    static IEnumerable<Button> WaysTo(Node sign) =>
        new[] { sign.Get<Button>("ButtonMove"), sign.Find<Button>("ButtonPost") }.OfType<Button>();

    /// <summary>
    /// Goes from the post to its monster arrangement and on to the monster's info. A gap on the way
    /// continues with id 0, and if no info is found in the end, the name is empty.
    /// </summary>
    internal static string NameOf(CsNationWarMonsterArrange? post) =>
        Data.GetMonsterInfo(Data.GetMonsterArrange(post?.MonsterArrangeId ?? 0)?.MonsterId ?? 0)?.Name ?? "";

    /// <summary>Only the server knows the current state of the posts.</summary>
    protected override void Shown()
    {
        base.Shown();
        War.SendNationWarInfo();
    }

    [Hears(
        "EventNationWarInfo",
        "EventNationWarMonsterDead",
        "EventNationWarMonsterSpawn",
        "EventNationWarMonsterBattleModeStart",
        "EventNationWarMonsterBattleModeEnd",
        "EventMyNationWarCall",
        "EventNationWarCall",
        "EventContinentEnterForNationWarTransmission",
        "EventMyNationWarConvergingAttack",
        "EventNationWarConvergingAttack",
        "EventNationWarConvergingAttackFinished",
        "EventNationNoblesseAppointed",
        "EventNationNoblesseDismissed"
    )]
    protected override void Draw()
    {
        if (War.MyNationWarDeclaration is not { } war)
            return;
        // EndTime is counted in seconds since midnight: with an EndTime of 75600 and the hero's
        // clock at 20:50:00, which is 75000, the countdown starts at 600 seconds.
        CsCountDown.Start(
            GetLabel("ImageTimer/TextTimer"),
            Time.Real + (float)(Rules.EndTime - MyHero.CurrentDateTime.TimeOfDay.TotalSeconds),
            seconds => Times.Clock(seconds)
        );
        var bAttack = war.NationId == MyHero.Nation!.NationId;
        UI.SetImage(
            Get<Node>("ImageBgNationWar/ImageNationWar"),
            c_strPictures + (bAttack ? "ico_world_war_attack" : "ico_world_war_defence")
        );
        GetLabel("ImageBgNationWar/ImageNationWar/Text").Text = Text(bAttack ? "A70_TXT_00004" : "A70_TXT_00005");
        GetLabel("ImageBgNationWar/TextFreeTransmission").Text = Text("A70_TXT_00006", FreeTransmissions, Rules.FreeTransmissionCount);
        foreach (var post in Rules.NationWarMonsterArrangeList)
            if (Node.Find("ImageBgNationWar/ImagePosition" + post.ArrangeId) is { } sign)
                UpdateNationWarMonster(sign, post, war);
        UpdateAllianceRevivalPoint(war);
        UpdateNationWarConvergingAttack(War.NationWarConvergingAttackTargetArrangeId);
        UpdateNationWarButton();
    }

    static void UpdateNationWarMonster(Node sign, CsNationWarMonsterArrange post, CsNationWarDeclaration war)
    {
        // A rock is shown by whether its monster exists, the other posts by who holds them: those
        // of the attacked nation get the defence picture, the rest the attack picture.
        var (monster, nHolderId, bRock) = (
            War.GetMonster(post.ArrangeId),
            War.HolderOf(post.ArrangeId),
            post.Type == (int)EnNationWarMonsterType.Rock
        );
        UI.SetImage(
            sign.Get("NationWarMonsterInfo/Image"),
            c_strPictures
                + (
                    bRock
                        ? monster != null
                            ? "ico_world_war_occupation_on"
                            : "ico_world_war_occupation_off"
            : nHolderId == war.TargetNationId ? "ico_mini_world_war_defence" : "ico_mini_world_war_attack"));
        if (bRock)
            UI.SetImage(
                sign.Get("ButtonMove"),
                c_strPictures + (monster != null ? "ico_world_war_position_7_on" : "ico_world_war_position_7_off")
            );
        // Without a monster the bar stands at 0 of 1. The lower bound of 1 also keeps the maximum
        // from being zero.
        var slider = sign.Get<Slider>("NationWarMonsterInfo/Slider");
        (slider.Max, slider.Value) = (Math.Max(1, monster?.monsterMaxHp ?? 1), monster?.monsterHp ?? 0);
        if (sign.Find("ButtonTransmission") is { } button)
            button.Active = nHolderId == MyHero.Nation!.NationId;
        // Each wizard counted for the attacking nation takes off 50: none leaves 100, one leaves
        // 50 and two leave 0.
        if (sign.Find("TextDamage") != null)
            GetLabel(sign, "TextDamage").Text = Text("A70_TXT_01001", 100 - 50 * War.WizardsOf(war.NationId));
        if (sign.Find("TextRevivalPoint") != null)
            GetLabel(sign, "TextRevivalPoint").Text = CampOf(post);
    }

    /// <summary>The revival point that attackers gain by taking the post.</summary>
    static string CampOf(CsNationWarMonsterArrange post) =>
        post.NationWarRevivalPointActivationConditionList.Find(needs => needs.ArrangeId == post.ArrangeId)?.RevivalPoint?.Name ?? "";

    /// <summary>The revival point that requires both wizards.</summary>
    void UpdateAllianceRevivalPoint(CsNationWarDeclaration war)
    {
        // The sign lights up only when exactly two wizards are counted for the attackers. Its name
        // comes from the last wizard post in the list, through CampOf, and is empty if there is no
        // such post.
        var camp = Get<Node>("ImageBgNationWar/ImagePosition8");
        UI.SetImage(
            camp,
            c_strPictures + (War.WizardsOf(war.NationId) == 2 ? "ico_world_war_position_8_on" : "ico_world_war_position_8_off")
        );
        GetLabel(camp, "Text").Text = Rules.NationWarMonsterArrangeList.FindLast(post => post.Type == (int)EnNationWarMonsterType.Wizard)
            is { } wizard
            ? CampOf(wizard)
            : "";
    }

    /// <summary>
    /// An id of 0 means that there is no target and hides the marker. Otherwise it is placed 66
    /// units along y from the post's sign; if the post has no sign, the marker keeps its last
    /// position.
    /// </summary>
    void UpdateNationWarConvergingAttack(int nArrangeId)
    {
        var marker = Get<Node>("ImageBgNationWar/ImageConvergingAttack");
        marker.Active = nArrangeId != 0;
        if (Node.Find("ImageBgNationWar/ImagePosition" + nArrangeId) is { } sign)
            marker.Rect.Position = sign.Rect.Position + new Vector2(0, 66);
    }
}
