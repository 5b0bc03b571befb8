/*
 * Plays the server against the real client command manager and checks what the client shows, sends
 * and changes in response. The constructor loads a sample world, hands over a hero and connects
 * the session to a scripted peer; xUnit does this anew for each case. Tests then issue commands,
 * let the peer answer or send events through Answer and Tell, and read the commands that reached
 * the peer with Sent. Messages to the player are gathered in one list, with a prefix that tells
 * which channel they came from.
 */
using System.Reflection;
using ClientCommon;
using ClientCommon.Wire;
using Mrvn;
using Mrvn.Net;
using Mrvn.Tests;
using SampleWorld;
using Tests.Heroes;

namespace Tests.Events;

/// <summary>Communication with a server whose messages are scripted by the test.</summary>
public class CommandTests : ClientTest
{
    readonly ScriptedPeer _peer;
    /// <summary>
    /// Each entry starts with its channel ("alert", the toast's type, or "dungeon alert"), so an
    /// expected string checks both the text and the way it was shown.
    /// </summary>
    readonly List<string> _shown = [];

    public CommandTests() : base(new() { Log = _ => { } })
    {
        _peer = new();
        CsGameDataLoader.ParseGameMetaData(World.Build());
        CsHeroHandOver.Run(Veteran.Login(), bEvent: false);
        Commands.Initialize();
        Connect();
        Events.EventAlert += text => _shown.Add("alert " + text);
        Events.EventToastMessage += (type, text) => _shown.Add($"{type} toast {text}");
        CsErrorMessageManager.Instance.EventAlert += text => _shown.Add("dungeon alert " + text);
    }

    static CsCommandEventManager Commands => CsCommandEventManager.Instance;
    static CsGameEventUIToUI Events => CsGameEventUIToUI.Instance;
    static CsMyHeroInfo Hero => CsGameData.Instance.MyHeroInfo!;

    /// <summary>
    /// Taking the peer's messages at the end discards whatever the handshake has produced, so a
    /// later Sent lists only what came after. It can be called again after a disconnect, with the
    /// same peer.
    /// </summary>
    void Connect()
    {
        CsMrvnSession.Instance.Init("127.0.0.1:5000", "ProxyServer", 8192, 400);
        _peer.Greet();
        CsMrvnSession.Instance.Service();
        _peer.Take();
    }

    /// <summary>
    /// Without a body the response carries no bytes at all. With code 0 this is a success that
    /// can't be read, which the client reports as -1. Servicing the session here lets tests assert
    /// right after the call.
    /// </summary>
    void Answer(ClientCommandName name, int code, Body? body = null)
    {
        _peer.Answer(name, code, body?.Serialize() ?? []);
        CsMrvnSession.Instance.Service();
    }

    void Tell(ServerEventName name, Body body)
    {
        _peer.Tell(name, body.Serialize());
        CsMrvnSession.Instance.Service();
    }

    /// <summary>
    /// Empties the peer's inbox, so each call lists only the commands since the last one, in the
    /// order of their arrival. An assertion that nothing was sent therefore covers just the stretch
    /// since the previous call or Connect.
    /// </summary>
    ClientCommandName[] Sent() =>
        [
            .. _peer
                .Take()
                .OfType<C2S_MrvnCommand>()
                .Where(command => command.operationCode == 0)
                .Select(command => (ClientCommandName)command.commandName),
        ];

    /// <summary>
    /// Codes with a text of their own expect its key; those without one fall back to the general
    /// text with the code filled in, so 103 for SimpleShopBuy gives "failed 103". Null means that
    /// the player is told nothing.
    /// </summary>
    [Theory]
    [InlineData(ClientCommandName.SimpleShopBuy, 102, "alert A02_ERROR_00802")]
    [InlineData(ClientCommandName.MainGearRefine, 103, "alert A02_ERROR_001903")]
    [InlineData(ClientCommandName.ExpPotionUse, 102, "alert A02_ERROR_01602")]
    [InlineData(ClientCommandName.SimpleShopBuy, 103, "alert failed 103")]
    [InlineData(ClientCommandName.SimpleShopBuy, 0, "alert failed -1")]
    [InlineData(ClientCommandName.MailDeleteAll, 101, "Error toast A03_TXT_02003")]
    [InlineData(ClientCommandName.DistortionScrollUse, 103, "alert A56_ERROR_00103")] // also in a fight
    [InlineData(ClientCommandName.PartyApply, 102, "alert A36_ERROR_00602")]
    [InlineData(ClientCommandName.PartyApply, 105, "Normal toast A36_TXT_04006")]
    [InlineData(ClientCommandName.ImmediateRevive, 102, "alert RESURRE_ERROR_00102")]
    [InlineData(ClientCommandName.ContinentSaftyRevive, 101, "alert failed 101")]
    [InlineData(ClientCommandName.FearAltarHalidomCollectionRewardReceive, 102, "dungeon alert A116_ERROR_00802")]
    [InlineData(ClientCommandName.ContinentExitForArtifactRoomEnter, 107, "dungeon alert failed 107")]
    [InlineData(ClientCommandName.InfiniteWarBuffBoxAcquire, 102, "dungeon alert A112_ERROR_00702")] // a rival has taken the box
    [InlineData(ClientCommandName.MountGearPickBoxMakeTotally, 106, "alert failed 106")]
    [InlineData(ClientCommandName.WisdomTempleExit, 101, null)]
    [InlineData(ClientCommandName.TaskConsignmentComplete, 102, null)]
    [InlineData(ClientCommandName.PortalEnter, 102, null)]
    public void A_refusal_or_unreadable_response_only_shows_a_message(ClientCommandName command, int code, string? shown)
    {
        // Gives the fallback text a known form, so that the code in it can be checked.
        CsConfiguration.Instance.Dic["PUBLIC_ERROR_00101"] = "failed {0}";
        var before = (Hero.Gold, Hero.Hp, Hero.InventorySlotList.Count, Hero.MailList.Count, Hero.InitEntranceLocationParam);
        Answer(command, code);
        // SingleOrDefault throws if there are several messages, so this also proves that a refusal
        // isn't reported twice.
        Assert.Equal(shown, _shown.SingleOrDefault());
        Assert.Equal(before, (Hero.Gold, Hero.Hp, Hero.InventorySlotList.Count, Hero.MailList.Count, Hero.InitEntranceLocationParam));
    }

