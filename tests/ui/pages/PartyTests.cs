/*
 * Up to three clients form, change and leave parties, and each step is checked on the screens or
 * in the party data of those involved. Meet brings a player into view, Answer deals with the
 * question on anybody's screen, and Agree confirms Ayla's own decisions. Some commands go through
 * the pages and others straight to the event manager, where the page isn't the subject. Several
 * tests raise Lag to place an action between a request and its answer, and lower it again or let
 * time pass to see the outcome.
 */
using Mrvn;
using Tests.Ingame;

namespace Tests.Views;

/// <summary>A party of three players, from the first invitation until it breaks up.</summary>
public sealed class PartyTests : PageTest
{
    const string Question = "PanelTimerModal/PartyModal", Board = "PanelQuest/QuestPartyPanel/";
    /// <summary>
    /// Places is completed with an index, as in Places + "1" for the second member. The leader is
    /// expected at index 0.
    /// </summary>
    const string Near = "SurroundingHero/Scroll View/Viewport/Content/NearbyHero0",
        Places = "PartyManagement/PartyList/PartyHero",
        Menu = "PartyManagement/ImageSelect/ButtonList/";

    SceneClient Meet(string name)
    {
        var other = Play(name);
        Until(() => Me.Sees(other) != null);
        return other;
    }

    /// <summary>
    /// Button1 accepts and Button2 declines. The question must be gone afterwards, so this doesn't
    /// suit an answer after which a question is expected to return.
    /// </summary>
    void Answer(SceneClient who, bool yes)
    {
        Until(() => who.Shown(Question));
        who.Tap($"{Question}/Buttons/Button{(yes ? 1 : 2)}");
        Settle(7);
        Assert.False(who.Shown(Question));
    }

    void Agree()
    {
        Settle();
        // This path contains "Modal/Buttons/Button", so Tap keeps the managers busy while it
        // presses. The confirmed command has to survive that.
        Tap("PanelModal/CommonModal/Buttons/Button1");
        Settle(3);
    }

    [Fact]
    public void Nearby_heroes_can_form_a_party_until_it_breaks_up()
    {
        var bo = Meet("Bo");
        Open(EnMainMenu.Party, EnSubMenu.SurroundingHero);
        Picture("party-near");
        Tap(Near + "/ButtonInvite");
        // Ayla had no party before, so the invitation must have founded one.
        Assert.Single(Me.Hero.Party!.PartyInvitationList);
        Picture(bo, "party-question");
        Answer(bo, yes: true);
        Settle(3);
        Assert.Equal((2, 2), (Me.Hero.Party!.PartyMemberList.Count, bo.Hero.Party!.PartyMemberList.Count));
        Assert.True(Me.Shown("PartyBottom/ButtonPartyExit") && Me.Shown(Places + "1")); // the list of strangers has made room for the party

        // Cai applies to join.
        var cai = Meet("Cai");
        cai.Do(() => Hub.OnEventPopupOpen(EnMainMenu.Party, EnSubMenu.SurroundingParty, null));
        Settle(5);
        Picture(cai, "party-parties");
        cai.Tap("SurroundingParty/Scroll View/Viewport/Content/NearbyParty0/ButtonPartyApply");
        Settle(5);
        // Here the question is Cai's application and not an invitation, but it uses the same
        // modal.
        Answer(Me, yes: true);
        Assert.Equal(3, cai.Hero.Party!.PartyMemberList.Count);

        // The quest board shows the other members and can call them.
        Me.Do(() => Hub.OnEventCloseAllPopup());
        Settle();
        Tap(Board + "ToggleList/ToggleParty");
        Assert.True(Me.Shown(Board + "Party/ButtonPartyList/PartyList/PartyMember1"));
        Picture("party-board");
        Tap(Board + "Party/ButtonPartyCall");
        Assert.True(bo.Shown("PanelModal/CommonModal/Buttons/Button1"));
        // The call can't be repeated straight away.
        Assert.False(IsReady(Board + "Party/ButtonPartyCall"));

        // Ayla hands the lead to Bo, who removes Cai.
        Open(EnMainMenu.Party, EnSubMenu.MyParty);
        Tap(Places + "1");
        Picture("party-menu");
        Tap(Menu + "ButtonChangeMaster");
        Agree();
        Assert.Equal(bo.HeroId, Me.Hero.Party!.Master!.Id);
        Assert.Equal("Bo", Read(Places + "0/ImageBackGround/ImageBottom/TextName"));
        // Only now can Bo do this, as the lead has just passed to him. Cai's client loses its
        // party, and his place disappears from Ayla's list.
        bo.Do(() => CsCommandEventManager.Instance.SendPartyMemberBanish(cai.HeroId));
        Settle(5);
        Assert.Null(cai.Hero.Party);
        Assert.False(Me.Shown(Places + "2"));

        Tap("PartyBottom/ButtonPartyExit");
        Agree();
        Assert.Null(Me.Hero.Party);
        Assert.True(Me.Shown("PartyBottom/ButtonPartyCreate"));
        Assert.Empty(Me.Errors.Concat(bo.Errors).Concat(cai.Errors));
    }

