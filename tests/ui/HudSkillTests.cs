/*
 * Drives the skill bar with taps, keys and game events, and checks nodes, hero data and the
 * requests the bar raises. The constructor stands in for the game world: its handlers note each
 * request in _asked and answer with _taken. Nothing confirms a request by itself, so a test plays
 * the confirmation before a cooldown can run. Until turns seconds into steps, ten to each, and a
 * test must step before it reads what a later frame updates.
 */
using ClientCommon;
using Mrvn;
using WebCommon;

namespace Tests.Views;

/// <summary>Skill buttons: taps, confirmations, cooldowns, chain steps and refusals.</summary>
public sealed class HudSkillTests : HudTest
{
    /// <summary>
    /// Ids in the order of the requests. Common skills are stored negated, so common skill 1 (-1)
    /// can't be taken for hero skill 1.
    /// </summary>
    readonly List<int> _asked = [];
    bool _taken = true;

    public HudSkillTests() => App.Do(() =>
    {
        ToIngame.EventUseSkill += skill => { _asked.Add(skill.JobSkill!.SkillId); return _taken; };
        ToIngame.EventUseCommonSkill += skill => { _asked.Add(-skill.SkillId); return _taken; };
    });

    static Node Slot(string name) => Panel("Canvas/PanelSkill/" + name);
    static CsHeroSkill Skill(int id) => Hero.GetHeroSkill(id)!;

    /// <summary>
    /// Plays the answer to a request. True starts the cooldown, even without a tap before it; false
    /// clears the click and leaves the cooldown at 0.
    /// </summary>
    void Confirm(bool went, int id) => App.Do(() => ToUI.OnEventConfirmUseSkill(went, id));

    [Fact]
    public void The_cooldown_starts_when_the_skill_is_confirmed()
    {
        var button = Slot("ButtonSkill2");
        Tap(button);
        Tap(button);
        Assert.Equal(("2", false), (List(_asked), Skill(2).IsClicked)); // the second tap cancels the first
        Tap(button);
        Confirm(true, 2);
        var seconds = Skill(2).JobSkill!.CoolTime;
        Assert.Equal((seconds.ToString("00"), 1f), (Read(button, "TextCoolTime"), button.Get<Image>("ImageCoolTime").Fill));
        Tap(button);
        Assert.Equal([2, 2], _asked);
        // Two steps beyond the cooldown, so the rounding in Until can't stop just short of its
        // end.
        Until(seconds + .2f);
        Assert.Equal(("", 0f, false), (Read(button, "TextCoolTime"), button.Get<Image>("ImageCoolTime").Fill, Skill(2).IsClicked));

        Tap(button);
        Confirm(false, 2);
        Assert.Equal((false, 0f), (Skill(2).IsClicked, Skill(2).RemainCoolTime));
        // From here the handler itself refuses, so the click must be cleared without any
        // confirmation.
        _taken = false;
        Tap(button);
        Assert.False(Skill(2).IsClicked);
    }

    [Fact]
    public void The_button_for_a_cart_covers_no_skill_and_names_its_key()
    {
        var cart = Slot("ButtonCartGetOn");
        App.Do(() => cart.Active = true);
        Steps(2);
        Picture("cart-near");
        var (middle, radius) = Circle(cart);
        // Circles overlap when their centres are closer than the sum of their radii: 60 apart with
        // radii 40 and 30 would fail. The "is var" pattern always matches and only names the two
        // parts.
        Assert.DoesNotContain(cart.Parent!.Children, other =>
            other.Active && other != cart && Circle(other) is var (at, size) && Vector2.Distance(at, middle) < radius + size
        );
        Assert.Equal([("C", 1f)], cart.FindAll<KeyCap>().Select(cap => (cap.Node.Get<Label>().Text, cap.Rect.Alpha)));

        static (Vector2 Middle, float Radius) Circle(Node button)
        {
            var (min, max) = button.Rect.Local;
            // Corners are compared in screen space, because local coordinates of different buttons
            // have different origins. Half the width serves as the radius; the height doesn't
            // count.
            var (low, high) = (button.Rect.ToScreen(min), button.Rect.ToScreen(max));
            return ((low + high) / 2, (high.X - low.X) / 2);
        }
    }