    /// <summary>
    /// The same refusal is shown or swallowed depending only on DungeonPlay: a hero who is already
    /// outside has no use for it.
    /// </summary>
    [Theory]
    [InlineData(EnDungeonPlay.Gold, "dungeon alert A39_ERROR_00301")]
    [InlineData(EnDungeonPlay.None, null)]
    public void A_refused_exit_is_only_told_to_heroes_who_are_still_inside(EnDungeonPlay run, string? shown)
    {
        CsDungeonManager.Instance.DungeonPlay = run;
        Answer(ClientCommandName.GoldDungeonExit, 101);
        Assert.Equal(shown, _shown.SingleOrDefault());
    }

    /// <summary>
    /// Unlike a mere message, this refusal also has to reset DungeonPlay to None, although the
    /// server has answered with an error.
    /// </summary>
    [Fact]
    public void A_hero_refused_an_exit_goes_home_anyway_and_the_player_is_told_why()
    {
        CsDungeonManager.Instance.DungeonPlay = EnDungeonPlay.AnkouTomb;
        Answer(ClientCommandName.AnkouTombExit, 101);
        Assert.Equal(
            ("dungeon alert A162_ERROR_00401", EnDungeonPlay.None),
            (_shown.SingleOrDefault(), CsDungeonManager.Instance.DungeonPlay)
        );
    }

    [Fact]
    public void Commands_are_sent_one_at_a_time_and_important_ones_are_queued()
    {
        // The first command goes out and blocks the others until its response. The mount command
        // is dropped, as it never turns up below, while the transmission and the chat message wait
        // in line.
        Commands.SendSkillLevelUp(1);
        Commands.SendMountGetOn();
        Commands.SendNationCallTransmission(7);
        Commands.SendChattingMessageSend((int)EnChattingType.World, ["Hello"], null, default);
        // Arrives during the wait. At the end no wing may be equipped and no further command may
        // have been sent because of it.
        Tell(ServerEventName.WingAcquisition, new SEBWingAcquisitionEventBody { wing = new() { wingId = 1, memoryPieceSlots = [] } });
        Assert.Equal([ClientCommandName.SkillLevelUp], Sent());

        // A refusal must release the next command just as a success does, or the queue would stall
        // here.
        Answer(ClientCommandName.SkillLevelUp, 101);
        Assert.Equal([ClientCommandName.NationCallTransmission], Sent());
        Answer(ClientCommandName.NationCallTransmission, 104);
        Assert.Equal([ClientCommandName.ChattingMessageSend], Sent());
        Answer(ClientCommandName.ChattingMessageSend, 0, new ChattingMessageSendResponseBody());
        Assert.Equal((0, false), (Hero.EquippedWingId, Commands.WaitResponse));
        Assert.Empty(Sent());
    }

    /// <summary>
    /// The first cancellation arrives unasked while SkillLevelUp is pending, so it must end the
    /// mist but leave WaitResponse set. The second was requested by the client, so the same
    /// response must also clear it.
    /// </summary>
    [Fact]
    public void A_hero_who_leaves_the_mist_to_strike_does_not_end_the_wait_for_another_response()
    {
        Hero.RemainingDistortionTime = 60;
        Commands.SendSkillLevelUp(1);
        Answer(ClientCommandName.DistortionCancel, 0, new DistortionCancelResponseBody());
        Assert.Equal((Time.Real, true), (Hero.RemainingDistortionTime, Commands.WaitResponse));
        Answer(ClientCommandName.SkillLevelUp, 101);

        Hero.RemainingDistortionTime = 60;
        Commands.SendDistortionCancel();
        Assert.True(Commands.WaitResponse);
        Answer(ClientCommandName.DistortionCancel, 0, new DistortionCancelResponseBody());
        Assert.Equal((Time.Real, false), (Hero.RemainingDistortionTime, Commands.WaitResponse));
    }