    [Theory]
    [InlineData(EnSubMenu.SurroundingHero, "SurroundingHero/TextNoHero")]
    [InlineData(EnSubMenu.SurroundingParty, "SurroundingParty/TextNoParty")]
    public void Nobody_is_near_only_once_the_server_has_said_so(EnSubMenu tab, string nobody)
    {
        // With this lag the answer is still on its way after 10 steps. An empty list that has
        // merely not been filled yet must not claim that nobody is near.
        Lag = 60;
        Me.Do(() => Hub.OnEventPopupOpen(EnMainMenu.Party, tab, null));
        Steps(10);
        Assert.False(Me.Shown(nobody));
        Lag = 1;
        Settle(9);
        Assert.True(Me.Shown(nobody));
    }

    [Fact]
    public void The_menu_of_a_member_closes_with_the_party()
    {
        var bo = Meet("Bo");
        // Bo invites, so he leads the party and his is the place at index 0 that is tapped below.
        bo.Do(() => CsCommandEventManager.Instance.Invite(Me.HeroId));
        Answer(Me, yes: true);
        Open(EnMainMenu.Party, EnSubMenu.MyParty);
        Tap(Places + "0");
        Assert.True(Me.Shown(Menu + "ButtonLookup"));
        bo.Do(() => CsCommandEventManager.Instance.SendPartyDisband());
        Until(() => Me.Shown("PartyBottom/ButtonPartyCreate"));
        // A new party fills the first place again. If the old selection had survived the
        // disbanding, the menu would come back with it.
        Tap("PartyBottom/ButtonPartyCreate");
        Until(() => Me.Shown(Places + "0"));
        Assert.False(Me.Shown("PartyManagement/ImageSelect"));
    }

    [Theory, InlineData("ButtonLookup"), InlineData("ButtonFriend")]
    public void The_menu_of_a_member_stays_open_until_the_server_is_asked_about_him(string button)
    {
        var bo = Meet("Bo");
        Me.Do(() => CsCommandEventManager.Instance.Invite(bo.HeroId));
        Answer(bo, yes: true);
        Open(EnMainMenu.Party, EnSubMenu.MyParty);
        Tap(Places + "1");
        // The two slow requests leave both managers waiting for an answer, and a waiting manager
        // drops further commands. The first tap therefore asks nothing, and the menu has to stay
        // open so that the player can try again. Once the answers are in, the second tap gets
        // through and closes it.
        Lag = 60;
        Me.Do(() =>
        {
            CsCommandEventManager.Instance.SendServerLevelRanking();
            CsFriendManager.Instance.SendFriendList();
        });
        TapQuickly(Menu + button);
        Lag = 1;
        Steps(8);
        Assert.True(Me.Shown(Menu + button));
        Tap(Menu + button);
        Assert.False(Me.Shown(Menu + button));
        Assert.Empty(Me.Errors);
    }

