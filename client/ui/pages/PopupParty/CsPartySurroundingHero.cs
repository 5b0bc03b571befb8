/*
 * Lists nearby heroes with a button to invite each. The list is requested whenever the page is
 * shown and on events that may change who is free. The answer arrives later in
 * OnEventPartySurroundingHeroList, which keeps it in m_simpleHeroes for Draw.
 */
namespace Mrvn;

/// <summary>Nearby heroes who have no company and can be invited.</summary>
public class CsPartySurroundingHero : CsPopupSub
{
    Template m_goSurroundingHero;

    /// <summary>Null until the server has answered.</summary>
    CsSimpleHero[]? m_simpleHeroes;

    protected override object[] Sources => [Hub, CsJobChangeManager.Instance];

    protected override void InitializeUI() => GetLabel("TextNoHero/Text").Text = Text("A36_TXT_00007");

    protected override void Shown()
    {
        base.Shown();
        AskWhoIsNear();
    }

    /// <summary>
    /// None of these events brings the new list along, so each leads to another request.
    /// </summary>
    [Hears(
        "EventPartySurroundingHeroListRequest",
        "EventPartyDisbanded",
        "EventPartyDisband",
        "EventPartyExit",
        "EventPartyBanished",
        "EventPartyMemberEnter",
        "EventPartyMemberExit",
        "EventHeroJobChanged"
    )]
    void AskWhoIsNear() => CsCommandEventManager.Instance.SendPartySurroundingHeroList();

    /// <summary>
    /// The answer replaces the whole list, so heroes who are no longer near disappear from it.
    /// </summary>
    void OnEventPartySurroundingHeroList(CsSimpleHero[] simpleHeroes) => m_simpleHeroes = simpleHeroes;

    protected override void Draw()
    {
        Rows.Fill(Get<Node>("Scroll View/Viewport/Content"), m_goSurroundingHero, m_simpleHeroes ?? [], DrawHero);
        // Null doesn't match the empty pattern, so the text appears only after an answer without
        // heroes, not while waiting.
        Get<Node>("TextNoHero").Active = m_simpleHeroes is [];
    }

    static void DrawHero(Node row, CsSimpleHero hero)
    {
        UI.SetImage(row.Get("ImageEmblem"), $"GUI/Common/ico_small_emblem_off_{hero.Job.JobId}");
        GetLabel(row, "TextName").Text = Text("A36_TXT_01001", hero.Level, hero.Name, hero.BattlePower);
        GetLabel(row, "ButtonInvite/Text").Text = Text("A36_BTN_00004");
        row.Get<Button>("ButtonInvite").Clicked.Set(() => CsCommandEventManager.Instance.Invite(hero.HeroId)); // silent, unlike most buttons
    }
}