    [Fact]
    public void A_new_wing_counts_towards_the_battle_power_immediately()
    {
        var before = Hero.BattlePower;
        // A wing that the hero already has could leave the battle power as it is, so one is chosen
        // that he lacks and that raises attack. Its empty slots leave the wing itself as the only
        // gain.
        var strong = CsGameData.Instance.WingList.First(wing =>
            wing.Attr.AttrId == Ids.Attr.Attack && Hero.GetHeroWing(wing.WingId) == null
        );
        Tell(
            ServerEventName.WingAcquisition,
            new SEBWingAcquisitionEventBody { wing = new() { wingId = strong.WingId, memoryPieceSlots = [] } }
        );
        Assert.True(Hero.BattlePower > before);
    }

    [Fact]
    public void An_invitation_is_accepted_automatically_or_shown()
    {
        var arrived = 0;
        Events.EventPartyInvitationArrived += _ => arrived++;
        void Invite(long no) =>
            Tell(ServerEventName.PartyInvitationArrived, new SEBPartyInvitationArrivedEventBody { invitation = new() { no = no } });

        Invite(1);
        Assert.Equal(1, arrived);
        Settings.Set(CsConfiguration.Instance.PlayerPrefsKeyInvitationAutoAccept, 1);
        Invite(2);
        Assert.Equal([ClientCommandName.PartyInvitationAccept], Sent());
        // The acceptance of the second invitation is still unanswered, so the third is shown in
        // spite of the setting. The count of 2 stands for the first and the third.
        Invite(3);
        Assert.Equal(2, arrived);
        Assert.Empty(Sent());
    }

    [Fact]
    public void A_refused_login_returns_to_the_intro_and_a_lost_one_has_no_late_effects()
    {
        CsConfiguration.Instance.GameServerSelected = new(1, 1, "", 1, "", "", 1, 0, 0, false, false, false, false, null);
        CsConfiguration.Instance.User = new(0, "token", 0, 0);
        var refused = new List<string>();
        Events.EventLoginRefused += refused.Add;

        // A login doesn't wait for the pending command: both are sent at once.
        Commands.SendSkillLevelUp(1);
        Commands.SendLogin();
        Assert.Equal([ClientCommandName.SkillLevelUp, ClientCommandName.Login], Sent());
        Answer(ClientCommandName.Login, 105);
        Assert.Equal(["A01_ERROR_00705"], refused);

        // From here until the login, other commands are held back, even a revival.
        Commands.PrepareLogin();
        Commands.SendImmediateRevive(); // the player is still asked how to revive
        Assert.Empty(Sent());
        Commands.SendLogin();
        CsMrvnSession.Instance.Disconnect();
        Connect();
        // Answers a login that was given up with the old connection. Connect has emptied the
        // inbox, so the last assertion sees only what this late success might set off.
        Answer(ClientCommandName.Login, 0, new LoginResponseBody());
        Assert.Empty(Sent());
    }

    /// <summary>No message from the server may break the client, not even unknown IDs or missing lists.</summary>
    [Fact]
    public void Every_response_and_every_server_event_is_handled_without_an_exception()
    {
        // Texts and lists may always be missing; among records, only the content of a slot.
        static bool MayBeAbsent(Type type) => !type.IsSubclassOf(typeof(PDPacketData)) || type == typeof(PDInventoryObject);
        // The fixed seed makes a failure repeatable.
        var (random, faults) = (new Random(5), new List<string>());
        // Faults are recognised by the word "Exception" in the log, and cut to four lines so that
        // equal ones can be merged below.
        App.Logged += line => { if (line.Text.Contains("Exception")) faults.Add(string.Join(" ", line.Text.Split('\n').Take(4))); };
        // Handlers are found by reflection among the non-public instance methods whose names start
        // with "OnEvent", so a public or differently named one is silently left out. Each gets 20
        // random bodies; those ending in "Login" get none.
        foreach (var handler in typeof(CsCommandEventManager).GetMethods(BindingFlags.NonPublic | BindingFlags.Instance))
            for (var round = 0; round < 20 && handler.Name.StartsWith("OnEvent") && !handler.Name.EndsWith("Login"); round++)
            {
                // The cut removes ten characters whatever they are, so prefixes of events must be
                // as long as "OnEventRes". The rest must name a member of the enum, or parsing
                // throws and the test fails. The body's type is that of the last parameter.
                var (name, body) = (
                    handler.Name["OnEventRes".Length..],
                    (Body)Mrvn.Tests.Samples.Random(handler.GetParameters()[^1].ParameterType, random, mayBeAbsent: MayBeAbsent)
                );
                if (handler.Name.StartsWith("OnEventRes"))
                    Answer(Enum.Parse<ClientCommandName>(name), 0, body);
                else
                    Tell(Enum.Parse<ServerEventName>(name), body);
            }
        // Comparing with an empty text, rather than counting, puts the faults themselves into the
        // failure message.
        Assert.Equal("", string.Join("\n", faults.Distinct()));
    }
}