    [Fact]
    public void The_menu_of_a_member_closes_when_somebody_else_takes_his_place()
    {
        var (bo, cai) = (Meet("Bo"), Meet("Cai"));
        // The order matters: Bo joins first and takes place 1, Cai takes place 2.
        foreach (var other in (SceneClient[])[bo, cai])
        {
            Me.Do(() => CsCommandEventManager.Instance.Invite(other.HeroId));
            Answer(other, yes: true);
        }
        Open(EnMainMenu.Party, EnSubMenu.MyParty);
        Tap(Places + "2");
        Assert.True(Me.Shown(Menu + "ButtonBanish"));
        // Bo's exit moves Cai from place 2 to place 1. The menu was opened for place 2, so it must
        // close and not stay open for a place that has changed hands.
        bo.Do(() => CsCommandEventManager.Instance.SendPartyExit());
        Settle(3);
        Assert.Equal(("Cai", false), (Read(Places + "1/ImageBackGround/ImageBottom/TextName"), Me.Shown(Menu + "ButtonBanish")));
    }

    [Theory, InlineData(EnBattleMode.None), InlineData(EnBattleMode.Auto)]
    public void A_member_who_walks_on_or_fights_before_the_leaders_position_arrives_is_left_alone(EnBattleMode mode)
    {
        var bo = Meet("Bo");
        bo.Do(() => CsCommandEventManager.Instance.Invite(Me.HeroId));
        Answer(Me, yes: true);
        // Holds back Bo's position, so that Ayla can act before it arrives.
        Lag = 30;
        Me.Do(() => CsCommandEventManager.Instance.SendHeroPosition(bo.HeroId));
        Steps(5);
        Me.Do(() =>
        {
            var player = CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>();
            // None stands for walking 12 units away by touch, the other case for starting
            // automatic battle. The late position must neither start automatic play nor change the
            // battle mode.
            if (mode == EnBattleMode.None)
                player.MoveByTouch(player.Node.Position + new System.Numerics.Vector3(-12, 0, 0), .3f, false);
            else
                CsGameEventToIngame.Instance.OnEventAutoBattleStart(mode);
        });
        Settle(9);
        Assert.Equal(
            (false, mode),
            Me.Do(() => (CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().IsAutoPlaying, CsIngameData.Instance.AutoBattleMode))
        );
    }

    [Fact]
    public void Two_players_who_have_left_a_party_can_form_a_new_one()
    {
        var bo = Meet("Bo");
        Invite(Me, bo);
        Answer(bo, yes: true);
        Me.Do(() => CsCommandEventManager.Instance.SendPartyExit());
        Settle(3);
        // Ayla's exit doesn't dissolve the party. Bo remains in it alone, which is the starting
        // point for the next invitation.
        Assert.Single(bo.Hero.Party!.PartyMemberList);

        // Bo's old party, of which he is the only member left, doesn't prevent an invitation.
        Open(EnMainMenu.Party, EnSubMenu.SurroundingHero);
        Tap(Near + "/ButtonInvite");
        Answer(bo, yes: true);
        Settle(3);
        AreTogether();

        // If two players invite each other at the same time, neither has to answer.
        Me.Do(() => CsCommandEventManager.Instance.SendPartyDisband());
        Settle(3);
        Assert.Null(bo.Hero.Party);
        // An invitation sent while the manager still waits for an answer would be dropped.
        Until(() => !Me.Do(() => CsCommandEventManager.Instance.WaitResponse)); // the page asks again who is near
        // No time passes between the two commands, so neither client can have received the other's
        // invitation when it sends its own.
        Invite(Me, bo);
        Invite(bo, Me);
        Until(() => Me.Hero.Party?.PartyMemberList.Count == 2 && bo.Hero.Party?.PartyMemberList.Count == 2);
        AreTogether();

        void Invite(SceneClient who, SceneClient whom) => who.Do(() => CsCommandEventManager.Instance.Invite(whom.HeroId));

        // Having two members each isn't enough, as these could be different parties, so the
        // leaders are compared too. No question may be open and no invitation left over on either
        // side. Both heroes must have a party when this is called.
        void AreTogether()
        {
            Assert.Equal((2, 2), (Me.Hero.Party!.PartyMemberList.Count, bo.Hero.Party!.PartyMemberList.Count));
            Assert.Equal(Me.Hero.Party.Master!.Id, bo.Hero.Party.Master!.Id);
            Assert.Equal((false, false), (Me.Shown(Question), bo.Shown(Question)));
            Assert.Empty(
                Me.Hero.Party.PartyInvitationList.Concat(bo.Hero.Party.PartyInvitationList)
                    .Concat(Me.Hero.PartyInvitationList)
                    .Concat(bo.Hero.PartyInvitationList)
            );
        }
    }

