/*
 * Plays two heroes on one game server and checks what the client of one shows about the other.
 * Each test places both with PlayAt, acts through one client, then polls the other with Until
 * until the effect arrives over the network. Begin is the common way to start work at a place. The
 * tests end by checking that neither client has collected errors.
 */
using Mrvn;
using SampleWorld;
using Server;
using static Mrvn.CsHero;

namespace Tests.Ingame;

/// <summary>A hero at work in another nation, seen by a friend and by the heroes of that nation.</summary>
public sealed class WatchedTests : SceneTest
{
    /// <summary>
    /// PlayAt gives heroes nation 1 unless told otherwise, so by default they are foreigners on a
    /// continent held by this nation.
    /// </summary>
    const int Abroad = 2;

    protected override Game Open() => new(Setup with { Wild = new() { Herds = [] } });

    /// <summary>All errands are under way. Only one of them leads to the place where the hero is.</summary>
    protected override void Prepare(Hero hero)
    {
        (hero.Sheet.Level, hero.Sheet.ContinentNationId) = (30, Abroad);
        var (letter, dare) = (hero.State<SecretLetter.Letter>(), hero.State<TrueHero.Dare>());
        hero.State<MysteryBox.Box>().IsOn = hero.State<DimensionRaid.Raid>().IsOn = letter.IsOn = true;
        // The letter must name the nation where the hero stands, just as ContinentNationId does
        // above.
        letter.Nation = Abroad;
        (dare.Id, dare.On, dare.Vip, dare.Step) = (Guid.NewGuid(), Clock.GetUtcNow().Date, Data.vipLevels[^1].vipLevel, 1);
    }

    /// <summary>
    /// The sheet is filled in the equip callback, so the hero enters the game at the given place
    /// and needn't walk there.
    /// </summary>
    SceneClient PlayAt(string name, int continentId, float x, float y, float z, int nationId = 1) =>
        Play(name, equip: hero =>
            (hero.Sheet.NationId, hero.Sheet.ContinentId, hero.Sheet.Position) = (nationId, continentId, new(x, y, z))
        );

    void Begin(SceneClient client)
    {
        // Both conditions matter: a hero who has just walked back may already be offered the
        // button while he is still moving.
        Until(() =>
            client.Shown("PanelSkill/ButtonNpcInteraction")
            && client.Do(() => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>().IsStateIdle)
        );
        client.App.Input.KeyDown(Key.E);
        client.App.Input.KeyUp(Key.E);
    }

    [Theory]
    [InlineData(Ids.Npc.Boxes, "ImageMysteryBox")]
    [InlineData(Ids.Npc.Postman, "ImageSecretLetter")]
    [InlineData(Ids.Npc.FirstFire, null)]
    [InlineData(0, null)]
    public void A_friend_sees_the_hero_begin_give_up_and_finish(int npcId, string? find)
    {
        Burst = 1; // on a bad line, the work may be over before the server hears that he gives up
        // The row with npcId 0 has no NPC and uses a fixed point on the continent of the first
        // quest step. For the others, Single throws if the id is missing or occurs twice.
        var (continentId, x, y, z) = npcId == 0
            ? (Data.trueHeroQuestSteps[0].targetContinentId, 0, 1, -9)
            : Data.npcs.Where(npc => npc.npcId == npcId).Select(npc => (npc.continentId, npc.xPosition, npc.yPosition, npc.zPosition)).Single();
        var (ayla, bo) = (PlayAt("Ayla", continentId, x + 1, y, z + 1), PlayAt("Bo", continentId, x, y, z + 4));
        // Null as long as Bo's client has no figure of Ayla, so the waits below simply go on.
        EnState? Seen() => bo.Sees(ayla)?.State;
        var place = ayla.Position;
        Begin(ayla);
        Until(() => Seen() == EnState.Interaction);
        // Three units are enough to break off the work. Bo must see the idle state without any
        // finish.
        ayla.Walk(place + new Vector3(3, 0, 0));
        Until(() => Seen() == EnState.Idle);
        ayla.Walk(place);
        Steps(10); // nobody presses again at once
        Begin(ayla);
        Until(() => Seen() == EnState.Interaction);
        // Until returns how long it waited. This second run is not interrupted, so its length
        // shows that the work was finished and not given up early.
        Assert.InRange(Until(() => Seen() == EnState.Idle), 2.5f, 4.5f);
        // Rows without an image name check only the states.
        if (find != null)
            Assert.True(bo.Do(() => Scenes.GetNode($"PanelHUD/Hero/{ayla.HeroId}/Quest/{find}").Active));
        Assert.Empty(ayla.Errors.Concat(bo.Errors));
    }

    [Fact]
    public void A_new_office_is_seen_at_once_and_so_is_its_loss()
    {
        const int chancellor = 2;
        var (ayla, bo) = (PlayAt("Ayla", Ids.Continent.Cinder, 0, 1, 0), PlayAt("Bo", Ids.Continent.Cinder, 3, 1, 0));
        // Set on the server's own hero, because the donations below are paid from it.
        Game.Run(() => Game.People.Hero(ayla.HeroId)!.Sheet.OwnDia = 200);
        for (var i = 0; i < 5; i++)
        {
            ayla.Do(() => CsCommandEventManager.Instance.SendNationDonate(3));
            Settle(9);
        }
        Until(() => IsShown(bo, ayla)); // the most generous hero rules the nation
        // Ayla may appoint only once she rules, which is why the wait above comes first.
        ayla.Do(() => CsCommandEventManager.Instance.SendNationNoblesseAppoint(chancellor, bo.HeroId));
        Until(() => IsShown(ayla, bo));
        ayla.Do(() => CsCommandEventManager.Instance.SendNationNoblesseDismiss(chancellor));
        Until(() => !IsShown(ayla, bo));
        Assert.Empty(ayla.Errors.Concat(bo.Errors));

        static bool IsShown(SceneClient who, SceneClient whom) => who.Shown($"PanelHUD/Hero/{whom.HeroId}/WorldClass");
    }

    [Fact]
    public void A_shout_leads_the_heroes_of_the_land_to_the_one_who_shouts()
    {
        var town = Data.trueHeroQuestSteps[0].targetContinentId;
        // Bo belongs to the nation that holds the town and starts about 49 units from Ayla, so
        // only a real walk can bring him within 4 units at the end.
        var (ayla, native) = (PlayAt("Ayla", town, 0, 1, -9), PlayAt("Bo", town, -6, 1, 40, Abroad));
        const string chat = "PopupChat/ImageBackGround/ScrollViewChat/Viewport/Content";
        native.Tap("PopupMiniChat");
        Until(() => native.Shown(chat));
        Begin(ayla);
        // Null while the chat is empty. The line is looked up anew at each call, on the native's
        // client.
        Node? Line() => native.Do(() => Scenes.GetNode(chat).Children.FirstOrDefault());
        Until(() => Line() != null);
        Assert.Contains("Ayla from Aldermark is shouting in our town", native.Do(() => Line()!.FindAll<Label>()[0].Text));
        native.Do(() => native.App.Input.Tap(Line()!.Get("TextArea")));
        Until(() => Vector3.Distance(native.Position, ayla.Position) < 4, 30);
        Assert.Empty(ayla.Errors.Concat(native.Errors));
    }
}
