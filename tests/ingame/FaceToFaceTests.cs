/*
 * Begins conversations in many ways and checks that hero and NPC face each other throughout.
 * Arrive logs the hero in close to an NPC with his back turned, so a test cannot pass unless he
 * turns round. The test then starts the talk by a tap, a key or auto-play, and LookAtEachOther
 * checks angles, screen and the server's idea of the rotation. Agree ends a talk where another is
 * to follow. Arrive sets the client that all other helpers use, so it has to come first.
 */
using Mrvn;
using SampleWorld;
using Server;

namespace Tests.Ingame;

/// <summary>
/// During a conversation both people look at each other, however it began, and the server knows it. The speaker also stands beside the
/// text.
/// </summary>
public sealed class FaceToFaceTests : SceneTest
{
    const string Talk = "PanelDialog/Frame";
    const float Distance = 2;

    /// <summary>
    /// Without wild herds, no monster can disturb a conversation.
    /// </summary>
    protected override Game Open() => new(Setup with { Wild = new() { Herds = [] } });

    SceneClient _me = null!;

    /// <summary>The hero arrives next to an NPC, with the back to him.</summary>
    void Arrive(int npcId, int story, int progress = 0, bool accepted = true, Action<Hero>? equip = null)
    {
        var npc = Data.npcs.Single(npc => npc.npcId == npcId);
        // The NPC's rotation gives the direction in which he looks. At 90 degrees, sine is 1 and
        // cosine 0, so the hero is placed 2 further along x, in front of him. With the same
        // rotation as the NPC, he looks away.
        var (sin, cos) = MathF.SinCos(npc.yRotation * MathF.PI / 180);
        _me = Play("Ayla", equip: hero =>
        {
            // A quest that is not accepted yet is set up by completing the one before it: story 18
            // becomes 17, completed, and the test accepts 18 itself.
            var (sheet, quest) = (hero.Sheet, hero.State<MainQuests.Story>());
            (sheet.Level, sheet.ContinentId, sheet.RotationY) = (20, npc.continentId, npc.yRotation);
            sheet.Position = new(npc.xPosition + Distance * sin, npc.yPosition, npc.zPosition + Distance * cos);
            (quest.No, quest.Progress, quest.IsCompleted) = accepted ? (story, progress, false) : (story - 1, 0, true);
            // Runs last, so a test can replace what was set above, such as the level of 20.
            equip?.Invoke(hero);
        });
        Steps(5);
    }

    static CsMyPlayer Player => CsGameData.Instance.MyHeroTransform!.Get<CsMyPlayer>();
    static CsNpc Npc(int id) => (CsNpc)CsGameData.Instance.ListNpcObjectInfo.Single(npc => npc.GetInstanceId() == id);

    void Hit(Key key)
    {
        _me.App.Input.KeyDown(key);
        _me.App.Input.KeyUp(key);
    }

    void Tap(int npcId) =>
        _me.Do(() => CsTouchInfo.Instance.OnEventClickByTouch(Npc(npcId).Node.Position, Npc(npcId).Node, false));

    /// <summary>
    /// Degrees between where one looks and where the other is. Atan2 gets x before z because a
    /// rotation of 0 looks along z: somebody at (2, 0) is at 90 degrees.
    /// </summary>
    static float Off(Node one, Node other)
    {
        var way = other.Position - one.Position;
        return MathF.Abs(Pose.Between(one.Angles.Y, MathF.Atan2(way.X, way.Z) * 180 / MathF.PI));
    }

    /// <summary>For a while, not only at its beginning.</summary>
    void LookAtEachOther(int npcId, bool talks = true)
    {
        if (talks) Until(() => _me.Shown(Talk));
        Steps(5);
        // Every one of 40 steps is checked, so a turn that is undone later fails as well.
        for (var i = 0; i < 40; i++)
        {
            Steps(1);
            Assert.Equal(talks, _me.Shown(Talk));
            // Both angles are read in one call and thus belong to the same moment.
            var (hero, npc) = _me.Do(() => (Off(Player.Node, Npc(npcId).Node), Off(Npc(npcId).Node, Player.Node)));
            Assert.True(hero < 5 && npc < 5, $"the hero looks {hero:0} degrees past the NPC, who looks {npc:0} past the hero");
        }
        // In a talk, the speaker's figure is on the stage and the main display is not fully
        // visible. In a shop, it is the other way round.
        Assert.Equal((talks, !talks), _me.Do(() => (
            Scenes.FindNode("PanelDialog/Frame/3DNpc") is { } stage && stage.FindAll<Figure>().Any(),
            Scenes.GetNode("PanelHUD").Rect.Alpha == 1
        )));
        // Gives the last turn time to reach the server before its rotation is compared.
        Settle();
        var believed = Game.Run(() => Game.People.Hero(_me.HeroId)!.RotationY);
        Assert.InRange(MathF.Abs(Pose.Between(believed, _me.Do(() => Player.Node.Angles.Y))), 0, 5);
        Assert.Empty(_me.Errors);
    }