    [Fact]
    public void The_newest_request_is_shown_and_returns_if_the_party_is_full()
    {
        var (bo, cai) = (Meet("Bo"), Meet("Cai"));
        Me.Do(() => CsCommandEventManager.Instance.SendPartyCreate());
        Settle(3);
        // Cai needs the id to apply, and takes it from Ayla's client.
        var party = Me.Hero.Party!.Id;
        cai.Do(() => CsCommandEventManager.Instance.SendPartyApply(party));
        Until(() => Me.Shown(Question));
        bo.Do(() => CsCommandEventManager.Instance.Invite(Me.HeroId));
        // Cai's application is already on the screen, and Bo's later invitation has to replace it.
        Until(() => Read(Question + "/TextMessage").StartsWith("Bo", StringComparison.Ordinal));

        // Cai joins Bo instead, which makes two members there. Lowering the maximum to 2 then
        // fills that party, so Ayla's acceptance is refused and the question must return. With the
        // maximum at 3 the same answer succeeds, and all three are together.
        bo.Do(() => CsCommandEventManager.Instance.Invite(cai.HeroId));
        Answer(cai, yes: true);
        Game.Run(() => Game.Data.Config.partyMemberMaxCount = 2);
        // Tap is used here because Answer would fail as soon as it found the question open again.
        Tap(Question + "/Buttons/Button1");
        Until(() => Me.Shown(Question));
        Game.Run(() => Game.Data.Config.partyMemberMaxCount = 3);
        Answer(Me, yes: true);
        Assert.Equal(3, Me.Hero.Party!.PartyMemberList.Count);
    }

    /// <summary>
    /// Three ways for an invitation to end are tried in turn with the same two players: the party
    /// is disbanded, time runs out, and Bo declines. Each has to be finished before the next
    /// invitation is sent.
    /// </summary>
    [Fact]
    public void Invitations_close_once_they_are_withdrawn_or_have_expired()
    {
        var bo = Meet("Bo");
        Me.Do(() => CsCommandEventManager.Instance.Invite(bo.HeroId));
        Until(() => bo.Shown(Question));
        Me.Do(() => CsCommandEventManager.Instance.SendPartyDisband());
        // The short limit of 3 tells a withdrawal from mere expiry, for which the next case allows
        // 35.
        Until(() => !bo.Shown(Question), 3);

        Me.Do(() => CsCommandEventManager.Instance.Invite(bo.HeroId));
        Until(() => bo.Shown(Question));
        Until(() => !bo.Shown(Question) && bo.Hero.PartyInvitationList.Count == 0, 35);

        Me.Do(() => CsCommandEventManager.Instance.Invite(bo.HeroId));
        Answer(bo, yes: false);
        // Declining must also remove the invitation from the inviter's list, not just close the
        // question.
        Assert.Empty(Me.Hero.Party!.PartyInvitationList);
    }
}
