/*
 * Keeps the nation war visible on the main screen through three paths that share the War manager's
 * state. Changes of the common target redraw an icon, which is shown only while the hero is on the
 * battlefield. Events about fallen or threatened posts become texts in a queue, and a single
 * routine shows them one after another whenever the main screen is free. When the war is won or
 * lost, the result popup opens after a short delay and drops whatever news is still queued. The
 * wizard count carries over between announcements, because the wording depends on the previous
 * value.
 */
using ClientCommon;

namespace Mrvn;

/// <summary>The nation war on the main screen: the common target to attack or defend, news from the front, and the result.</summary>
public class CsPanelNationWar : HudPanel
{
    /// <summary>
    /// Prefix for the pictures, the guide template and the result popup. Names are appended
    /// directly, so the slash at the end must stay.
    /// </summary>
    const string c_strPictures = "GUI/PopupNationWar/";
    /// <summary>
    /// Seconds that each piece of news stays up, so three queued messages take at least nine
    /// seconds.
    /// </summary>
    const float c_flGuide = 3;

    Node m_imageNationWarMonster;

    /// <summary>News waiting to be shown.</summary>
    readonly Queue<string> m_queueStrMessage = [];
    /// <summary>
    /// Not null from the first queued message until the queue has run empty. Tell relies on this to
    /// keep a single routine at work.
    /// </summary>
    Routine? m_iEnumeratorNationWarGuide;
    Node? m_trGuide;

    /// <summary>The number of wizards the defenders had at the last announcement.</summary>
    int m_nCount;

    static CsNationWarManager War => CsNationWarManager.Instance;

    /// <summary>
    /// Without a declaration the left side is null, so a hero who has a nation counts as a defender
    /// here.
    /// </summary>
    static bool IsAttacker => War.MyNationWarDeclaration?.NationId == MyHero.Nation?.NationId;
    static int DefendersWizards => War.MyNationWarDeclaration is { } war ? War.WizardsOf(war.TargetNationId) : 0;

    protected override object[] Sources => [Hub, ToUI, War];

    protected override void InitializeUI()
    {
        m_imageNationWarMonster = Get<Node>("ImageNationWarMonster");
        Bind(m_imageNationWarMonster.Get<Button>("ButtonConvergingAttackIcon"), OnClickNationWarConvergingAttack);
        // Takes the current number as the starting point, since the events that set it may have
        // come before this panel existed.
        CountWizards();
        War.EventNationTransmission += OnEventNationTransmission;
    }

    protected override void OnFinalize()
    {
        // The manager's event would otherwise go on holding this panel and calling it after it is
        // gone.
        War.EventNationTransmission -= OnEventNationTransmission;
        base.OnFinalize();
    }

    // The common target

    void OnEventNationWarConvergingAttack(int nArrangeId) => AnnounceConvergingAttack();
    void OnEventMyNationWarConvergingAttack() => AnnounceConvergingAttack();

    void AnnounceConvergingAttack()
    {
        UpdateNationWarConvergingAttack();
        TellOf(War.NationWarConvergingAttackTargetArrangeId, "A70_TXT_04018");
    }

    [Hears("EventSceneLoadComplete", "EventNationWarConvergingAttackFinished", "EventMyHeroLevelUp")]
    void UpdateNationWarConvergingAttack()
    {
        // Null if there is no war data or no post with this id, which also covers the time when no
        // target is set.
        var post = Data.NationWar?.GetNationWarMonsterArrange(War.NationWarConvergingAttackTargetArrangeId);
        m_imageNationWarMonster.Active = post != null && IsOnBattlefield;
        // Below this point post is not null, which post! relies on.
        if (!m_imageNationWarMonster.Active)
            return;
        // Posts of type Rock share picture 7, while the others use their own id: post 3 gets
        // "ico_world_war_position_3".
        UI.SetImage(
            m_imageNationWarMonster,
            c_strPictures
                + (
                    post!.Type == (int)EnNationWarMonsterType.Rock
                        ? "ico_world_war_position_7_on"
                        : "ico_world_war_position_" + post.ArrangeId
                )
        );
        GetLabel(m_imageNationWarMonster, "TextTargetMonster").Text = NameOf(post.ArrangeId);
        UI.SetImage(
            m_imageNationWarMonster.Get("TextTargetMonster/Image"),
            c_strPictures + (IsAttacker ? "ico_mini_world_war_attack" : "ico_mini_world_war_defence")
        );
    }

