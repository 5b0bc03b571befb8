/*
 * Translates the name of a press into real input and into a check of its effect. Press first notes
 * the present state, then sends keys, taps or clicks through Hit, Button and Click, and returns a
 * function that the caller has to poll, as the effect may need several frames. The check compares
 * the client's state with what was noted, or looks into Used, where confirmed skills are recorded.
 * Clicks on things in the world turn the view first, so that the target is on the screen.
 */
using Mrvn;
using SampleWorld;
using static Mrvn.CsHero;

namespace Tests.Ingame;

// What the player presses.
public abstract partial class Meadow
{
    /// <summary>The server still has to confirm the blow during which the player presses something.</summary>
    protected bool IsBlowDue { get; set; }

    /// <summary>Presses something, and returns how to find out whether that has had its effect.</summary>
    protected Func<bool> Press(string what)
    {
        // Noted before the press, because several effects are only visible as a difference: the
        // mount key, for one, both mounts and dismounts.
        var (form, mode, zoom, opened) =
            Ask(() => (Player.TransformationState, CsMyPlayer.FightMode, CsIngameData.Instance.InGameCamera!.Zoom, EscapeKey.Opened));
        var (potions, hasPage) = (Me.Hero.GetItemCount(Ids.Item.SmallPotion), Ask(() => EscapeKey.HasWork || CsPanelModal.IsAsking));
        switch (what)
        {
            case "ground": Click(s_ground); return () => IsAt(s_ground);
            case "person": Click(s_neighbour + Vector3.UnitY, PastMark); return Speaks;
            case "monster": Click(s_slime + .4f * Vector3.UnitY); return IsMarked;
            case "herb": Click(s_herb + .3f * Vector3.UnitY); return Works;
            case "button to use": Button("PanelSkill/ButtonNpcInteraction"); return Works;
            case "key to use": Hit(Key.E); return Works;
            case "button to attack": Button("PanelSkill/ButtonSkill0"); return Strikes;
            case "key to attack": Hit(Key.Space); return Strikes;
            // The skill's number is one above the key's: Digit1 gives 2 and Digit4 gives 5. Number
            // 1 is the plain blow, which Strikes counts.
            case "skill": Hit(Key.Digit1); return () => Used.Contains("2");
            case "great skill": Hit(Key.Digit4); return () => Used.Contains("5");
            // The text has to match what Listen writes. A refused skill is recorded with False and
            // therefore doesn't count.
            case "mending skill": Hit(Key.Digit5); return () => Used.Contains("common 1 True");
            case "dazing skill": Hit(Key.Digit6); return () => Used.Contains("common 2 True");
            case "rank skill": Hit(Key.Digit7); return () => Used.Contains("rank True");
            case "mount": Hit(Key.R); return () => Ask(() => Player.TransformationState) != form;
            case "potion": Hit(Key.Q); return () => Me.Hero.GetItemCount(Ids.Item.SmallPotion) < potions;
            case "scroll":
                foreach (var path in new[] { "ButtonList/ButtonQuickMenu", "MenuList/Toggle2", "Viewport/Content/ItemSlot0" })
                {
                    Button(path);
                    // Each tap opens the page that holds the next button, which needs a moment to
                    // appear.
                    Steps(2);
                }
                return () => Ask(() => Player.State == EnState.ReturnScroll);
            case "automatic fight": Button("PanelConsumItemMenu/ButtonBattle"); return () => Ask(() => CsMyPlayer.FightMode) != mode;
            case "quest": Button("Quest/Scroll View/Viewport/Content/MainQuest"); return () => Ask(() => CsMainQuestManager.Instance.Auto);
            case "map":
                Hit(Key.M);
                Steps(3);
                // The image covers 200 by 200 of the land, with its corner at -100. The ground at
                // (36, -17) thus lies at 136/200 = .68 and 83/200 = .415 of its size. If the map
                // hasn't opened, nothing is clicked and the check stays false.
                if (Ask(() => Scenes.FindNode("PanelMap/ImageBackGround/ImageMap")) is { } map)
                    Click(map.Rect.ToScreen(map.Rect.Local.Min + new Vector2(s_ground.X + 100, s_ground.Z + 100) / 200 * map.Rect.Size));
                return () => IsAt(s_ground);
            case "Tab": Hit(Key.Tab); return IsMarked;
            case "wheel":
                Me.App.Input.Move(640, 300);
                Me.App.Input.Wheel(2);
                return () => Ask(() => CsIngameData.Instance.InGameCamera!.Zoom) != zoom;
            case "Escape":
                Hit(Key.Escape);
                // With a page or a question open, Escape has to close it; with none, it has to
                // open something, which raises the count.
                return () => Ask(() => hasPage ? !EscapeKey.HasWork && !CsPanelModal.IsAsking : EscapeKey.Opened > opened);
            case "Enter": Hit(Key.Enter); return () => Ask(() => CsPanelChat.IsWindowOpen);
            default: throw new ArgumentException(what);
        }

        bool IsAt(Vector3 at) => Vector3.Distance(Me.Position, at) < 2;
        bool IsMarked() => Ask(() => Player.IsTargetEnemy);
        bool Works() => Ask(() => CsOffers.Instance.Work is CsOfferContinentObject);
        // A blow that was begun before the press still adds a 1 of its own, so then two are
        // needed. In a monster's shape the attack is read from the form instead.
        bool Strikes() => Used.Count(skill => skill == "1") > (IsBlowDue ? 1 : 0)
            || Ask(() => Player.Form is CsTransformationMonster { IsAttack: true });
        bool Speaks() => Me.Shown("PanelDialog/Frame")
            && Ask(() => Scenes.GetNode("PanelDialog/Frame/TextNpcName").Get<Label>().Text == CsGameData.Instance.GetNpcInfo(Neighbour)!.Name);
    }

    /// <summary>From where the hero strikes the monster, the mark above the herb would hide the person.</summary>
    float PastMark => Ask(() => Player.SkillStatus.IsStatusPlayAnim) ? .17f : 0;

    protected void Hit(Key key)
    {
        Me.App.Input.LookUp();
        Me.App.Input.KeyDown(key);
        Me.App.Input.KeyUp(key);
    }

    /// <summary>
    /// A button that isn't shown is no error. Nothing is pressed, and the effect simply fails to
    /// come.
    /// </summary>
    protected void Button(string path)
    {
        if (Me.Shown(path)) Me.Tap(path);
    }

    /// <param name="aside">the angle by which the player doesn't look straight past the hero, in radians</param>
    protected void Click(Vector3 at, float aside = 0)
    {
        // Must come before the point is calculated, since turning the view moves everything on the
        // screen.
        LookAt(at, aside);
        var point = Ask(() => Camera.Main!.ToScreen(at));
        Click(new Vector2(point.X, point.Y));
    }

    void Click(Vector2 point)
    {
        Me.App.Input.LookUp();
        Me.App.Input.Tap(point.X, point.Y);
    }

    /// <summary>Turns the view, unless the player is being shown the hero's face.</summary>
    void LookAt(Vector3 at, float aside)
    {
        var way = at - Me.Position;
        // The angle is 0 along +Z. From home, the person lies at (3, 3), which gives .785, or .615
        // with an aside of .17. The step after this lets the camera follow.
        Me.Do(() => CsIngameData.Instance.InGameCamera!.RightAndLeft = MathF.Atan2(way.X, way.Z) - aside);
        Steps(1);
    }
}
