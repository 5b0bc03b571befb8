/*
 * Shows damage as a single styled label instead of the plain number and word made by
 * CreateDamageText. CreateDungeonDamageText copies the shared "Up" template, switches it to its
 * dungeon label, and dresses that label with the colours and image listed for the kind of damage
 * and for whether the hero took it. The copy removes itself when its animation ends.
 */
namespace Mrvn;

// The bolder numbers used in some dungeons.
public partial class CsPanelDamageText
{
    const float c_flCriticalSize = 54;

    /// <summary>
    /// The gradient's two colours, the outline and the image for one kind of number. A null image
    /// means the number has none, as for plain damage to the hero.
    /// </summary>
    sealed record Style(string? Image, Color Start, Color End, Color Outline);

    /// <summary>
    /// Four kinds of damage, each with one style for the player's hero and one for other units. A
    /// pair without an entry isn't an error: its number keeps the template's look.
    /// </summary>
    static readonly Dictionary<(EnDamageTextType, bool MyHero), Style> s_dicStyle = new()
    {
        [(EnDamageTextType.None, true)] = new(null, Color.Of(245, 74, 56), Color.Of(188, 44, 25), Color.Of(63, 31, 19)),
        [(EnDamageTextType.Blocked, true)] = new("frm_damage_back3", Color.Of(101, 163, 255), Color.Of(28, 98, 208), Color.Of(153, 50, 96)),
        [(EnDamageTextType.Critical, true)] = new("frm_damage_back2", Color.Of(236, 135, 42), Color.Of(230, 53, 13), Color.Of(97, 39, 17)),
        [(EnDamageTextType.Penetration, true)] = new(
            "frm_damage_back",
            Color.Of(248, 135, 42),
            Color.Of(230, 53, 13),
            Color.Of(99, 64, 13)
        ),
        [(EnDamageTextType.None, false)] = new("frm_damage_back", Color.Of(234, 234, 234), Color.Of(180, 180, 180), Color.Of(99, 64, 13)),
        [(EnDamageTextType.Blocked, false)] = new(
            "frm_damage_back3",
            Color.Of(132, 206, 240),
            Color.Of(41, 116, 240),
            Color.Of(153, 50, 96)
        ),
        [(EnDamageTextType.Critical, false)] = new("frm_damage_back2", Color.Of(255, 222, 91), Color.Of(224, 61, 26), Color.Of(97, 39, 17)),
        [(EnDamageTextType.Penetration, false)] = new(
            "frm_damage_back",
            Color.Of(248, 197, 108),
            Color.Of(245, 118, 37),
            Color.Of(99, 64, 13)
        ),
    };

    /// <summary>A damage number in the dungeon style.</summary>
    public void CreateDungeonDamageText(EnDamageTextType enDamageTextType, Vector2 vtPosition, int nDamage, bool bMyHero)
    {
        if (enDamageTextType == EnDamageTextType.Immortal)
            return;
        // The hero's numbers start at a fixed place, so vtPosition is ignored for them: on a
        // canvas of 1280 by 720 that is (640, 432). Other positions are divided by the scale
        // factor to turn them into canvas units. The template is loaded on first use and then
        // kept.
        var text = Create(
            m_goUpText ??= Load("Up"),
            "DamageText",
            bMyHero ? CanvasSize * new Vector2(0.5f, 0.6f) : vtPosition / Config.ScaleFactor
        );
        if (text == null)
            return;
        // The template holds both a plain and a dungeon label, and only one may show.
        text.Get("Text").Active = false;
        var label = text.Get<Label>("TextDungeon");
        UI.SetDungeonDamageFont(label);
        label.Text = nDamage.ToString();
        if (s_dicStyle.GetValueOrDefault((enDamageTextType, bMyHero)) is { } style)
            Dress(label, style);
        if (enDamageTextType == EnDamageTextType.Critical)
            label.FontSize = c_flCriticalSize;
        label.Node.Active = true;
        // Also schedules the removal of the copy, so a number that skips this call would stay on
        // screen.
        PlayToEnd(text, "TextDungeon");
    }

    static void Dress(Label label, Style style)
    {
        ShowImage(label.Get<Node>("ImageDamageType"), style.Image == null ? null : c_strRoot + style.Image);
        var gradient = label.Get<CsGradient>();
        (gradient.StartColor, gradient.EndColor) = (style.Start, style.End);
        label.Get<Outline>().Color = style.Outline;
    }
}