    /// <summary>
    /// The order matters: the declaration is read without a null check, so IsNaionWar has to be
    /// tested before it and must be true only when there is one.
    /// </summary>
    static bool IsOnBattlefield =>
        War.IsNaionWar()
        && MyHero.Level >= Config.PvpMinHeroLevel
        && War.MyNationWarDeclaration!.TargetNationId == MyHero.InitEntranceLocationParam
        && Data.GetContinent(MyHero.LocationId) is { IsNationWarTarget: true };

    static string NameOf(int nArrangeId) => CsPopupNationWarInfo.NameOf(Data.NationWar?.GetNationWarMonsterArrange(nArrangeId));

    static void OnClickNationWarConvergingAttack() => War.MoveToNationWarMonster(War.NationWarConvergingAttackTargetArrangeId);

    /// <summary>
    /// The hero has reached the envoy on the way to the war. [Hears] is left empty because the hub has an event with the same name;
    /// InitializeUI subscribes to the right one.
    /// </summary>
    [Hears]
    void OnEventNationTransmission()
    {
        if (
            War.MyNationWarDeclaration is not { } war
            || Data.NpcInfoList.Find(npc => npc.NpcType == (int)EnNpcType.NationTransmission) is not { } envoy
        )
            return;
        // Sending may have to wait, so the lambda keeps the envoy and the declaration found on
        // arrival instead of looking them up again.
        if (MyHero.Level >= Config.NationTransmissionRequiredHeroLevel)
            CsCommandEventManager.Instance.WhenFree(() =>
                CsCommandEventManager.Instance.SendNationTransmission(envoy.NpcId, war.TargetNationId)
            );
        else
            Hub.OnEventAlert(Text("A44_TXT_03001", Config.NationTransmissionRequiredHeroLevel));
    }

    // News from the front

    void OnEventNationWarStart(Guid guidDeclarationId)
    {
        // Wars between other nations are ignored. Starting from 2 rather than 0 means that a fall
        // which leaves one wizard is told with 04015 or 04016, not with 04014.
        if (War.MyNationWarDeclaration?.DeclarationId == guidDeclarationId)
            m_nCount = 2;
    }

    [Hears("EventNationWarInfo", "EventHeroLogin")]
    void CountWizards() => m_nCount = DefendersWizards;

    void OnEventNationWarMonsterEmergency(int nArrangeId) => TellOf(nArrangeId, "A70_TXT_04001");

    void OnEventNationWarMonsterDead(int nArrangeId)
    {
        if (War.MyNationWarDeclaration == null || Data.NationWar?.GetNationWarMonsterArrange(nArrangeId) is not { } post)
            return;
        // Posts of other types fall without any news.
        switch ((EnNationWarMonsterType)post.Type)
        {
            case EnNationWarMonsterType.Wizard: TellWizardFell(post); break;
            case EnNationWarMonsterType.Angel: TellAngelFell(post); break;
            case EnNationWarMonsterType.Dragon: Tell(IsAttacker ? "A70_TXT_04004" : "A70_TXT_04005"); break;
            case EnNationWarMonsterType.Rock: Tell(IsAttacker ? "A70_TXT_04002" : "A70_TXT_04003"); break;
        }
    }

    void TellWizardFell(CsNationWarMonsterArrange post)
    {
        var nLeft = DefendersWizards;
        Tell(IsAttacker ? "A70_TXT_04024" : "A70_TXT_04011", NameOf(post.ArrangeId));
        // The arms are tried in order, so 0 and 2 wizards left win over the previous count. With
        // one left, a previous count of 0 gives 04014, and a previous count of 2 gives 04015 to
        // attackers and 04016 to defenders.
        Tell(nLeft switch
        {
            0 => IsAttacker ? "A70_TXT_04012" : "A70_TXT_04013",
            2 => "A70_TXT_04017",
            _ when m_nCount == 0 => "A70_TXT_04014",
            _ => IsAttacker ? "A70_TXT_04015" : "A70_TXT_04016",
        });
        // Stored only now, because the switch above still needs the old count.
        m_nCount = nLeft;
    }

    /// <summary>The loss of this post may open a revival point for the attackers.</summary>
    void TellAngelFell(CsNationWarMonsterArrange post)
    {
        var needs = post.NationWarRevivalPointActivationConditionList;
        var camp = needs.Find(one => one.ArrangeId == post.ArrangeId)?.RevivalPoint;
        // The post has conditions, but none of them leads from it to a revival point, so nothing
        // is said. A post with an empty list goes on and gets only the general message below.
        if (needs.Count > 0 && camp == null)
            return;
        // With a camp, two messages are queued: this one names the post and the camp, and the
        // general one follows.
        if (camp != null)
            Tell(IsAttacker ? "A70_TXT_04026" : "A70_TXT_04027", NameOf(post.ArrangeId), camp.Name);
        Tell(IsAttacker ? "A70_TXT_04028" : "A70_TXT_04029");
    }