    [Fact]
    public void Every_skill_on_the_bar_has_a_tip_with_its_name_and_key()
    {
        App.Do(() =>
        {
            // The button of the rank skill is hidden until one is selected, and would be absent
            // from the list.
            Hero.SelectedRankActiveSkillId = 1;
            Hub.OnEventRankActiveSkillSelect();
        });
        Steps(2);
        // Tips come in the order of the slots in the tree, so moving a slot changes this text.
        // ToArray runs the lazy query inside App.Do; otherwise string.Join would read the nodes
        // outside it.
        Assert.Equal(
            "Broad swing Space, Falling gate 4, Mill wheel 1, Hold the line 2, Shoulder first 3, Deep breath 5, Daze 6, Second wind 7",
            string.Join(
                ", ",
                App.Do(() =>
                    Panel("Canvas/PanelSkill")
                        .Children.Where(slot => slot.Active && slot.Name.Contains("Skill"))
                        .Select(slot => slot.Get<Tip>())
                        .Select(tip => $"{tip.Text} {tip.Key}")
                        .ToArray()
                )
            )
        );
    }

    [Fact]
    public void After_a_reconnect_the_hero_can_use_the_skill_of_the_rank_he_has_now()
    {
        var (button, asked) = (Slot("ButtonRankActiveSkill"), 0);
        Assert.False(button.Active);
        App.Do(() =>
        {
            ToIngame.EventUseRankActiveSkill += skill => { asked = skill.SkillId; return true; };
            Hero.SelectedRankActiveSkillId = 2;
            // The login alone must show the button and set its skill, as the click follows without
            // a step in between.
            Hub.OnEventHeroLogin();
            button.Get<Button>().Click();
        });
        Assert.Equal((true, 2), (button.Active, asked));
    }

    /// <summary>The server keeps counting, but doesn't send the cooldowns at login.</summary>
    [Fact]
    public void Cooldowns_continue_after_a_reconnect()
    {
        Confirm(true, 2);
        App.Do(() => ToUI.OnEventConfirmUseCommonSkill(true, 1));
        Until(1);
        var (own, shared) = (Skill(2).RemainCoolTime, Data.GetJobCommonSkill(1)!.RemainCoolTime);
        App.Do(() =>
        {
            Skill(2).Reset(); // a login creates new records
            Hub.OnEventHeroLogin();
        });
        Steps(1);
        // One step takes .1 seconds, and .2 are allowed. A cooldown started afresh would be above
        // the range, a forgotten one (0) below it.
        Assert.InRange(Skill(2).RemainCoolTime, own - .2f, own);
        Assert.InRange(Data.GetJobCommonSkill(1)!.RemainCoolTime, shared - .2f, shared);
        Until(own + .2f);
        Assert.Equal((0f, ""), (Skill(2).RemainCoolTime, Read(Slot("ButtonSkill2"), "TextCoolTime")));
    }

    [Fact]
    public void A_chain_skill_advances_step_by_step_and_another_skill_ends_it()
    {
        // With 0, each accepted tap is a strike. The toggle test leaves this setting alone, and
        // there a tap starts a battle mode.
        Choose(EnPlayerPrefsKey.AutoNormalAttack, 0);
        var button = Slot("ButtonSkill0");
        var steps = new List<int>();
        for (var i = 0; i < 3; i++)
        {
            Tap(button);
            Tap(button); // ignored until the confirmation arrives
            Confirm(true, 1);
            // Read after the confirmation, which moves the index: 1, 2, then back to 0 after the
            // third strike.
            steps.Add(Skill(1).ChainSkillSelectedIndex);
            Until(.5f);
        }
        Assert.Equal(("1,1,1", "1,2,0"), (List(_asked), List(steps)));

        Tap(button);
        // Brings the chain to step 1 again, so that the 0 below shows a reset by skill 2.
        Confirm(true, 1);
        Confirm(true, 2);
        Steps(2);
        Assert.Equal(0, Skill(1).ChainSkillSelectedIndex);
    }