    void Agree()
    {
        Until(() => _me.Shown(Talk));
        // Presses the key until the dialog is gone, so the number of its pages does not matter.
        Until(() =>
        {
            Hit(Key.Space);
            return !_me.Shown(Talk);
        });
    }

    [Fact]
    public void After_a_tap()
    {
        Arrive(Ids.Npc.Bram, story: 1);
        Tap(Ids.Npc.Bram);
        LookAtEachOther(Ids.Npc.Bram);
    }

    [Fact]
    public void After_a_tap_in_the_middle_of_a_blow()
    {
        Arrive(Ids.Npc.Dara, story: 14, progress: 6);
        Hit(Key.Space);
        // The tap must fall into the blow, so the test waits until the animation has begun.
        Until(() => _me.Do(() => Player.SkillStatus.IsStatusAnim));
        Tap(Ids.Npc.Dara);
        LookAtEachOther(Ids.Npc.Dara);
    }

    [Fact]
    public void After_the_key()
    {
        Arrive(Ids.Npc.Bram, story: 1);
        Until(() => _me.Shown("PanelSkill/ButtonNpcInteraction"));
        Hit(Key.E);
        LookAtEachOther(Ids.Npc.Bram);
    }

    [Fact]
    public void In_a_shop()
    {
        Arrive(Ids.Npc.Quill, story: 1);
        Tap(Ids.Npc.Quill);
        Until(() => _me.Do(() => Scenes.FindNode("PopupNpcShop") != null));
        LookAtEachOther(Ids.Npc.Quill, talks: false);
    }

    /// <summary>The next quest is offered a moment later. By then, the hero may have turned away.</summary>
    [Fact]
    public void In_one_conversation_after_another()
    {
        Arrive(Ids.Npc.Dara, story: 14, progress: 6);
        Tap(Ids.Npc.Dara);
        LookAtEachOther(Ids.Npc.Dara);
        Agree();
        // Turned by half a circle, the hero has to turn round again for the second talk instead of
        // just keeping his direction.
        _me.Do(() => Player.ChangeEulerAngles(Player.Node.Angles.Y + 180));
        LookAtEachOther(Ids.Npc.Dara);
    }

    [Fact]
    public void On_a_mount()
    {
        Arrive(Ids.Npc.Bram, story: 1, equip: hero => Game.The<Mounts>().Give(hero, Ids.Mount.Stag));
        _me.Do(() => CsCommandEventManager.Instance.SendMountEquip(Ids.Mount.Stag));
        // The server must have confirmed the mount before the hero can get on it.
        Until(() => _me.Hero.EquippedMountId == Ids.Mount.Stag);
        _me.Do(() => CsCommandEventManager.Instance.SendMountGetOn());
        Until(() => _me.Do(() => Player.IsTransformationStateMount()));
        Tap(Ids.Npc.Bram);
        LookAtEachOther(Ids.Npc.Bram);
    }

    [Fact]
    public void As_a_tall_monster()
    {
        Arrive(Ids.Npc.Greta, story: 38, accepted: false, equip: hero => hero.Sheet.Level = 30);
        _me.Do(() => CsMainQuestManager.Instance.SendMainQuestAccept());
        // The state alone is not enough: the monster's figure has to be there, too.
        Until(() => _me.Do(() => Player.IsTransformationStateMonster() && Player.Form != null));
        Steps(60);
        Tap(Ids.Npc.Greta);
        LookAtEachOther(Ids.Npc.Greta);
    }

    [Fact]
    public void On_a_cart()
    {
        Arrive(Ids.Npc.Marn, story: 18, accepted: false);
        _me.Do(() => CsMainQuestManager.Instance.SendMainQuestAccept());
        // Accepting the quest is what puts the hero on the cart, so it must have taken effect
        // before the tap.
        Until(() => _me.Do(() => Player.IsTransformationStateCart()));
        Tap(Ids.Npc.Marn);
        LookAtEachOther(Ids.Npc.Marn);
    }