    /// <summary>Says nothing about posts that the game data doesn't have.</summary>
    void TellOf(int nArrangeId, string strKey)
    {
        if (NameOf(nArrangeId) is not "" and var strName)
            Tell(strKey, strName);
    }

    void Tell(string strKey, params object[] arguments)
    {
        // The text is put together now, so it keeps the names and the side as they were at the
        // time of the event.
        m_queueStrMessage.Enqueue(Text(strKey, arguments));
        // If the routine is already running, its loop picks up the new text by itself.
        m_iEnumeratorNationWarGuide ??= Run(NationWarGuide());
    }

    IEnumerator<Wait> NationWarGuide()
    {
        // Yield first, so that the routine is stored before it can end.
        yield return Wait.Seconds(0);
        var template = UI.LoadAsset<Template>(c_strPictures + "ImageNationWarGuide")!;
        while (m_queueStrMessage.Count > 0)
        {
            // The message stays in the queue during this wait. Whoever clears the queue must
            // therefore also stop the routine, or Dequeue would throw on an empty queue.
            yield return Wait.Until(() => CsPanelToast.IsMainScreenFree);
            m_trGuide = CsPanelToast.Create(template, Scenes.GetNode("Canvas2/PanelToast"), "NationWarGuide");
            m_trGuide.ToBack();
            GetLabel(m_trGuide, "Text").Text = m_queueStrMessage.Dequeue();
            yield return Wait.Seconds(c_flGuide);
            m_trGuide.Destroy();
        }
        // Lets the next Tell start a new routine. There is no yield between the last check of the
        // queue and this line, so no message can be left behind.
        m_iEnumeratorNationWarGuide = null;
    }

    /// <summary>The war is over. Its last news would cover the result, and ask for what nobody can do any more.</summary>
    void ForgetNews()
    {
        m_queueStrMessage.Clear();
        Stop(m_iEnumeratorNationWarGuide);
        // A stopped routine never reaches its own last line, and with the old value left here Tell
        // would not start another.
        m_iEnumeratorNationWarGuide = null;
        // The routine may have been stopped while a message was up, before it could remove the
        // node itself.
        if (m_trGuide != null)
            m_trGuide.Destroy();
    }

    /// <summary>
    /// Kills go straight to the system toast, so they neither wait behind the news nor get dropped
    /// by ForgetNews.
    /// </summary>
    void OnEventNationWarMultiKill(Guid guidHeroId, string strHeroName, int nNationId, int nKillCount) =>
        Hub.OnEventToastSystem(Text("A70_TXT_02002", Data.GetNation(nNationId)?.Name, strHeroName, nKillCount));

    void OnEventNationWarNoblesseKill(
        Guid guidKillerId,
        string strKillerName,
        int nKillerNationId,
        Guid guidDeadHeroId,
        string strDeadHeroName,
        int nDeadNationId,
        int nNoblesseId
    ) =>
        Hub.OnEventToastSystem(
            Text(
                "A70_TXT_02003",
                Data.GetNation(nKillerNationId)?.Name,
                strKillerName,
                Data.GetNation(nDeadNationId)?.Name,
                Data.GetNationNoblesse(nNoblesseId)?.Name,
                strDeadHeroName
            )
        );

    // The result

    void OnEventNationWarFinished(Guid guidDeclarationId, int nWinNationId) => UpdateNationWarConvergingAttack();

    /// <summary>
    /// Winning and losing take the same path, and the popup is not told the outcome from here.
    /// </summary>
    [Hears("EventNationWarWin", "EventNationWarLose")]
    void OnWarOver() => Run(OpenResultSoon());

    /// <summary>Levelling up closes all popups, so wait until that is over.</summary>
    IEnumerator<Wait> OpenResultSoon()
    {
        yield return Wait.Seconds(1);
        OpenPopupNationWarResult();
    }

    [Hears("EventOpenPopupNationWarResult")]
    void OpenPopupNationWarResult()
    {
        // Checked when the popup is due, after any delay. Heroes who did not join see no result
        // and keep their queued news.
        if (!War.NationWarJoined)
            return;
        ForgetNews();
        Popup.Open<CsPopupNationWarResult>(c_strPictures + "PopupNationWarResult", this)!.DisplayNationWarResult();
    }
}