    [Fact]
    public void The_special_skill_is_locked_until_it_is_charged()
    {
        var button = Slot("ButtonSkill1");
        App.Do(() => Hero.Lak = Config.SpecialSkillMaxLak / 2);
        Assert.Equal(
            (.5f, 1f, false),
            (button.Get<Image>("ImageLak").Fill, button.Get<Image>("ImageCoolTime").Fill, button.Get<Button>().Interactable)
        );
        // The full charge arrives as a server event instead of being set on the hero, so this also
        // checks that the button follows the event.
        _peer.Tell(
            ServerEventName.SkillCastResult,
            Body.SerializeRaw(
                new SEBSkillCastResultEventBody
                {
                    heroId = Hero.HeroId,
                    isSucceeded = true,
                    lak = Config.SpecialSkillMaxLak,
                }
            )
        );
        Steps(1);
        Assert.True(button.Get<Button>().Interactable);
        Tap(button);
        Assert.Equal((Config.SpecialSkillId, false), (Assert.Single(_asked), button.Get<Button>().Interactable));
        Confirm(true, Config.SpecialSkillId);
        // With the charge gone, the end of the cooldown clears the text but leaves the cover full:
        // now the charge locks the button, not the time.
        App.Do(() => Hero.Lak = 0);
        Until(Skill(Config.SpecialSkillId).JobSkill!.CoolTime + .2f);
        Assert.Equal(("", 1f), (Read(button, "TextCoolTime"), button.Get<Image>("ImageCoolTime").Fill));
    }

    [Fact]
    public void The_main_quest_unlocks_skills()
    {
        App.Do(() =>
        {
            CsMainQuestManager.Instance.Init(new() { no = 1 });
            Hub.OnEventRetrieveGold(true, 1);
        });
        // Buttons are found by slot index but listed in the order of HeroSkillList, so both lists
        // compare item by item. The uncharged special skill counts as locked even if it is open.
        var open = Hero.HeroSkillList.ConvertAll(skill => Slot("ButtonSkill" + skill.JobSkill!.SlotIndex).Get<Button>().Interactable);
        Assert.Equal(Hero.HeroSkillList.ConvertAll(skill => skill.IsOpen && skill.JobSkill!.SkillId != Config.SpecialSkillId), open);
        Assert.Contains(false, open);
    }

    [Fact]
    public void The_normal_attack_button_toggles_semi_automatic_battle()
    {
        var modes = new List<EnBattleMode>();
        // The assignment stores the mode and also yields it for the list. The second tap needs the
        // stored mode to end the battle that the first one started.
        App.Do(() => ToIngame.EventAutoBattleStart += mode => modes.Add(CsIngameData.Instance.AutoBattleMode = mode));
        var (button, icon) = (Slot("ButtonSkill0"), Slot("ButtonSkill0/ImageIcon").Rect);
        Tap(button);
        Steps(2);
        Assert.InRange(icon.Scale, 1.01f, 1.06f);
        Until(.5f);
        Tap(button);
        Assert.Equal(("Manual,None", 1f), (List(modes), icon.Scale));
        Tap(button); // whoever hammers it wants to strike
        // The refusal clears the pending strike, so that the last tap can ask again.
        Confirm(false, 1);
        App.Do(() => CsIngameData.Instance.AutoBattleMode = EnBattleMode.Auto);
        Until(.5f);
        Tap(button);
        Assert.Equal(("Manual,None", 2), (List(modes), _asked.Count));
    }