    /// <summary>The button for the next talk must be there, too.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void After_riding_up(bool onCart)
    {
        Arrive(Ids.Npc.Marn, story: 18, accepted: false, equip: hero => Game.The<Mounts>().Give(hero, Ids.Mount.Stag));
        _me.Do(() => CsCommandEventManager.Instance.SendMountEquip(Ids.Mount.Stag));
        Until(() => _me.Hero.EquippedMountId == Ids.Mount.Stag);
        if (onCart)
            _me.Do(() => CsMainQuestManager.Instance.SendMainQuestAccept());
        else
            _me.Do(() => CsCommandEventManager.Instance.SendMountGetOn());
        Until(() => _me.Do(() => Player.IsTransformationStateCart() || Player.IsTransformationStateMount()));
        var marn = _me.Do(() => Npc(Ids.Npc.Marn).Node.Position);
        // The target lies 10 from Marn, on the line from him through the hero, so from 2 away the
        // hero rides 8 further out. The wait accepts more than 8, as he may stop a little early.
        _me.Walk(marn + Vector3.Normalize(_me.Position - marn) * 10);
        Until(() => Vector3.Distance(_me.Position, marn) > 8 && _me.Do(() => Player.IsStateIdle));
        // On the cart he comes back by a tap, on the mount by an automatic move to the NPC.
        if (onCart)
            Tap(Ids.Npc.Marn);
        else
            _me.Do(() => CsGameEventToIngame.Instance.OnEventNpcAutoMove(_me.Hero.Nation!.NationId, Npc(Ids.Npc.Marn).NpcInfo!));
        LookAtEachOther(Ids.Npc.Marn);
        Assert.IsType<CsOfferNpcDialog>(_me.Do(() => CsOffers.Instance.Offer));
    }

    /// <summary>The same person has the next quest. With a new level, automatic play hears of it even before the film.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void After_a_film(bool levelsUp)
    {
        // With a single point missing to level 21, any experience from the quest raises the level.
        Arrive(Ids.Npc.Ysolde, story: 10, progress: 1, equip: hero => hero.Sheet.Exp = levelsUp ? Numbers.NextLevelExp(20) - 1 : 0);
        var told = new List<string>();
        _me.Do(() => CsGameEventUIToUI.Instance.EventToastMessage += (_, text) => told.Add(text));
        _me.Do(() => CsMainQuestManager.Instance.StartAutoPlay());
        Agree();
        // The film has to begin before its end can be waited for.
        Until(() => _me.Do(() => CsIngameData.Instance.Directing));
        Until(() => _me.Do(() => !CsIngameData.Instance.Directing), seconds: 60);
        LookAtEachOther(Ids.Npc.Ysolde);
        Assert.Equal(0, _me.Do(() => Scenes.GetNode("MainUI/Canvas").Get<Canvas>().Rect.Alpha));
        Assert.DoesNotContain(_me.Do(() => CsConfiguration.Instance.GetString("A12_TXT_WAITS")), told); // there is nothing to close
    }

    [Fact]
    public void In_a_dungeon()
    {
        Arrive(Ids.Npc.Bram, story: 1, equip: hero => hero.Sheet.Level = 30);
        _me.Do(() => CsDungeonKind.Of(EnDungeon.UndergroundMaze)!.Enter(1));
        Until(() => _me.Stands && _me.Do(() => CsUIData.Instance.DungeonInNow) == EnDungeon.UndergroundMaze, 60);
        // The dungeon must have exactly one NPC, whose id is taken from the client as it is not
        // known beforehand.
        var guide = _me.Do(() => (int)CsGameData.Instance.ListNpcObjectInfo.Single().GetInstanceId());
        Tap(guide);
        LookAtEachOther(guide);
    }

    [Fact]
    public void When_someone_speaks_to_a_hero_who_sets_off_automatically()
    {
        Arrive(Ids.Npc.Linnet, story: 5);
        float Away() => _me.Do(() => Vector3.Distance(Player.Node.Position, Npc(Ids.Npc.Linnet).Node.Position));
        _me.Do(() => CsMainQuestManager.Instance.StartAutoPlay());
        // More than 3 away, against 2 at the start, proves that the hero is on his way when he is
        // spoken to.
        Until(() => Away() > Distance + 1);
        _me.Do(() => CsQuestKinds.Instance.Get(EnQuestType.SubQuest).Talk(Ids.Npc.Linnet));
        LookAtEachOther(Ids.Npc.Linnet);
        Agree();
        // Beyond 10, he must have set off again: the talk interrupts auto-play but does not end
        // it.
        Until(() => Away() > 10);
    }
}