    [Fact]
    public void A_click_on_an_enemy_does_not_take_the_fight_from_a_player_who_holds_the_attack_key()
    {
        var modes = new List<EnBattleMode>();
        App.Do(() => ToIngame.EventAutoBattleStart += modes.Add);
        App.Input.KeyDown(Key.Space);
        Steps(1);
        // Must come before the key is released, since only a held key keeps the fight with the
        // player.
        App.Do(ToUI.OnEventStrikeTarget);
        App.Input.KeyUp(Key.Space);
        Assert.Empty(modes);
    }

    [Fact]
    public void The_normal_attack_button_lights_up_while_pressed()
    {
        var (button, light) = (Slot("ButtonSkill0"), Slot("ButtonSkill0/PressEffect"));
        var at = App.Do(() => Engine.InputFeed.Middle(button));
        void Hold()
        {
            App.Input.Press(at.X, at.Y);
            Until(.3f);
            Assert.True(light.ActiveInTree);
        }
        Hold();
        Picture("hud-attack-held");
        App.Input.Release(at.X, at.Y);
        Steps(1);
        Assert.False(light.Active);

        Hold();
        App.Do(() => button.Active = false); // a cart arrives, and its button takes this place
        App.Input.Release(at.X, at.Y);
        Steps(1);
        App.Do(() => button.Active = true);
        // Checked only once the button is back: under a hidden parent ActiveInTree is false even
        // if the light is still on.
        Assert.False(light.ActiveInTree);
    }

    /// <summary>Nothing else would tell the player that he was heard while a skill cools down or has to wait for the last one.</summary>
    [Theory, InlineData(Key.Space, 0), InlineData(Key.Digit1, 2), InlineData(Key.Digit5, -1)]
    public void Each_press_of_a_key_is_seen_on_its_button(Key key, int slot)
    {
        var light = Slot(slot < 0 ? "ButtonCommonSkill1/PressEffect" : $"ButtonSkill{slot}/PressEffect");
        // Nine seconds outlast the test, whose three presses of two steps and final wait of three
        // take .9 seconds.
        App.Do(() => Array.ForEach([.. Data.MyHeroInfo!.HeroSkillList], skill => skill.RemainCoolTime = 9));
        for (var press = 0; press < 3; press++)
        {
            App.Input.KeyDown(key);
            // The key is up again before any step runs, so even the shortest press has to light
            // the button.
            App.Input.KeyUp(key);
            Steps(2);
            Assert.True(light.ActiveInTree);
        }
        Until(.3f);
        Assert.False(light.ActiveInTree);
    }

    [Fact]
    public void Common_skills_give_a_reason_when_refused()
    {
        var toasts = new List<string>();
        App.Do(() =>
        {
            Hub.EventToastMessage += (_, text) => toasts.Add(text);
            Data.JobCommonSkillList.Refill([
                new(new WPDJobCommonSkill { skillId = 1, coolTime = 12 }),
                new(new WPDJobCommonSkill { skillId = 2, coolTime = 3 }),
            ]);
            ToUI.OnEventSceneLoadComplete(false);
            CsDungeonManager.Instance.DungeonPlay = EnDungeonPlay.FieldOfHonor;
        });
        Until(2); // the screen fades in
        Tap(Slot("ButtonCommonSkill1"));
        // A node of this name under the popups blocks skill 2. Nothing removes it here, yet skill
        // 1 is accepted below.
        App.Do(() => new Node("MonsterTame", Panel("Canvas/Popup")));
        Tap(Slot("ButtonCommonSkill2"));
        Assert.Equal(("Not on the field of honour.,Deal with the dazed monster first.", 0), (List(toasts), _asked.Count));

        App.Do(() => CsDungeonManager.Instance.DungeonPlay = EnDungeonPlay.None);
        Tap(Slot("ButtonCommonSkill1"));
        Tap(Slot("ButtonCommonSkill1"));
        App.Do(() => ToUI.OnEventConfirmUseCommonSkill(true, 1));
        Assert.Equal((-1, "12"), (Assert.Single(_asked), Read(Slot("ButtonCommonSkill1"), "TextCoolTime")));
    }
}
